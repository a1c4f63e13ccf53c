/*
 * Shows what a step to a new star has changed. OnOpenWindow looks the hero up, hands the closing
 * callback to Appear, and then fills the figure, the texts, the values and the skills from the
 * hero's record. The record is taken to hold the new star already, so the old values are worked
 * out for star - 1. The skill list that UpdateSkills builds is kept, since a later click on a
 * skill icon looks up its tip there.
 */
#include "game/heroes/windows/growth/window_413_hero_star_success.h"

#include "game/common/controls/result_window.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/growth/growth_views.h"
#include "game/icons/hero_icons.h"
#include "game/panels/hero_figure.h"
#include "game/player/config_models.h"
#include "game/player/services.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

class WindowHeroStarSuccess : public GrowthResultWindow {
 public:
  void InitUI() override {
    InitScreen("ui_hero_star_success.ani");
    root->OnClick([this](const Ref<Node>& button) { OnClick(button); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const HeroStarSuccessParam opened = *ReadParam<HeroStarSuccessParam>(param);
    heroData_ = GetHeroDataByHeroId(opened.heroId);
    heroConfig_ = heroData_ ? GetHeroCfgById(heroData_->modelId) : Ref<ConfigRow>();
    Appear("show", opened.callback);
    // Appear has the callback by now, so it isn't left out when the hero or his config row is
    // missing and the window closes at once. The code below dereferences both and must stay behind
    // this check.
    if (!heroConfig_) return WindowBase::GoBack();
    ShowHeroBackground(root->At("bg"), *heroConfig_);
    ShowHeroFigure(*this, root, *heroConfig_);
    root->At("tips_label")->setString(tr("loc_commander_recruit_show_close"));
    UpdateHeroInfo();
    UpdateSkills();
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_up_star_success);
  }

 private:
  int GetQuality() const { return heroConfig_->int32Value("quality"); }

  void OnQuit() override {
    // Quitting with a hero of quality 4 or above leads on to OpenPlayerComment; with quality 3 it
    // doesn't.
    constexpr int kRare = 4, kGrown = 2;
    if (GetQuality() >= kRare) OpenPlayerComment(kGrown);
  }

  void OnClick(const Ref<Node>& button) {
    if (button->buttonType() == "quit") GoBack();
    if (button->buttonType() == "skillicon") {
      ShowDescTips({.parent = root->At("skill_label_anim"),
                    .desc = tr("loc_commander_type_" + heroConfig_->strValue("type")),
                    .bgWidth = 208,
                    .offsetPos = {-17, -19}});
    }
    if (button->buttonType() == "jineng") {
      // The button's number is looked up in skills_, so the list has to keep the order in which
      // ShowGrownSkills got it.
      ShowGrownSkillTip(root, skills_, GetButtonNumber(*button), heroData_);
    }
  }

  void UpdateHeroInfo() {
    const HeroRecord& hero = *heroData_;
    root->At("level_label_anim")->setSkin(GetHeroQualitySkinName(GetQuality()));
    root->At("emblem_country_anim")->setSkin(GetNationName(heroConfig_->int32Value("nation")));
    root->At("descLabel")->setString(Local::GetCommanderAlias(hero.modelId));
    root->At("skill_label_anim")->setSkin("label" + heroConfig_->strValue("type"));
    root->At("name_labe")->setString(Local::GetCommanderName(hero.modelId) + "+" + ToText(hero.stage));
    for (int position = 1; position <= 5; ++position) {
      UpdateHeroStarAnim(root->At("stars" + ToText(position)), heroConfig_->int32Value("up_star"), hero.star, position);
    }
    root->At("quality_frame_anim")->setSkin(GetHeroCardFrameSkinName(GetQuality(), hero.star));
    root->At("attribute_label")->setString(tr("loc_hero_starup_attribute_change"));
    ShowValue("attribute_anim1", "loc_hero_hp", [&](int star) {
      return GetHeroHpValue(heroConfig_, hero.GetGrowth().AtStar(star), heroData_).value;
    });
    ShowValue("attribute_anim2", "loc_hero_dps", [&](int star) {
      return GetHeroSecondAtkValue(heroConfig_, hero.GetGrowth().AtStar(star), heroData_).value;
    });
  }

  // valueAt works the figure out for a given star. For a hero who now has 4 stars it's called with
  // 3 and then 4, and the row reads old value, arrow, new value, the last in the colour set by the
  // {C} mark.
  template <class Value> void ShowValue(const char* path, const char* name, Value valueAt) {
    const Ref<Node> row = root->At(path);
    row->playAnimation("idle");
    row->At("name_label")->setString(tr(name));
    row->At("number_label")
        ->setString(ToText(valueAt(heroData_->star - 1)) + "{T=rich/arrow_left_yellow_8.png}{C=#83f735}" +
                    ToText(valueAt(heroData_->star)));
  }

  // Those that the star has unlocked or raised.
  void UpdateSkills() {
    skills_.clear();
    const int star = heroData_->star, level = GetStarSkillLevel(*heroConfig_, star);
    // The second skill is asked for at level 1 whatever the star, so it can appear here only as
    // newly unlocked; the third comes at the level that belongs to the star.
    const auto second = GetGrownSkill(*heroConfig_, 2, star, 1), third = GetGrownSkill(*heroConfig_, 3, star, level);
    if (second && second->preview.unlockStar == star) skills_.push_back(*second);
    // A skill level of 3 at this star against 2 at the one before counts as raised; 3 against 3
    // doesn't.
    const bool isRaised = level == GetStarSkillLevel(*heroConfig_, star - 1) + 1;
    // A third skill that is still locked stays out even if its level would have risen.
    if (third && (third->preview.unlockStar == star || (third->preview.isUnlock && isRaised))) {
      skills_.push_back(*third);
    }
    for (GrownSkill& skill : skills_) skill.preview.isAfterUpStar = true;
    const Ref<Node> block = root->At("skill_star");
    block->setVisible(!skills_.empty());
    block->At("title_label")->setString(tr("loc_hero_skill_levelup_title"));
    ShowGrownSkills(root, skills_);
  }

  Ref<HeroRecord> heroData_;
  Ref<ConfigRow> heroConfig_;
  std::vector<GrownSkill> skills_;
};

const RegisterWindow<WindowHeroStarSuccess> kHeroStarSuccess(HeroStarSuccessParam::kWindow);

}  // namespace

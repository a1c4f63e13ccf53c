/*
 * Presents one hero or commander with his figure, stars, values and skills, and closes at a touch
 * once the opening animation is over. Opening settles who is shown by filling modelId_, heroRow_
 * and growth_, which the drawing methods then share; a parameter without a model is looked up as a
 * commander. Both kinds use the same frame and texts but differ in values, skills and skill tips.
 * Every way out posts the shown event, so that a caller with several heroes can go on.
 */
#include "game/heroes/windows/window_405_heroes_show.h"

#include "game/commanders/commanders.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/panels/commander_parts.h"
#include "game/panels/hero_figure.h"
#include "game/player/config_models.h"
#include "game/tips/skill_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// A caller that shows several heroes may open the next one at once.
void TellShown() { PostEvent(EVENT_TYPE::e_event_type_commander_recruit_shown); }

class WindowHeroesShow : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_commander_recruit_show.ani");
    // The back key would get past the wait for the end of the animation.
    SetAcceptBackKey(false);
    root->At("mask")->setContentSize(GetScreenSize());
    root->At("right")->setPosition(GetSafeAreaSize().width / 2, 0);
    root->At("close_label")->setString(tr("loc_commander_recruit_show_close"));
    root->OnAnimationEnd("show", [this] { animEnd_ = true; });
    // The star animation is the same for everybody and reports each star by its number. With 3
    // stars, marks 1 to 3 make a sound and 4 and 5 stay silent; marks that aren't numbers are
    // ignored.
    Part("star_anim")->callbackAnimEvent = [this](const Ref<Node>&, const std::string& mark) {
      const auto star = ToNumber(mark);
      if (star && *star <= growth_.star) SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_STAR_SHOW);
    };
    root->OnClick([this](const Ref<Node>& button) {
      // Skill buttons answer at any time, even while the animation runs. Any other button closes
      // the window, but not before animEnd_ is set.
      if (button->buttonType() == "skill") {
        ShowSkillTip(button, GetButtonNumber(*button));
      } else if (animEnd_) {
        // The callback is copied, so it doesn't depend on the field, which another opening
        // overwrites. It runs before the shown event is posted.
        CloseAfter([callback = callback_] {
          if (callback) callback();
          TellShown();
        });
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_HERO_RECRUITED);
    const HeroesShowParam opened = *ReadParam<HeroesShowParam>(param);
    modelId_ = opened.modelId;
    callback_ = opened.callback;
    // Reset before the animation starts, or a window that is opened again could be closed by a
    // touch at once.
    animEnd_ = false;
    root->playAnimation("show");
    // With a model this empties the field, so that a commander from an earlier opening doesn't
    // steer ShowSkillTip.
    commander_ = modelId_ == 0 ? GetHeroData(opened.heroId) : Ref<CommanderRecord>();
    if (commander_) return ShowNewCommander();
    heroRow_ = GetHeroCfgById(modelId_);
    // GoBack still posts the shown event, so the caller's sequence doesn't stop at a model without
    // a row. The callback isn't called on this way.
    if (!heroRow_) return GoBack();
    heroData_ = GetHeroDataByHeroId(opened.heroId);
    // Without a record of the hero, the model is shown with its initial star and the default
    // values of HeroGrowth for the rest.
    growth_ = heroData_ ? heroData_->GetGrowth() : HeroGrowth{.star = heroRow_->int32Value("init_star")};
    UpdateUI();
    UpdateAttr();
  }

  void GoBack() override { CloseAfter(TellShown); }

 private:
  // In the panel at the right, or beside it.
  Ref<Node> Part(const std::string& path) const { return PartAt(root, path); }

  // Needs modelId_, heroRow_ and the star of growth_ to be set; it serves heroes and commanders
  // alike.
  void UpdateUI() {
    const std::string nation = GetNationName(heroRow_->int32Value("nation"));
    const int quality = heroRow_->int32Value("quality");
    root->At("nation_eff")->playAnimation(nation);
    const std::string background = "commander_recruit_bg_" + nation;
    // The folder and the picture in it have the same name, built from the nation.
    CommanderBGTexPool.ShowFrame(root->At("bg"), background + "/" + background + ".png");
    ShowHeroFigure(*this, root, *heroRow_);

    Part("level_label_anim")->setSkin(GetHeroQualitySkinName(quality));
    Part("emblem_country_anim")->setSkin(nation);
    Part("desc_label")->setString(Local::GetCommanderAlias(modelId_));
    Part("name_label")->setString(Local::GetCommanderName(modelId_));
    Part("skill_label_anim")->setSkin("label" + heroRow_->strValue("type"));
    Part("quality_frame_anim")->setSkin(GetHeroCardFrameSkinName(quality, growth_.star));
    const Ref<Node> stars = Part("star_anim");
    // The five-star animation is played for any hero; the call after it is told how many stars he
    // can have and how many he has.
    stars->playAnimation("star5");
    UpdateHeroStars(stars, heroRow_->int32Value("up_star"), growth_.star);
  }

  // His row has the same columns as a hero's, and his texts the same names.
  void ShowNewCommander() {
    // From here on the commander's id stands in for the model, as the key to his config rows and
    // texts.
    modelId_ = commander_->heroId;
    heroRow_ = TD.getTable("ct_new_commander").row(modelId_);
    if (!heroRow_) return GoBack();
    heroData_ = {};
    // The star is all that a commander needs of growth_: the drawing and the star sounds read it,
    // and his skill tip returns before level or stage are used.
    growth_.star = heroRow_->int32Value("star");
    UpdateUI();
    ShowTexts();
    const auto level = TD.getTable("ct_commander_level").row(modelId_, commander_->level);
    ShowCommanderValue("attribute_anim1", level, "ability1");
    ShowCommanderValue("attribute_anim2", level, "ability2");
    skills_.clear();
    const auto stage = TD.getTable("ct_commander_stage").row(modelId_, commander_->stage);
    // Without a stage row the loop doesn't run and no skill is shown. Numbers without a skill are
    // left out and later ones move up: with skills 1 and 3, the third becomes entry 2 and answers
    // to button 2.
    for (int number = 1; stage && number <= kCommanderSkills; ++number) {
      const CommanderSkill skill = GetCommanderSkill(*stage, number);
      if (skill.id != 0) skills_.push_back({.skillId = skill.id, .skillLevel = 0, .isUnlock = skill.isUnlocked});
    }
    ShowSkills();
  }

  void ShowCommanderValue(const std::string& line, const Ref<ConfigRow>& level, const std::string& ability) {
    const Ref<Node> node = Part(line);
    // A missing level row is treated like an ability without a type: the line is hidden.
    const std::int64_t kind = level ? level->intValue(ability + "_type") : 0;
    node->setVisible(kind != 0);
    if (kind == 0) return;
    node->At("name_label")->setString(Local::GetCommanderAttributeName(kind));
    node->At("number_label")->setString("+" + ToText(level->doubleValue(ability + "_number")) + "%");
  }

  void ShowTexts() {
    Part("attribute_label")->setString(tr("loc_hero_attribute"));
    Part("introduction_anim/title_label")->setString(tr("loc_hero_introduction_desc"));
    Part("introduction_anim/desc_label")->setString(tr("loc_hero_introduction_" + ToText(modelId_)));
    Part("skill_label")->setString(tr("loc_hero_skill"));
  }

  void ShowSkills() {
    // The skin is chosen by the number of skills, so three entries ask for "skill3". The icons are
    // filled afterwards from the same list that the tips index.
    GroupAt(root, "skill")->setSkin("skill" + ToText(skills_.size()));
    UpdateSkillIcons(root, skills_);
  }

  // The values are those of the model at the hero's growth, without what he wears.
  void UpdateAttr() {
    ShowTexts();
    // ShowCommanderValue may have hidden these lines in an earlier opening of the same window.
    for (const char* line : {"attribute_anim1", "attribute_anim2"}) Part(line)->setVisible(true);
    const double hp = RoundDown(GetHeroHpValue(heroRow_, growth_).value);
    const double dps = GetHeroSecondAtkValue(heroRow_, growth_).value;
    Part("attribute_anim1/name_label")->setString(tr("loc_hero_hp"));
    Part("attribute_anim1/number_label")->setString(GlobleFunc.FormatThousand(hp));
    Part("attribute_anim2/name_label")->setString(tr("loc_hero_dps"));
    Part("attribute_anim2/number_label")->setString(GlobleFunc.FormatThousand(dps));
    // An empty heroData_ is passed on as it is when the model is shown without a hero of the
    // player's.
    skills_ = GetHeroShowSkills(heroRow_, growth_, heroData_);
    ShowSkills();
  }

  void ShowSkillTip(const Ref<Node>& button, int number) {
    // Buttons count from 1 and the entries from 0: with three skills, numbers 1 to 3 are answered
    // with entries 0 to 2, and others are ignored.
    if (number < 1 || number > Count(skills_)) return;
    // A commander's entry carries just an id and whether it is unlocked, so he gets the plain
    // skill tip; the rest of the method describes a hero's growth.
    if (commander_) {
      const HeroSkillEntry& skill = skills_[number - 1];
      return ShowSkillTips(button, {skill.skillId, skill.isUnlock}, false);
    }
    HeroSkillTipParam tip = GetHeroSkillTipParam(skills_[number - 1]);
    tip.parent = GetSkillIcon(root, number);
    tip.heroQuality = heroRow_->int32Value("quality");
    tip.heroLevel = growth_.level;
    tip.heroStage = growth_.stage;
    tip.heroStar = growth_.star;
    tip.heroConfig = heroRow_;
    tip.heroData = heroData_;
    tip.offsetPos = {-25, -23};
    ShowHeroSkillTips(tip);
  }

  std::int64_t modelId_ = 0;
  std::function<void()> callback_;
  Ref<ConfigRow> heroRow_;          // of ct_hero, or of ct_new_commander
  Ref<HeroRecord> heroData_;        // empty: the model as it is at first
  Ref<CommanderRecord> commander_;  // whom the window presents in place of a hero
  HeroGrowth growth_;
  std::vector<HeroSkillEntry> skills_;
  bool animEnd_ = false;  // a touch closes the window from then on
};

const RegisterWindow<WindowHeroesShow> kHeroesShow(HeroesShowParam::kWindow);

}  // namespace

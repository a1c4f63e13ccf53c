/*
 * Compares the hero at his new stage with the stage he had before. The new one is read from his
 * record, while the old one has to come in the parameter, since a single step may cover several
 * stages. The values for both are worked out on opening, and the skill list built there stays for
 * the tips shown on a click.
 */
#include "game/heroes/windows/growth/window_415_hero_stage_success.h"

#include "game/common/controls/result_window.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/growth/growth_views.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

class WindowHeroStageSuccess : public GrowthResultWindow {
 public:
  void InitUI() override {
    InitResult("ui_hero_stage_success.ani");
    waitsForAnimation_ = false;
    root->At("title_label")->setString(tr("loc_stage_up_succeed"));
    root->At("desc_label")->setString("");
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() != "jineng") return;
      ShowGrownSkillTip(root, heroStageSkills_, GetButtonNumber(*button), heroData_);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const HeroStageSuccessParam opened = *ReadParam<HeroStageSuccessParam>(param);
    heroData_ = GetHeroDataByHeroId(opened.heroId);
    const auto heroConfig = heroData_ ? GetHeroCfgById(heroData_->modelId) : Ref<ConfigRow>();
    // Goes first so that the callback is in place even when the hero or his config row is gone and
    // the next line closes the window.
    Appear("appear", opened.callback);
    if (!heroConfig) return WindowBase::GoBack();
    ShowStageCard(root->At("card_anim"), *heroData_, "card", opened.oldStage, heroData_->stage);
    ShowValues(heroConfig, opened.oldStage);
    ShowSkill(*heroConfig, opened.oldStage);
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_up_stge_success);
  }

 private:
  void ShowValues(const Ref<ConfigRow>& heroConfig, int oldStage) {
    const HeroRecord& hero = *heroData_;
    // Both values are worked out from the same present record with only the stage exchanged, so
    // the difference shown is that of the stage alone.
    const auto hp = [&](int stage) {
      return GlobleFunc.FormatThousand(GetHeroHpValue(heroConfig, hero.GetGrowth().AtStage(stage), heroData_).value);
    };
    const auto damage = [&](int stage) {
      return GlobleFunc.FormatThousand(
          GetHeroSecondAtkValue(heroConfig, hero.GetGrowth().AtStage(stage), heroData_).value);
    };
    const auto show = [&](const char* label, const std::string& text) { root->At(label)->setString(text); };
    const auto risen = [](const std::string& value) {
      return "{C=#83F735}" + value + "{T=rich/arrow_upper_green_11.png}";
    };
    show("hp_label1", tr("loc_hero_hp") + hp(oldStage));
    show("dps_label1", tr("loc_hero_dps") + damage(oldStage));
    show("hp_label2", risen(hp(hero.stage)));
    show("dps_label2", risen(damage(hero.stage)));
  }

  // The second one, when the step has raised it by a level.
  void ShowSkill(const ConfigRow& heroConfig, int oldStage) {
    heroStageSkills_.clear();
    const int level = GetStageSkillLevel(heroConfig, heroData_->stage);
    auto skill = GetGrownSkill(heroConfig, 2, heroData_->star, level);
    // Level 3 now against 2 at oldStage lists the skill, provided it's unlocked; 3 against 3
    // leaves the list empty.
    const bool isRaised = level == GetStageSkillLevel(heroConfig, oldStage) + 1;
    if (skill && skill->preview.isUnlock && isRaised) {
      skill->preview.isAfterUpStage = true;
      heroStageSkills_.push_back(*skill);
    }
    ShowGrownSkills(root, heroStageSkills_);
  }

  Ref<HeroRecord> heroData_;
  // Filled on opening but read by the click handler from InitUI, where the button's number picks
  // the entry.
  std::vector<GrownSkill> heroStageSkills_;
};

const RegisterWindow<WindowHeroStageSuccess> kHeroStageSuccess(HeroStageSuccessParam::kWindow);

}  // namespace

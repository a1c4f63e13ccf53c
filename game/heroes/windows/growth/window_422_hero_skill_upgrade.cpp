/*
 * Shows one skill of a hero at its old level and at its new one, with the description for his
 * present state. InitUI sets what is the same at each opening, and OnOpenWindow fills in the rest
 * from the parameter.
 */
#include "game/heroes/windows/growth/window_422_hero_skill_upgrade.h"

#include "game/common/controls/result_window.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/windows/growth/growth_views.h"
#include "game/tips/skill_desc.h"

namespace {

class WindowHeroSkillUpgrade : public GrowthResultWindow {
 public:
  void InitUI() override {
    InitResult("ui_skill_upgrade_eff_hero.ani");
    waitsForAnimation_ = false;
    SetZOrderLayer(2);
    root->At("title_label")->setString(tr("loc_hero_skill_upgrade_tips"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const HeroSkillUpgradeParam opened = *ReadParam<HeroSkillUpgradeParam>(param);
    Appear("appear", opened.callback);
    // Appear has been given the callback by now, so leaving here for want of a config row doesn't
    // lose it.
    if (!opened.heroConfig) return WindowBase::GoBack();
    const SkillLevelUpInfo& skill = opened.skillLevelUpInfo;
    const std::string name = Local::GetCommanderSkillName(skill.skillId);
    ShowSkillStep(root->At("skill_anim1"), skill.skillId, name, skill.oldSkillLevel);
    ShowSkillStep(root->At("skill_anim2"), skill.skillId, name, skill.newSkillLevel);
    // The text key is built from the skill's ID: skill 1203 reads loc_hero_skill_desc_1203.
    root->At("desc_label")
        ->setString(GetHeroSkillDescText(
            "loc_hero_skill_desc_" + ToText(skill.skillId), opened.heroConfig, opened.heroData, skill.skillIdx));
  }
};

const RegisterWindow<WindowHeroSkillUpgrade> kHeroSkillUpgrade(HeroSkillUpgradeParam::kWindow);

}  // namespace

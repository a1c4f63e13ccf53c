/*
 * Shows the hero's first skill before and after its awakening. The level is the same on both
 * sides, since awakening changes what the skill does and not how high it is. The description is
 * that of the awakened skill, from the awakening's config row.
 */
#include "game/heroes/windows/growth/window_432_hero_awake_skill_success.h"

#include "game/common/controls/result_window.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/growth/growth_views.h"
#include "game/tips/skill_desc.h"
#include "host/config_table.h"

namespace {

class WindowHeroAwakeSkillSuccess : public GrowthResultWindow {
 public:
  void InitUI() override {
    InitResult("ui_skill_upgrade_eff_hero.ani");
    SetZOrderLayer(2);
    root->At("title_label")->setString(tr("loc_hero_waken_succ"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const HeroAwakeSkillSuccessParam opened = *ReadParam<HeroAwakeSkillSuccessParam>(param);
    Appear("appear", opened.callback);
    // The hero's record is needed too, as the skill's level follows from his own level.
    if (!opened.heroConfig || !opened.heroData) return WindowBase::GoBack();
    UpdateSkillInfo(opened);
  }

 private:
  void UpdateSkillInfo(const HeroAwakeSkillSuccessParam& opened) {
    constexpr int kFirstSkill = 1;
    const ConfigRow& hero = *opened.heroConfig;
    const std::int64_t skillId = hero.intValue("skill1_id");
    // The table is keyed by quality and hero level: a hero of quality 4 at level 60 reads row (4,
    // 60). Without such a row the skill counts as level 1.
    const auto row = TD.getTable("ct_hero_level").row(hero.intValue("quality"), opened.heroData->level);
    const int level = row ? row->int32Value("skill1_level") : 1;
    const std::string name = Local::GetCommanderSkillName(skillId);
    // Both steps get the same ID and level, so the suffix on the name is what tells them apart.
    ShowSkillStep(root->At("skill_anim1"), skillId, name + tr("loc_hero_unawakened_tips"), level);
    ShowSkillStep(root->At("skill_anim2"), skillId, name + tr("loc_hero_awakened_tips"), level);
    // Without an awakening row the label is emptied, so that no earlier text stays in it.
    root->At("desc_label")
        ->setString(opened.awakeConfig ? GetHeroSkillDescText(opened.awakeConfig->strValue("desc"), opened.heroConfig,
                                                              opened.heroData, kFirstSkill)
                                       : "");
  }
};

const RegisterWindow<WindowHeroAwakeSkillSuccess> kHeroAwakeSkillSuccess(HeroAwakeSkillSuccessParam::kWindow);

}  // namespace

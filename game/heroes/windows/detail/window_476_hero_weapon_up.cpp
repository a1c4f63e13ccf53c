/*
 * Shows the icon, attributes and skills of a hero's weapon at the level that his record holds when
 * the window opens. It finds the row by the hero's model and weaponLvl, then fills the same kinds
 * of views as the level preview, but for that one level.
 */
#include "game/heroes/windows/detail/window_476_hero_weapon_up.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/weapon_views.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowHeroWeaponUp : public WindowBase {
 public:
  void InitUI() override {
    InitModal("battlefield_plus_activation_success_eff_hero.ani", Size{366, 248});
    root->At("title_label")->setString(tr("loc_hero_weapon_unlock_success"));
    root->At("tips_label")->setString(tr("loc_commander_recruit_show_close"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const Ref<HeroRecord> hero = ReadParam<HeroWeaponUpParam>(param)->heroData;
    // Without a hero there is nothing to show, so the window closes before the record is read.
    if (!hero) return GoBack();
    const auto levels = GetHeroWeaponCfg(hero->modelId);
    root->playAnimation("appear");
    const auto level = levels.find(hero->weaponLvl);
    // A weapon level without a row leaves the icon, attributes and skills unfilled; the animation
    // and the texts from InitUI still appear.
    if (level == levels.end()) return;
    const ConfigRow& row = *level->second;
    CommanderTexPool.ShowFrame(root->At("icon"), row.strValue("res_ui"));
    ShowWeaponAttrs(root->At("slider"), "attribute_commander_plus_battlefield_popup.ani", row);
    // The same row serves as the highest level and as the current one, so the skills are measured
    // against this level alone. No click handler is passed.
    ShowWeaponSkills(root->At("slider_skill"), "skill_icon_common_hero.ani", row, row);
  }
};

const RegisterWindow<WindowHeroWeaponUp> kHeroWeaponUp(HeroWeaponUpParam::kWindow);

}  // namespace

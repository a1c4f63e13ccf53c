/*
 * Fills a modal pop-up from the skin row in its parameter each time it opens, and keeps nothing of
 * it afterwards.
 */
#include "game/heroes/windows/detail/window_342_hero_skin_active.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/icons/quality.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowHeroSkinActive : public WindowBase {
 public:
  void InitUI() override {
    InitModal("battlefield_skin_activation_success_eff_hero.ani", Size{});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto skin = ReadParam<HeroSkinActiveParam>(param)->skinCfg;
    // Leaves before the row is read; everything below needs it.
    if (!skin) return GoBack();
    const int quality = skin->int32Value("quality");
    root->playAnimation("appear");
    root->At("title_label")->setString(tr("loc_hero_skin_activate_succ"));
    // The colour code stands before the name, so it applies to the name. The lookup gets the
    // quality less one: quality 3 asks for 2.
    root->At("desc_label")
        ->setString(
            tr("loc_hero_skin_activate_tips", {GetItemQualityColorValue2(quality - 1) + tr(skin->strValue("name"))}));
    CommanderTexPool.ShowFrame(root->At("icon"), skin->strValue("res_ui"));
  }
};

const RegisterWindow<WindowHeroSkinActive> kHeroSkinActive(HeroSkinActiveParam::kWindow);

}  // namespace

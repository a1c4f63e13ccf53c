// The shade under the HUD. The host opens and closes it.
#include "game/common/register_window.h"
#include "game/common/safe_area.h"

namespace {

class WindowHUDGradient : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("mask_common_hud.ani");
    CoverScreen(root);
  }

  void GoBack() override {}
};

const RegisterWindow<WindowHUDGradient> kHudGradient(205);

}  // namespace

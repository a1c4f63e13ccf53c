// A layer as large as the screen, for covering it. It doesn't take touches.
#include "game/common/register_window.h"
#include "game/common/safe_area.h"

namespace {

class WindowSLGHudMask : public WindowBase {
 public:
  void InitUI() override {
    SetAcceptBackKey(false);
    AlignCenter();
    LoadLayout("slg_hud_mask_commo.ani");
    CoverScreen(root);
  }

  void OnOpenWindow(const WindowParam&) override {}  // without the base's step, as window 633
};

const RegisterWindow<WindowSLGHudMask> kHudMask(632);

}  // namespace

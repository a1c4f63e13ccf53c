// The shade under the HUD. The host opens and closes it.
#include "game/common/register_window.h"

namespace {

class WindowHUDGradient : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(1);
    AlignCenter();
    LoadLayout("mask_common_hud.ani");
    root->At("mask_camera")->setContentSize(GetScreenSize());
    const Ref<Node> board = root->At("blueBoard");
    board->setContentSize({GetScreenSize().width, board->getContentSize().height});
  }

  void GoBack() override {}
};

const RegisterWindow<WindowHUDGradient> kHudGradient(205);

}  // namespace

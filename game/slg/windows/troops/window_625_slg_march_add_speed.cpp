// A window with fixed texts that nothing opens. Marches are sped up in window 631.
#include "game/common/register_window.h"

namespace {

class WindowSLGMarchAddSpeed : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_confirm_window_speed_up_march.ani", Size{366, 248});
    root->At("title/title_label")->setString("军队加速");
    root->At("desc_label")->setString("选择加速道具提升行军速度");
    root->At("time_label")->setString("行军中00:21:56");
    const Ref<Node> bar = root->At("progress_bar");
    bar->setContentSize({320, bar->getContentSize().height});
    root->OnClick(GoBackOn("guanbi"));
  }
};

const RegisterWindow<WindowSLGMarchAddSpeed> kMarchAddSpeed(625);

}  // namespace

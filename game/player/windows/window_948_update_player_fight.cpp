#include "game/player/windows/window_948_update_player_fight.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

// A line that needs no answer: it takes no touches, and goes by itself.
class WindowUpdatePlayerFight : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    SetAcceptBackKey(false);
    AlignCenter();
    LoadLayout("ui_power_change.ani");
  }

  int OnGetWindowType() const override { return PowerChangeParam::kWindow; }

  void OnOpenWindow(const WindowParam& param) override {
    constexpr double kSeconds = 2;
    WindowBase::OnOpenWindow(param);
    const auto change = ReadParam<PowerChangeParam>(param);
    if (!change) return GoBack();
    root->At("power_label")->setString(GlobleFunc.FormatThousand(static_cast<double>(change->oldFight)));
    root->At("change_label")->setString((change->changeFigth < 0 ? "" : "+") + ToText(change->changeFigth));
    root->scheduleOnce([this] { GoBack(); }, kSeconds, "end");
  }
};

const RegisterWindow<WindowUpdatePlayerFight> kRegistered(PowerChangeParam::kWindow);

}  // namespace

/*
 * Shows the player's new power and by how much it has changed, then leaves. OnOpenWindow fills the
 * labels and starts the animation "show"; the callback that InitUI has set goes back once the
 * root's own animation ends.
 */
#include "game/player/windows/window_948_update_player_fight.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"

namespace {

// Closes by itself, and takes no touches meanwhile.
class WindowUpdatePlayerFight : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    AlignCenter();
    SetAcceptBackKey(false);
    LoadLayout("player_power_change.ani");
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == root) GoBack();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto change = ReadParam<PowerChangeParam>(param);
    const bool isGain = change->changeFigth >= 0;
    root->setSkin(isGain ? "up" : "down");
    // The new power is summed here: an oldFight of 1000 and a change of -200 show 800.
    root->At("fight_label")->setString(tr("loc_player_ce", {change->oldFight + change->changeFigth}));
    // A negative number brings its own minus sign.
    root->At("change_label")->setString((isGain ? "+" : "") + ToText(change->changeFigth));
    root->playAnimation("show");
  }
};

const RegisterWindow<WindowUpdatePlayerFight> kUpdatePlayerFight(PowerChangeParam::kWindow);

}  // namespace

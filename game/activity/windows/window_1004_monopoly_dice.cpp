/*
 * Plays one animation for the whole roll after giving each die the skin of its face. A tap closes
 * the window at once; otherwise a timer closes it one second after the root's animation ends. Both
 * ways lead through GoBack, which hands control back to the caller.
 */
#include "game/activity/windows/window_1004_monopoly_dice.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/ui/window.h"

namespace {

class WindowActivityMonopolyDice : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("anniversary1_millionaire_dice_eff.ani", Size{});
    root->OnClick([this](const Ref<Node>&) { GoBack(); });
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == root) scheduleOnce([this] { GoBack(); }, 1, "WindowActivityMonopolyDiceGoBack");
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    constexpr int kDice = 10;
    WindowBase::OnOpenWindow(param);
    // A timer left from an earlier roll would close this one too soon.
    unschedule("WindowActivityMonopolyDiceGoBack");
    param_ = *ReadParam<MonopolyDiceParam>(param);
    // Four numbers dress dice_anim1 to dice_anim4 and play "dice4"; numbers after the tenth are
    // ignored.
    const int count = std::min(Count(param_.richRollNumbers), kDice);
    for (int i = 0; i < count; ++i) {
      root->At("dice_anim" + ToText(i + 1))->setSkin("F" + ToText(param_.richRollNumbers[i]));
    }
    root->playAnimation("dice" + ToText(count));
  }

  // The page goes on from here: it may roll again at once.
  void GoBack() override {
    // Taking the callback out first keeps a second GoBack from running it again. It is called last
    // because it may open this window anew.
    const auto callBack = std::exchange(param_.callBack, {});
    WindowBase::GoBack();
    if (callBack) callBack();
  }

 private:
  MonopolyDiceParam param_;
};

const RegisterWindow<WindowActivityMonopolyDice> kMonopolyDice(MonopolyDiceParam::kWindow);

}  // namespace

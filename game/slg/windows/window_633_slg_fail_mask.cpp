#include "game/slg/windows/window_633_slg_fail_mask.h"

#include "game/common/register_window.h"

namespace {

// Pulses while somebody is on the way to the player's city. A lost battle is shown once in between.
class WindowSLGFailMask : public WindowBase {
 public:
  void InitUI() override {
    SetAcceptBackKey(false);
    AlignCenter();
    LoadLayout(kLost);
    root->OnAnimationEnd("fail", [this] {
      if (!isLost_) return;
      isLost_ = false;
      alert_.aniStr.empty() ? GoBack() : ShowAlert();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    const SLGWarningMaskParam news = *ReadParam<SLGWarningMaskParam>(param);
    if (news.state == SLGWarning::kBattleLost) {
      isLost_ = true;
      if (root->getFile() != kLost) root->changeFile(kLost);
      root->At("mask")->setContentSize(GetScreenSize());
      root->playAnimation("fail");
      return;
    }
    const bool isSame = alert_.state == news.state;  // each push tells it anew
    alert_ = news;
    if (!isLost_ && !isSame) ShowAlert();
  }

 private:
  static constexpr char kLost[] = "slg_battle_settle_accounts_mask.ani";

  void ShowAlert() {
    root->changeFile(alert_.aniStr);
    root->setSkin(alert_.skinStr);
    root->At("mask")->setContentSize(GetScreenSize());
    root->playLoop("fail");
  }

  SLGWarningMaskParam alert_;  // shown again after a lost battle
  bool isLost_ = false;        // the lost battle shows
};

const RegisterWindow<WindowSLGFailMask> kFailMask(SLGWarningMaskParam::kWindow);

}  // namespace

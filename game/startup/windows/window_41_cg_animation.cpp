// Shows nothing itself: takes a new role to the opening video, or straight to the choice of a nation.
#include "game/common/register_window.h"
#include "game/startup/opening.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/scheduler.h"

namespace {

void LeadOn() {
  constexpr int kOpeningVideo = 214;
  if (PlatformHelper.IsPhone() && !PreferencesStore.getBoolForKey(GetLookStartAnimationKey())) {
    SoundManager.StopCurSound();
    OpenWindow(kOpeningVideo);
  } else {
    OpenSelectNation();
  }
}

class WindowCGAnimation : public WindowBase {
 public:
  void InitUI() override { AlignCenter(); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    GoBack();
    host::timers.Once(0.01, LeadOn);
  }
};

const RegisterWindow<WindowCGAnimation> kCGAnimation(WINDOW_TYPE::LAYER_Play_ANIM_CG);

}  // namespace

/*
 * Plays the animation that the opener names, then runs the opener's callback and closes. The end
 * of the animation and OnClose both take the callback out of callBack_ before using it, so
 * whichever comes first leaves nothing for the other.
 */
#include "game/common/window_970_switch_scene_cloud.h"

#include <utility>

#include "game/startup/window_factory.h"
#include "host/scheduler.h"

namespace {

class WindowSwitchSceneCloud : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(20);
    AlignCenter();
    SetAcceptBackKey(false);
    LoadLayout("switch_scene_cloud.ani");
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      // Only the end of the root's own animation counts.
      if (node != root) return;
      if (const auto callBack = std::exchange(callBack_, {})) callBack();
      GoBack();
    };
  }

  int OnGetWindowType() const override { return 970; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto cloud = ReadParam<SwitchSceneCloudParam>(param);
    callBack_ = cloud->callBack;
    root->playAnimation(cloud->anim);
  }

  bool OnTouchBegan(const Touch&) override { return true; }

  // Whoever waits for the clouds goes on, even when something else has taken them away.
  void OnClose() override {
    // Runs from a timer, not in the middle of the closing.
    if (auto callBack = std::exchange(callBack_, {})) host::timers.Once(0, std::move(callBack));
  }

 private:
  std::function<void()> callBack_;
};

const RegisterWindow<WindowSwitchSceneCloud> kSwitchSceneCloud(970);

}  // namespace

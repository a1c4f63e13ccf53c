#include "game/guide/windows/window_970_switch_scene_cloud.h"

#include <utility>

#include "game/common/register_window.h"
#include "host/scene.h"
#include "host/scheduler.h"

namespace {

class WindowSwitchSceneCloud : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(20);
    AlignCenter();
    SetCoversScreen(true);
    SetAcceptBackKey(false);
    LoadLayout("switch_scene_cloud.ani");
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node != root) return;
      const auto callBack = std::exchange(callBack_, {});
      GoBack();  // first: nothing else can be touched while the clouds are there
      if (callBack) callBack();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto cloud = ReadParam<SwitchSceneCloudParam>(param);
    callBack_ = cloud->callBack;
    root->playAnimation(cloud->anim);
  }

  // The caller waiting for the clouds continues, even when something else has removed them. Without a scene the session
  // has ended, and the next player isn't waiting for anything.
  void OnClose() override {
    if (!callBack_) return;
    host::timers.Once(0, [callBack = std::exchange(callBack_, {})] {
      if (SceneManager.GetCurScene()) callBack();
    });
  }

 private:
  std::function<void()> callBack_;
};

const RegisterWindow<WindowSwitchSceneCloud> kSwitchSceneCloud(SwitchSceneCloudParam::kWindow);

}  // namespace

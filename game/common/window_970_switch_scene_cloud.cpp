#include "game/common/window_970_switch_scene_cloud.h"

#include <utility>

#include "game/startup/window_factory.h"

namespace {

class WindowSwitchSceneCloud : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(20);
    AlignCenter();
    SetNeedMask(true);
    SetAcceptBackKey(false);
    root = Node::createNodeFromFile("switch_scene_cloud.ani");
    addChild(root);
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node != root) return;
      const auto callBack = std::exchange(param_.callBack, {});
      GoBack();
      if (callBack) callBack();
    };
  }

  int OnGetWindowType() const override { return 970; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SwitchSceneCloudParam>(param);
    root->playAnimation(param_.anim);
  }

 private:
  SwitchSceneCloudParam param_;
};

const RegisterWindow<WindowSwitchSceneCloud> kSwitchSceneCloud(970);

}  // namespace

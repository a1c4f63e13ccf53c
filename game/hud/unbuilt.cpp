#include "game/common/enums.h"
#include "game/common/register_window.h"
#include "game/hud/hud.h"

namespace {

// Stands in for the HUD, of which others need one thing already: that it goes on with what waits for its scene.
class UnbuiltHud : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(1);
    AlignCenter();
    LoadLayout("placeholder.ani");
    root->At("title")->setString("200 hud");
    root->OnClick([](const Ref<Node>&) {});
  }
  int OnGetWindowType() const override { return 200; }
  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() != EVENT_TYPE::e_event_type_jump_scene_back) return true;
    const auto callback = TakeTableFromAddress<JumpSceneBackParam>(event.tableAddress)->callback;
    if (callback) callback();
    return true;
  }
  void GoBack() override {}
};

const RegisterWindow<UnbuiltHud> kUnbuiltHud(200);

}  // namespace

// Comes with the go-to of the tasks.
void WorldSelectPoint();
[[gnu::weak]] void WorldSelectPoint() {}

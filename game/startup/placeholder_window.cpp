#include "game/startup/placeholder_window.h"

#include <map>
#include <typeindex>
#include <utility>

#include "game/startup/window_factory.h"

namespace {

using Callbacks = std::map<std::type_index, std::function<std::function<void()>(void*)>>;

Callbacks& All() {
  static Callbacks callbacks;
  return callbacks;
}

constexpr int kResourceBar = 204;

class PlaceholderWindow : public WindowBase {
 public:
  explicit PlaceholderWindow(int id) : id_(id) {}

  void InitUI() override {
    SetZOrderLayer(1);
    AlignCenter();
    LoadLayout("placeholder.ani");
    if (id_ == kResourceBar) SetAcceptBackKey(false);  // it lies over a window, and the key is meant for that one
    const char* name = GetWindowName(id_);
    root->At("title")->setString(std::to_string(id_) + " " + (name ? name : ""));
    root->OnClick([this](const Ref<Node>&) { GoBack(); });
  }

  int OnGetWindowType() const override { return id_; }

  void OnOpenWindow(const WindowParam& param) override {
    param_ = host::TakeAnyHandle(param.tableAddress);
    root->At("close_btn")->setVisible(!IsDefaultShow());
  }

  void GoBack() override {
    if (!IsDefaultShow()) WindowBase::GoBack();  // what belongs to the scene stays with it
  }

  void OnClose() override {
    const auto param = std::exchange(param_, {});
    if (!param.table) return;
    const auto found = All().find(*param.type);
    if (found == All().end()) return;
    if (const auto callback = found->second(param.table.get())) callback();
  }

 private:
  int id_;
  host::AnyTable param_;
};

}  // namespace

Ref<WindowBase> MakePlaceholderWindow(int id) { return MakeRef<PlaceholderWindow>(id); }

namespace placeholder_window {

void Register(const std::type_info& type, std::function<std::function<void()>(void*)> callback) {
  All()[type] = std::move(callback);
}

}  // namespace placeholder_window

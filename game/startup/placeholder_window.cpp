#include "game/startup/placeholder_window.h"

#include <string>

#include "game/startup/window_factory.h"

namespace {

class PlaceholderWindow : public WindowBase {
 public:
  explicit PlaceholderWindow(int id) : id_(id) {}

  void InitUI() override {
    SetZOrderLayer(1);
    AlignCenter();
    LoadLayout("placeholder.ani");
    const char* name = GetWindowName(id_);
    root->At("title")->setString(std::to_string(id_) + " " + (name ? name : ""));
    root->OnClick([this](const Ref<Node>&) { GoBack(); });
  }

  int OnGetWindowType() const override { return id_; }

  void OnOpenWindow(const WindowParam&) override { root->At("close_btn")->setVisible(!IsDefaultShow()); }

  void GoBack() override {
    if (!IsDefaultShow()) WindowBase::GoBack();  // what belongs to the scene stays with it
  }

 private:
  int id_;
};

}  // namespace

Ref<WindowBase> MakePlaceholderWindow(int id) { return MakeRef<PlaceholderWindow>(id); }

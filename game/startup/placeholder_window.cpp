/*
 * Provides a simple window that shows its type number and name and goes back at a click, unless it
 * is shown by default.
 */
#include "game/startup/placeholder_window.h"

#include <string>

#include "game/common/layout_parts.h"
#include "game/startup/window_factory.h"

namespace {

class PlaceholderWindow : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("placeholder.ani");
    // May be null, and adding a null pointer to a string is undefined, hence the empty text below.
    const char* name = GetWindowName(OnGetWindowType());
    root->At("title")->setString(std::to_string(OnGetWindowType()) + " " + (name ? name : ""));
    root->OnClick([this](const Ref<Node>&) { GoBack(); });
  }

  void OnOpenWindow(const WindowParam&) override { ShowButton(ButtonAt(root, "guanbi"), !IsDefaultShow()); }

  void GoBack() override {
    if (!IsDefaultShow()) WindowBase::GoBack();  // what belongs to the scene stays with it
  }
};

}  // namespace

Ref<WindowBase> MakePlaceholderWindow() { return MakeRef<PlaceholderWindow>(); }

// Window 38, the guide's focus: what the tutorial points at. It opens with event_trigger_layer_focus_button and is
// invisible; the window that holds the button asks it which taps to let through.
//
// A host that draws puts a ring around getFocusButtonNode(), and beside it the arrow of which the event
// event_trigger_layer_set_focus_arrow has told before. While isScreenLocked is set, it passes on no touches, until its
// tutorial has gone on and calls setLockScreen(false).
#pragma once

#include "host/ui/window.h"

class FocusLayer : public WindowBase {
 public:
  void InitUI() override;
  void GoBack() override {}

  Ref<Node> getFocusButtonNode() const { return button_; }  // empty when it points at nothing
  void cleanFocusState();
  void Focus(const Ref<Node>& button) { button_ = button; }
  // Here the tutorial goes on at once, so the lock is only remembered.
  void setLockScreen(bool lock) { isScreenLocked = lock; }

  static constexpr int kWindowId = 38;
  bool isScreenLocked = false;

 private:
  Ref<Node> button_;
};

namespace host {

void ConnectFocus();  // hears the guide's command from now on

}  // namespace host

#include "host/ui/focus_layer.h"

#include "host/commands.h"

void FocusLayer::InitUI() {
  SetAcceptBackKey(false);
  setVisible(false);
}

void host::ConnectFocus() {
  EventManager.Listen(event_trigger_layer_focus_button::kEvent, [](const Event& event) {
    const auto* command = event.As<event_trigger_layer_focus_button>();
    if (!command) return;
    RefCast<FocusLayer>(WindowManager.GetCurrentWindowManager().OpenWindow(FocusLayer::kWindowId))
        ->Focus(command->m_pButtonNode);
  });
}

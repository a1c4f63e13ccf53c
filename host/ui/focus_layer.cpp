#include "host/ui/focus_layer.h"

#include "host/commands.h"
#include "host/console.h"
#include "host/ui/text.h"

namespace {

std::string FindText(const Node& node) {
  std::string text = host::PlainText(node.getString());
  for (const auto& child : node.getChildren()) {
    if (text.empty() && child->isVisible()) text = FindText(*child);
  }
  return text;
}

// Something that the player can name: the button, or the text of a node above it.
std::string NameOf(const Node& node) {
  if (node.IsButton()) return node.buttonType() + (node.buttonID().empty() ? "" : " " + node.buttonID());
  const std::string text = FindText(node);
  return !text.empty() ? text : node.getName().empty() ? node.getFile() : node.getName();
}

}  // namespace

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
    if (command->m_pButtonNode) host::Console("the guide points at \"" + NameOf(*command->m_pButtonNode) + "\"");
  });
  EventManager.Listen(event_trigger_action_focus_ui_node::kEvent, [](const Event& event) {
    const auto* command = event.As<event_trigger_action_focus_ui_node>();
    if (!command) return;
    const auto window = WindowManager.GetCurrentWindowManager().GetWindowByID(command->m_windowId);
    event_trigger_layer_focus_button focus;
    if (window && window->root) focus.m_pButtonNode = window->root->Find(command->m_nodePathName);
    if (focus.m_pButtonNode) EventManager.PushEvent_Immiditly(focus.Make());
  });
}

#include "host/ui/focus_layer.h"

#include "host/commands.h"
#include "host/console.h"
#include "host/scene.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/text.h"

namespace {

std::string FindText(const Node& node) {
  std::string text = host::PlainText(node.getString());
  for (const auto& child : node.getChildren()) {
    if (text.empty() && child->isVisible()) text = FindText(*child);
  }
  return text;
}

// " @3" in the third row of a list, the outermost one.
std::string FindRow(const Node& node) {
  std::string found;
  for (const Node* row = &node; row; row = row->getParent().get()) {
    const auto list = RefCast<GUIScrollSlider>(row->getParent());
    for (int i = 0; list && i < list->GetRowCount(); ++i) {
      if (list->GetItem(i).get() == row) found = " @" + std::to_string(i + 1);
    }
  }
  return found;
}

// Something that the player can name: the button, or the text of a node above it.
std::string NameOf(const Node& node) {
  const std::string row = FindRow(node);
  if (node.IsButton()) return node.buttonType() + (node.buttonID().empty() ? "" : " " + node.buttonID()) + row;
  if (const std::string text = FindText(node); !text.empty()) return text + row;
  for (const auto& other : node.getParent() ? node.getParent()->getChildren() : std::vector<Ref<Node>>()) {
    if (!other->buttonFace().empty() && other->buttonFace() == node.getName()) return NameOf(*other);
  }
  return node.getName().empty() ? node.getFile() : node.getName();
}

// What a button says, or its row.
std::string TextOf(const Node& button) { return FindText(FindRow(button).empty() ? button : *button.getParent()); }

// A button to which the tutorial leads, until the player has followed or the guide points elsewhere.
void SetInFocusArrow(bool isUnderWay) {
  const auto scene = SceneManager.GetCurScene();
  if (const auto game = scene ? scene->GetGame() : nullptr) game->inFouceArrow = isUnderWay;
}

}  // namespace

void FocusLayer::cleanFocusState() {
  button_ = nullptr;
  SetInFocusArrow(false);
}

void FocusLayer::InitUI() {
  SetAcceptBackKey(false);
  setVisible(false);
}

void host::ConnectFocus() {
  using namespace EVENT_TYPE;
  for (const int step :
       {e_event_trigger_action_focus_building_list_button, e_event_trigger_action_focus_world_map_button,
        e_event_trigger_action_focus_hero_recruit_button, e_event_trigger_action_focus_hud_task_button,
        event_trigger_action_focus_chapter_task_button::kEvent}) {
    EventManager.Listen(step, [](const Event&) { SetInFocusArrow(true); });
  }
  // Only what the player may ignore has an arrow of its own.
  for (const int end : {event_trigger_layer_set_focus_arrow::kEvent, e_event_trigger_action_guide_end}) {
    EventManager.Listen(end, [](const Event&) { SetInFocusArrow(false); });
  }
  EventManager.Listen(event_trigger_layer_focus_button::kEvent, [](const Event& event) {
    const auto* command = event.As<event_trigger_layer_focus_button>();
    if (!command) return;
    const auto layer = RefCast<FocusLayer>(WindowManager.GetCurrentWindowManager().OpenWindow(FocusLayer::kWindowId));
    if (!layer) return;  // an answer opens nothing over what the player has opened since
    layer->Focus(command->m_pButtonNode);
    if (!command->m_pButtonNode) return;
    const Node& node = *command->m_pButtonNode;
    const std::string text = node.IsButton() ? TextOf(node) : "";
    // Not for the log: whoever waits for days hears it every minute, and it would push out all else.
    if (host::onConsole)
      host::onConsole("the guide points at \"" + NameOf(node) + "\"" + (text.empty() ? "" : ", " + text));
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

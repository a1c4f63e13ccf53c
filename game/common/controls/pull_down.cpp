/*
 * Fills the numbered buttons of a menu layout with names and opens it in a floating window. A
 * click hands the button's number to the caller's function, then posts the event that closes the
 * window.
 */
#include "game/common/controls/pull_down.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/windows/window_202_floating_window.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

void ShowPullDown(const Ref<Node>& place, const PullDownParam& param) {
  const Ref<Node> menu = Node::createNodeFromFile(param.file);
  const int count = static_cast<int>(param.names.size());
  // Buttons count from 1 and names from 0: button 1 gets names[0].
  for (int i = 1; i <= count; ++i) SetButtonText(ButtonAt(menu, "sort", ToText(i)), param.names[i - 1]);
  // The click comes after this call has returned, so the handler keeps copies instead of a
  // reference to `param`.
  menu->OnClick([choose = param.choose, count](const Ref<Node>& button) {
    const int chosen = GetButtonNumber(*button);
    if (button->buttonType() != "sort" || chosen < 1 || chosen > count) return;
    choose(chosen);
    PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
  });
  OpenWindow(FloatingWindowParam{.node = menu, .position = place->convertToWorldSpace({0, 0})});
}

void ShowPullDownChoice(const Ref<Node>& root, const std::string& name) {
  SetButtonText(ButtonAt(root, "dropdown"), name);
}

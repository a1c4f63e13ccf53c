/*
 * Walks the texts in order and finds, tags, styles and labels one button for each; an empty list
 * touches no button.
 */
#include "game/common/controls/tabs.h"

#include "game/common/layout_parts.h"
#include "host/ui/node.h"

void ShowTabs(const Ref<Node>& root, std::string_view type, const std::vector<std::string>& texts, int chosen) {
  int number = 0;
  for (const std::string& text : texts) {
    const Ref<Node> tab = ButtonAt(root, type, ++number);
    tab->setTag(number);
    SetButtonLook(tab, number == chosen ? "select" : "ordinary");
    SetButtonText(tab, text);
  }
}

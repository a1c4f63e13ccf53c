#include "game/common/controls/tabs.h"

#include "game/common/layout_parts.h"
#include "host/ui/node.h"

Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number) {
  return GetButtonFace(ButtonAt(root, type, number));
}

Ref<Node> GroupAt(const Ref<Node>& root, std::string_view type) {
  const auto buttons = FindButtons(root, type);
  Ref<Node> group = buttons.empty() || buttons.front() == root ? root : buttons.front()->getParent();
  while (group != root && FindButtons(group, type).size() < buttons.size()) group = group->getParent();
  return group == root ? PartAt(root, std::string(type) + "_anim") : group;
}

void ShowTabs(const Ref<Node>& root, std::string_view type, const std::vector<std::string>& texts, int chosen) {
  int number = 0;
  for (const std::string& text : texts) {
    const Ref<Node> tab = ButtonAt(root, type, ++number);
    tab->setTag(number);
    GetButtonFace(tab)->setSkin(number == chosen ? "select" : "ordinary");
    GetButtonLabel(tab)->setString(text);
  }
}

#include "game/common/controls/tabs.h"

#include "game/common/layout_parts.h"
#include "host/ui/node.h"

namespace {

bool IsIn(Ref<Node> node, const Ref<Node>& part) {
  while (node && node != part) node = node->getParent();
  return static_cast<bool>(node);
}

Ref<Node> FindGroup(const Ref<Node>& root, const std::vector<Ref<Node>>& buttons) {
  Ref<Node> group;
  for (const Ref<Node>& button : buttons) {
    const Ref<Node> face = GetButtonFace(button);
    if (!group) group = face->getParent();
    while (group && !IsIn(face, group)) group = group->getParent();
  }
  return group != root && IsIn(group, root) ? group : Ref<Node>();
}

}  // namespace

Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number) {
  return GetButtonFace(ButtonAt(root, type, number));
}

Ref<Node> GroupAt(const Ref<Node>& root, const std::vector<Ref<Node>>& buttons) {
  const Ref<Node> group = FindGroup(root, buttons);
  return group ? group : root->At("group_anim");
}

Ref<Node> GroupAt(const Ref<Node>& root, std::string_view type) {
  const Ref<Node> group = FindGroup(root, FindButtons(root, type));
  return group ? group : PartAt(root, std::string(type) + "_anim");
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

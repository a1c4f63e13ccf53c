#include "game/common/controls/tabs.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "host/ui/node.h"

namespace {

constexpr auto kChosen = "select";

Ref<Node> FindNumbered(const Ref<Node>& root, std::string_view type, int number) {
  if (const Ref<Node> button = FindButton(root, type, ToText(number))) return button;
  const auto buttons = FindButtons(root, type);
  const auto place = static_cast<std::size_t>(number - 1);
  return place < buttons.size() && buttons[place]->buttonID().empty() ? buttons[place] : Ref<Node>();
}

bool IsFaceBeside(const Ref<Node>& node, int number) {
  const bool canShowChoice = node->hasSkin(kChosen) || node->hasAnimation("Push");  // whose last pose shows it
  return canShowChoice && !node->IsButton() && node->getName().ends_with(ToText(number));
}

}  // namespace

Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number) {
  const Ref<Node> button = FindNumbered(root, type, number);
  if (!button) return root->At("tag_anim" + ToText(number));
  if (button == root || button->hasSkin(kChosen)) return button;
  const Ref<Node> part = button->getParent();
  if (part != root && FindButtons(part, type).size() == 1) return part;
  for (const Ref<Node>& beside : part->getChildren()) {
    if (IsFaceBeside(beside, number)) return beside;
  }
  return button;
}

void ShowFace(const Ref<Node>& root, std::string_view type, int number, bool isShown) {
  FaceAt(root, type, number)->setVisible(isShown);
  if (const Ref<Node> button = FindNumbered(root, type, number)) ShowButton(button, isShown);
}

void ShowTabs(const Ref<Node>& root, std::string_view type, const std::vector<std::string>& texts, int chosen) {
  int number = 0;
  for (const std::string& text : texts) {
    const Ref<Node> tab = FaceAt(root, type, ++number);
    tab->setSkin(number == chosen ? kChosen : "ordinary");
    GetButtonLabel(tab)->setString(text);
    if (const Ref<Node> button = FindNumbered(root, type, number)) button->setTag(number);
  }
}

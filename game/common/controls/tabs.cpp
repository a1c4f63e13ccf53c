#include "game/common/controls/tabs.h"

#include <algorithm>
#include <utility>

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

// How far the layout changes a part's look.
enum Look { kNone, kPressed, kSkins, kTab };

Look RateLook(const Ref<Node>& node) {
  if (node->CountSkins() > 0) return node->hasSkin(kChosen) ? kTab : kSkins;
  return node->hasAnimation("Push") ? kPressed : kNone;
}

bool HasButton(const Ref<Node>& node) {
  return node->IsButton() || std::ranges::any_of(node->getChildren(), HasButton);
}

// "tag1_anim" has the number 1, "tag12" hasn't.
bool HasNumber(const std::string& name, int number) {
  const std::string digits = ToText(number);
  const auto isDigit = [&](std::size_t at) { return at < name.size() && name[at] >= '0' && name[at] <= '9'; };
  for (std::size_t at = name.find(digits); at != name.npos; at = name.find(digits, at + 1)) {
    if (!isDigit(at - 1) && !isDigit(at + digits.size())) return true;
  }
  return false;
}

// Of the parts that have its number, but no button of their own, the one that is named most alike.
Ref<Node> FindFaceBeside(const Ref<Node>& button, int number) {
  Ref<Node> face;
  std::pair<std::ptrdiff_t, Look> best;
  for (const Ref<Node>& node : button->getParent()->getChildren()) {
    const std::string& name = node->getName();
    const Look look = RateLook(node);
    if (look == kNone || !HasNumber(name, number) || HasButton(node)) continue;
    const std::pair likeness(std::ranges::mismatch(name, button->getName()).in1 - name.begin(), look);
    if (likeness > best) face = node;
    best = std::max(best, likeness);
  }
  return face;
}

}  // namespace

Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number) {
  const Ref<Node> button = FindNumbered(root, type, number);
  if (!button) return root->At("tag_anim" + ToText(number));
  if (button == root) return button;
  // The parts that are there for it alone; the button itself counts only where it looks better.
  std::vector<Ref<Node>> faces;
  Ref<Node> part = button->getParent();
  for (; part != root && FindButtons(part, type).size() == 1; part = part->getParent()) faces.push_back(part);
  faces.push_back(button);
  const Ref<Node> face = *std::ranges::max_element(faces, {}, RateLook);
  // A button with nothing in it may only take the touch.
  const bool isSeen = RateLook(face) >= kSkins || !button->getChildren().empty();
  const Ref<Node> beside = isSeen ? Ref<Node>() : FindFaceBeside(button, number);
  return beside ? beside : face;
}

void ShowFace(const Ref<Node>& root, std::string_view type, int number, bool isShown) {
  FaceAt(root, type, number)->setVisible(isShown);
  if (const Ref<Node> button = FindNumbered(root, type, number)) ShowButton(button, isShown);
}

Ref<Node> GroupAt(const Ref<Node>& root, std::string_view type) {
  const auto buttons = FindButtons(root, type);
  if (buttons.empty()) return root->At(std::string(type) + "_anim");
  Ref<Node> group = buttons.front() == root ? root : buttons.front()->getParent();
  while (group != root && FindButtons(group, type).size() < buttons.size()) group = group->getParent();
  return group;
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

/*
 * Finds parts of a layout by name or by button type, and sets their text, look, visibility and
 * width. Button searches go breadth first through one shared routine, and lists of buttons are
 * then sorted by the numbers in their names. From a button, GetButtonFace leads to the part that
 * stands for it, where the skin, label and mark are sought unless the layout names others. Lookups
 * ending in At fall back to Node::At when the search fails. Looking up a button by number can
 * rewrite the IDs of all buttons of that type below the node.
 */
#include "game/common/layout_parts.h"

#include <algorithm>
#include <iterator>

#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "host/ui/scroll_slider.h"

namespace {

// The order matters: when several groups have the same path, the first one listed wins. A name in
// this list also makes a part a frame for PanelAt and keeps it from being a button's face.
constexpr std::string_view kGroups[] = {
    "left",          "right",         "top",         "bottom",     "center",       "middle",
    "left_top",      "left_center",   "left_bottom", "right_top",  "right_center", "right_bottom",
    "center_top",    "center_bottom", "top_left",    "top_center", "top_right",    "bottom_left",
    "bottom_center", "bottom_right",  "left_anim",   "right_anim", "node",         "node_corps",
};

constexpr auto kFullWidth = "fullWidth";

// The largest value of the type, so the limit on the number of buttons is never reached.
constexpr std::size_t kAll = std::string_view::npos;

bool IsGroup(const Ref<Node>& part) { return std::ranges::count(kGroups, part->getName()) > 0; }

// Level by level, so that the nearest comes first.
std::vector<Ref<Node>> GetButtons(const Ref<Node>& node, std::string_view type, std::string_view id, std::size_t most) {
  std::vector<Ref<Node>> buttons;
  // Points into the child lists instead of copying each Ref, so the tree must not change during
  // the search.
  std::vector<const Ref<Node>*> nodes{&node};
  for (std::size_t i = 0; i < nodes.size() && buttons.size() < most; ++i) {
    // Refers to the Ref in the tree, not to the element of `nodes`, so it stays valid when the
    // vector grows below.
    const Ref<Node>& next = *nodes[i];
    if (next->buttonType() == type && (id.empty() || next->buttonID() == id)) buttons.push_back(next);
    const auto& children = next->getChildren();
    // A list is still tested itself, but its rows aren't entered.
    if (children.empty() || RefCast<GUIScrollSlider>(next)) continue;
    for (const Ref<Node>& child : children) nodes.push_back(&child);
  }
  return buttons;
}

// The number in a button's name or in that of the part around it, such as "tag_anim2/btn"; 0 without one.
int GetNumber(const Ref<Node>& button, const Ref<Node>& end) {
  // Stops before `end`, so digits in the name of the searched node itself don't count.
  for (Ref<Node> node = button; node && node != end; node = node->getParent()) {
    const std::string& name = node->getName();
    // For "tag_anim2" this is 8, which leaves "2". A name of digits alone gives npos, and adding 1
    // wraps to 0, so the whole name is read. Fewer than nine digits always fit an int.
    const std::size_t digits = name.find_last_not_of("0123456789") + 1;
    if (digits < name.size() && name.size() - digits < 9) return std::stoi(name.substr(digits));
  }
  return 0;
}

void SortByNumber(std::vector<Ref<Node>>& nodes, const Ref<Node>& end) {
  // Equal numbers keep the order of the layout; nodes without a number count as 0 and come first.
  std::ranges::stable_sort(nodes, {}, [&](const Ref<Node>& node) { return GetNumber(node, end); });
}

// Those in the rows of a list, or in a file that a part has loaded, don't count, because they come and go.
bool HoldsButton(const Ref<Node>& part, const Ref<Node>& except = {}) {
  return !RefCast<GUIScrollSlider>(part) && std::ranges::any_of(part->getChildren(), [&](const Ref<Node>& child) {
    // `except` is compared with the direct children only, as the recursion doesn't pass it on. For
    // IsFaceOf that is enough, since the button is a child of the part.
    return child != except && (child->IsButton() || (child->getFile().empty() && HoldsButton(child)));
  });
}

// Whether it is there for one of its buttons alone.
bool IsFaceOf(const Ref<Node>& part, const Ref<Node>& button) {
  return part && !part->IsButton() && part->getFile().empty() && !IsGroup(part) && !HoldsButton(part, button);
}

// Whether it is only there to hold panels: a corner group, or a part around a single other one. A part with nothing but
// a button, however deep it lies, is a panel itself.
bool IsFrame(const Ref<Node>& part) {
  if (IsGroup(part)) return true;
  // Follows single children down to a button or to a part with none or several. If the part itself
  // branches, `inner` stays at the part, which then is no frame.
  Ref<Node> inner = part;
  while (!inner->IsButton() && inner->getChildren().size() == 1) inner = inner->getChildren().front();
  return inner != part && !inner->IsButton() && part->CountSkins() == 0;
}

// A part that the layout names for a button.
Ref<Node> AtPath(const Ref<Node>& button, const std::string& path) {
  // Climbs to the nearest node with a layout file, which may be the button itself, because the
  // path starts there. The button or a node above it must have one.
  Ref<Node> layout = button;
  while (layout->getFile().empty()) layout = layout->getParent();
  return layout->At(path);
}

// The text that a layout names for a button, or for the one in a part such as the row of a list.
Ref<Node> FindNamedLabel(const Ref<Node>& part) {
  if (!part->buttonLabel().empty()) return AtPath(part, part->buttonLabel());
  // A button without a named label ends the search in its branch; buttons nested in it aren't
  // asked.
  if (part->IsButton()) return {};
  for (const Ref<Node>& child : part->getChildren()) {
    if (const Ref<Node> label = FindNamedLabel(child)) return label;
  }
  return {};
}

// A node counts as lying in itself; an empty node lies in nothing.
bool IsIn(Ref<Node> node, const Ref<Node>& part) {
  while (node && node != part) node = node->getParent();
  return static_cast<bool>(node);
}

Ref<Node> FindGroup(const Ref<Node>& root, const std::vector<Ref<Node>>& buttons) {
  Ref<Node> group;
  for (const Ref<Node>& button : buttons) {
    const Ref<Node> face = GetButtonFace(button);
    // Starts at the parent of the first face and climbs until each further face is inside. With
    // faces tabs/a/x and tabs/b/y it goes from a to tabs.
    if (!group) group = face->getParent();
    while (group && !IsIn(face, group)) group = group->getParent();
  }
  // Empty as well when there are no buttons, or when the climb reached the root or left it.
  return group != root && IsIn(group, root) ? group : Ref<Node>();
}

}  // namespace

Ref<Node> FindPart(const Ref<Node>& root, std::string_view path) {
  if (const Ref<Node> part = root->Find(path)) return part;
  for (const std::string_view name : kGroups) {
    const Ref<Node> group = root->Find(name);
    if (const Ref<Node> part = group ? group->Find(path) : Ref<Node>()) return part;
  }
  return {};
}

Ref<Node> PartAt(const Ref<Node>& root, std::string_view path) {
  if (const Ref<Node> part = FindPart(root, path)) return part;
  // What the layout has of the path tells where the rest belongs.
  const std::size_t slash = path.rfind('/');
  // With "box/icon" where only "box" exists, in "left_top", the recursion finds that box and asks
  // it for "icon". So a missing part is sought beside its existing neighbours, not in the root.
  return slash == path.npos ? root->At(path) : PartAt(root, path.substr(0, slash))->At(path.substr(slash + 1));
}

Ref<Node> FindButton(const Ref<Node>& node, std::string_view type, std::string_view id) {
  const auto buttons = GetButtons(node, type, id, 1);
  return buttons.empty() ? Ref<Node>() : buttons.front();
}

Ref<Node> ButtonAt(const Ref<Node>& node, std::string_view type, std::string_view id) {
  const Ref<Node> button = FindButton(node, type, id);
  // Without a match, the type and ID become a name such as "[lingqu 3]" for Node::At.
  return button ? button : node->At("[" + std::string(type) + (id.empty() ? "" : " ") + std::string(id) + "]");
}

Ref<Node> ButtonAt(const Ref<Node>& node, std::string_view type, int number) {
  const auto buttons = FindButtons(node, type);
  const auto hasSameId = [&](const Ref<Node>& button) { return button->buttonID() == buttons[0]->buttonID(); };
  // One ID shared by all can't tell them apart, so they are numbered first, and the search by ID
  // below then works.
  if (buttons.size() > 1 && std::ranges::all_of(buttons, hasSameId)) NumberButtons(node, std::string(type));
  if (const Ref<Node> button = FindButton(node, type, ToText(number))) return button;
  // Number 0 wraps to a huge value, which fails the bound check below.
  const auto place = static_cast<std::size_t>(number - 1);
  // Place counts only for a button without an ID; one with another ID isn't taken for this number.
  if (place < buttons.size() && buttons[place]->buttonID().empty()) return buttons[place];
  const Ref<Node> tab = FindButton(node, "tag_anim" + ToText(number));  // its type isn't known
  return tab ? tab : ButtonAt(node, type, ToText(number));
}

std::vector<Ref<Node>> FindButtons(const Ref<Node>& node, std::string_view type) {
  auto buttons = GetButtons(node, type, "", kAll);
  SortByNumber(buttons, node);
  return buttons;
}

void NumberButtons(const Ref<Node>& node, const std::string& type) {
  auto buttons = FindButtons(node, type);
  // Existing IDs come before the numbers in names: IDs 3 and 7 become 1 and 2. Buttons whose ID is
  // no number count as 0 and come first.
  std::ranges::stable_sort(buttons, {}, [](const Ref<Node>& button) { return GetButtonNumber(*button); });
  for (int number = 0; const Ref<Node>& button : buttons) button->SetButton(type, ToText(++number));
}

std::vector<Ref<Node>> FindPartsWithButtons(const Ref<Node>& node, std::string_view type) {
  std::vector<Ref<Node>> parts;
  std::ranges::copy_if(node->getChildren(), std::back_inserter(parts), [type](const Ref<Node>& part) {
    // The first condition holds for a given type too, so a part whose buttons all lie in a list or
    // a loaded file is left out.
    return (part->IsButton() || HoldsButton(part)) && (type.empty() || FindButton(part, type));
  });
  SortByNumber(parts, node);
  return parts;
}

Ref<Node> PanelAt(const Ref<Node>& root, std::string_view type, std::string_view except) {
  std::vector<Ref<Node>> parts = FindPartsWithButtons(root, type);  // level by level, so that the largest comes first
  for (std::size_t i = 0; i < parts.size(); ++i) {
    // A copy, because the insertion below can move the vector's elements.
    const Ref<Node> part = parts[i];
    if (part->IsButton()) continue;
    const bool isFrame = IsFrame(part);
    if (!isFrame && (except.empty() || !FindButton(part, except))) return part;
    const std::vector<Ref<Node>> inner = FindPartsWithButtons(part, type);
    // A frame is no level of its own: what it holds comes next.
    parts.insert(isFrame ? parts.begin() + i + 1 : parts.end(), inner.begin(), inner.end());
  }
  return root->At(std::string(type) + "_panel");
}

Ref<Node> CellAt(const Ref<Node>& node, const std::string& name, int number, int count) {
  if (const Ref<Node> cell = node->getChildByName(name + ToText(number))) return cell;
  const auto parts = FindPartsWithButtons(node);
  // Places are trusted only when there are exactly `count` parts; `number` must then lie between 1
  // and `count`.
  return std::ssize(parts) == count ? parts[number - 1] : node->At(name + ToText(number));
}

Ref<Node> GetButtonFace(const Ref<Node>& button) {
  if (!button->buttonFace().empty()) return AtPath(button, button->buttonFace());
  // Skins or a layout file of its own make a button its own face, whatever lies around it.
  if (!button->IsButton() || button->CountSkins() > 0 || !button->getFile().empty()) return button;
  const Ref<Node> part = button->getParent();
  return IsFaceOf(part, button) ? part : button;
}

Ref<Node> GetButtonLabel(const Ref<Node>& button) {
  if (const Ref<Node> label = FindNamedLabel(button)) return label;
  const Ref<Node> face = GetButtonFace(button), label = face->Find("tag_label");
  return label ? label : face->At("btn_label");
}

Ref<Node> GetButtonMark(const Ref<Node>& button) { return GetButtonFace(button)->At("reddot"); }

Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number) {
  return GetButtonFace(ButtonAt(root, type, number));
}

int GetButtonNumber(const Node& button) { return static_cast<int>(ToWholeNumber(button.buttonID()).value_or(0)); }

Ref<Node> GroupAt(const Ref<Node>& root, const std::vector<Ref<Node>>& buttons) {
  const Ref<Node> group = FindGroup(root, buttons);
  return group ? group : root->At("group_anim");
}

Ref<Node> GroupAt(const Ref<Node>& root, std::string_view type) {
  const Ref<Node> group = FindGroup(root, FindButtons(root, type));
  return group ? group : PartAt(root, std::string(type) + "_anim");
}

void SetButtonText(const Ref<Node>& button, std::string_view text) { GetButtonLabel(button)->setString(text); }

void SetButtonLook(const Ref<Node>& button, std::string_view skin) { GetButtonFace(button)->setSkin(skin); }

void ShowButton(const Ref<Node>& button, bool isShown) {
  button->setVisible(isShown);
  // The face can be the part around the button, and hiding the button alone would leave that part
  // on screen.
  GetButtonFace(button)->setVisible(isShown);
  if (!button->buttonLabel().empty()) GetButtonLabel(button)->setVisible(isShown);  // it may lie elsewhere
}

void ShowBar(const Ref<Node>& bar, double share) {
  const Size size = bar->getContentSize();
  // Kept before the first shrinking. A bar of 200 goes to 100 at a share of 0.5 and back to 200 at
  // 1, not to 100 again.
  if (!bar->GetField<double>(kFullWidth)) bar->SetField(kFullWidth, size.width);
  bar->setContentSize({*bar->GetField<double>(kFullWidth) * share, size.height});
}

void ShowBar(const Ref<Node>& bar, double fullWidth, double share) {
  // Neither reads nor stores the remembered width.
  bar->setContentSize({fullWidth * share, bar->getContentSize().height});
}

// Creates a node from the file on each call just to measure it.
Size GetFileSize(const std::string& file) { return Node::createNodeFromFile(file)->getContentSize(); }

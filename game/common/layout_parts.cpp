#include "game/common/layout_parts.h"

#include <algorithm>
#include <span>

#include "host/ui/scroll_slider.h"

namespace {

constexpr std::string_view kGroups[] = {
    "left",          "right",         "top",         "bottom",     "center",       "middle",
    "left_top",      "left_center",   "left_bottom", "right_top",  "right_center", "right_bottom",
    "center_top",    "center_bottom", "top_left",    "top_center", "top_right",    "bottom_left",
    "bottom_center", "bottom_right",  "left_anim",   "right_anim", "node",         "node_corps",
};

constexpr auto kLabel = "btn_label";
constexpr auto kMark = "reddot";
// What other layouts call them.
constexpr std::string_view kLabels[] = {kLabel, "tag_label", "tab_label", "name_label", "title_label"};
constexpr std::string_view kMarks[] = {kMark, "notify", "notice"};
constexpr auto kFullWidth = "fullWidth";

constexpr std::size_t kAll = std::string_view::npos;

// Level by level, so that the nearest comes first.
std::vector<Ref<Node>> GetButtons(const Ref<Node>& node, std::string_view type, std::string_view id, std::size_t most) {
  std::vector<Ref<Node>> buttons;
  std::vector<const Ref<Node>*> nodes{&node};
  for (std::size_t i = 0; i < nodes.size() && buttons.size() < most; ++i) {
    const Ref<Node>& next = *nodes[i];
    if (next->buttonType() == type && (id.empty() || next->buttonID() == id)) buttons.push_back(next);
    const auto& children = next->getChildren();
    if (children.empty() || RefCast<GUIScrollSlider>(next)) continue;
    for (const Ref<Node>& child : children) nodes.push_back(&child);
  }
  return buttons;
}

// The number in a button's name or in that of the part around it, such as "tag_anim2/btn"; 0 without one.
int GetNumber(const Ref<Node>& button, const Ref<Node>& end) {
  for (Ref<Node> node = button; node && node != end; node = node->getParent()) {
    const std::string& name = node->getName();
    const std::size_t digits = name.find_last_not_of("0123456789") + 1;
    if (digits < name.size() && name.size() - digits < 9) return std::stoi(name.substr(digits));
  }
  return 0;
}

// What belongs to a button but lies beside it, in a part that has no other button.
Ref<Node> FindBeside(const Ref<Node>& button, std::string_view name) {
  const Ref<Node> part = button->getParent();
  if (!part || button->Find(name)) return {};
  const bool isAlone =
      std::ranges::count_if(part->getChildren(), [](const auto& child) { return child->IsButton(); }) == 1;
  return isAlone ? part->Find(name) : Ref<Node>();
}

Ref<Node> PartOf(const Ref<Node>& button, std::span<const std::string_view> names) {
  if (const Ref<Node> beside = button->IsButton() ? FindBeside(button, names.front()) : Ref<Node>()) return beside;
  for (const std::string_view name : names) {
    if (const Ref<Node> part = button->Find(name)) return part;
  }
  return button->At(names.front());
}

// Whether the part around the button is there for it alone: it holds its text, picture and mark.
bool IsMadeFor(const Ref<Node>& button, const Ref<Node>& part) {
  return part->getFile().empty() && std::ranges::all_of(part->getChildren(), [&](const auto& child) {
           const std::string& name = child->getName();
           return child == button || name == kLabel || name == "icon" || name == kMark;
         });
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
  return slash == path.npos ? root->At(path) : PartAt(root, path.substr(0, slash))->At(path.substr(slash + 1));
}

Ref<Node> FindButton(const Ref<Node>& node, std::string_view type, std::string_view id) {
  const auto buttons = GetButtons(node, type, id, 1);
  return buttons.empty() ? Ref<Node>() : buttons.front();
}

Ref<Node> ButtonAt(const Ref<Node>& node, std::string_view type, std::string_view id) {
  const Ref<Node> button = FindButton(node, type, id);
  return button ? button : node->At(std::string(type) + "_btn" + std::string(id));
}

std::vector<Ref<Node>> FindButtons(const Ref<Node>& node, std::string_view type) {
  auto buttons = GetButtons(node, type, "", kAll);
  std::ranges::stable_sort(buttons, {}, [&](const Ref<Node>& button) { return GetNumber(button, node); });
  return buttons;
}

Ref<Node> GetButtonLabel(const Ref<Node>& button) { return PartOf(button, kLabels); }
Ref<Node> GetButtonMark(const Ref<Node>& button) { return PartOf(button, kMarks); }

void ShowButton(const Ref<Node>& button, bool isShown) {
  button->setVisible(isShown);
  const Ref<Node> text = FindBeside(button, kLabel);
  if (!text) return;
  const Ref<Node> part = text->getParent();
  (IsMadeFor(button, part) ? part : text)->setVisible(isShown);
}

void ShowBar(const Ref<Node>& bar, double share) {
  const Size size = bar->getContentSize();
  if (!bar->GetField<double>(kFullWidth)) bar->SetField(kFullWidth, size.width);
  bar->setContentSize({*bar->GetField<double>(kFullWidth) * share, size.height});
}

Size GetFileSize(const std::string& file) { return Node::createNodeFromFile(file)->getContentSize(); }

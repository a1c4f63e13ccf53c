#include "game/common/layout_parts.h"

#include <algorithm>
#include <iterator>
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
// Texts of a button that are never its label: its mark, counts, levels, times and states.
constexpr std::string_view kOtherTexts[] = {kMark,       "number_label", "num_label",   "lv_label",
                                            "max_label", "time_label",   "state_label", "lock_label"};
constexpr std::string_view kMarks[] = {kMark, "notify", "notice"};
constexpr auto kFullWidth = "fullWidth";
constexpr auto kTextBeside = "textBeside";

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

void SortByNumber(std::vector<Ref<Node>>& nodes, const Ref<Node>& end) {
  std::ranges::stable_sort(nodes, {}, [&](const Ref<Node>& node) { return GetNumber(node, end); });
}

bool IsAlone(const Ref<Node>& button) {
  const Ref<Node> part = button->getParent();
  return part && std::ranges::count_if(part->getChildren(), [](const auto& child) { return child->IsButton(); }) == 1;
}

// What belongs to a button but lies beside it, in a part that has no other button.
Ref<Node> FindBeside(const Ref<Node>& button, std::string_view name) {
  return !button->Find(name) && IsAlone(button) ? button->getParent()->Find(name) : Ref<Node>();
}

bool IsOtherText(const std::string& name) {
  return std::ranges::any_of(kOtherTexts, [&](std::string_view other) { return name.starts_with(other); });
}

// The only text that the layout has there and that may be a label, whatever it is called.
Ref<Node> FindOnlyLabel(const Ref<Node>& part) {
  Ref<Node> label;
  for (const Ref<Node>& child : part->getChildren()) {
    if (!child->IsLabel() || IsOtherText(child->getName()) || !part->Find(child->getName())) continue;
    if (label) return {};
    label = child;
  }
  return label;
}

Ref<Node> FindPartOf(const Ref<Node>& button, std::span<const std::string_view> names) {
  if (const Ref<Node> beside = button->IsButton() ? FindBeside(button, names.front()) : Ref<Node>()) return beside;
  for (const std::string_view name : names) {
    if (const Ref<Node> part = button->Find(name)) return part;
  }
  return {};
}

// Whether the part around the button is there for it alone: it holds its text, picture and mark.
bool IsMadeFor(const Ref<Node>& button, const Ref<Node>& text) {
  const Ref<Node> part = button->getParent();
  return part->getFile().empty() && std::ranges::all_of(part->getChildren(), [&](const auto& child) {
           return child == button || child == text || child->getName() == "icon" || child->getName() == kMark;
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
  SortByNumber(buttons, node);
  return buttons;
}

bool HasButton(const Ref<Node>& node) {
  return node->IsButton() || std::ranges::any_of(node->getChildren(), HasButton);
}

std::vector<Ref<Node>> FindPartsWithButtons(const Ref<Node>& node) {
  std::vector<Ref<Node>> parts;
  std::ranges::copy_if(node->getChildren(), std::back_inserter(parts), HasButton);
  SortByNumber(parts, node);
  return parts;
}

Ref<Node> FindButtonLabel(const Ref<Node>& button) {
  if (const Ref<Node> label = FindPartOf(button, kLabels)) return label;
  if (button->getChildByName(kLabel)) return {};  // made before: the layout has none
  if (const Ref<Node> label = FindOnlyLabel(button)) return label;
  const Ref<Node> part = button->IsButton() ? button->getParent() : Ref<Node>();
  const Ref<Node> beside = part ? FindOnlyLabel(part) : Ref<Node>();
  return beside && IsMadeFor(button, beside) ? beside : Ref<Node>();
}

Ref<Node> GetButtonLabel(const Ref<Node>& button) {
  const Ref<Node> label = FindButtonLabel(button);
  if (!label) return button->At(kLabel);
  if (label->getParent() != button) button->SetField(kTextBeside, label);
  return label;
}

Ref<Node> GetButtonMark(const Ref<Node>& button) {
  const Ref<Node> mark = FindPartOf(button, kMarks);
  return mark ? mark : button->At(kMark);
}

void ShowButton(const Ref<Node>& button, bool isShown) {
  button->setVisible(isShown);
  // A text beside it that is called otherwise is only known to be the button's once it was written.
  const auto* written = button->GetField<Ref<Node>>(kTextBeside);
  const Ref<Node> text = written ? *written : FindBeside(button, kLabel);
  if (!text) return;
  (IsMadeFor(button, text) ? button->getParent() : text)->setVisible(isShown);
}

void ShowBar(const Ref<Node>& bar, double share) {
  const Size size = bar->getContentSize();
  if (!bar->GetField<double>(kFullWidth)) bar->SetField(kFullWidth, size.width);
  bar->setContentSize({*bar->GetField<double>(kFullWidth) * share, size.height});
}

Size GetFileSize(const std::string& file) { return Node::createNodeFromFile(file)->getContentSize(); }

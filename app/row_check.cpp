/*
 * Finds rows of open lists that still show something of another entry. From each open window it
 * walks down the visible nodes to the lists. There it fills each row that has an item with the
 * entries of all rows of the same prototype, then with its own entry again, and compares the
 * outcome with a newly made item that got only this entry. What an item shows is kept as text by
 * path, so two trees can be compared after the nodes have changed.
 */
#include "app/row_check.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "app/screen.h"
#include "host/call.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

namespace {

using Looks = std::map<std::string, std::string>;  // by path

// The differences from an untouched node.
std::string Describe(const Node& node, bool isRow) {
  std::string text;
  const auto add = [&text](const char* name, const auto& value, const auto& usual) {
    // Leaves out the usual values, so an untouched node gives an empty text and gets no entry in
    // Looks. With an opacity of 128, the text is " opacity 128".
    if (value != usual) text += fmt::format(" {} {}", name, value);
  };
  add("text", node.getString(), "");
  add("skin", node.getSkin(), "");
  add("picture", node.getTextureName(), "");
  add("animation", node.getCurrentAnimation(), "");
  add("file", node.getFile(), "");
  add("button", node.buttonType() + node.buttonID(), "");
  add("colour", node.getColor(), 0xffffffu);
  add("text colour", node.getTextColor(), 0xffffffffu);
  add("opacity", node.getOpacity(), 255);
  add("font size", node.getFontSize(), 20.0);
  add("scale", node.getScaleX() * node.getScaleY(), 1.0);
  add("rotation", node.getRotation(), 0.0);
  add("enabled", node.isEnabled(), true);
  add("hears buttons", static_cast<bool>(node.callbackButton), false);
  add("hears animations", node.callbackAnimEnd || node.callbackAnimEvent, false);
  if (isRow) return text;  // the list places it
  add("tag", node.getTag(), Node::kNoTag);
  add("x", node.getPosition().x, 0.0);
  add("y", node.getPosition().y, 0.0);
  if (!node.IsLabel()) add("width", node.getContentSize().width, 100.0);
  return text;
}

// Records the node and what is below it. A hidden node ends the walk, so whatever was set below it
// doesn't count as a difference.
void Look(const Ref<Node>& node, const std::string& path, bool isRow, Looks& looks) {
  if (!node->isVisible()) {
    // A node that isn't in the layout doesn't have to be hidden.
    if (node->getParent()->Find(node->getName()) && !RefCast<GUIScrollSlider>(node)) looks[path] = " hidden";
    return;
  }
  if (const std::string look = Describe(*node, isRow); !look.empty()) looks[path] = look;
  if (const auto list = RefCast<GUIScrollSlider>(node)) {
    for (int row = 0; row < list->GetRowCount(); ++row) {
      if (const auto item = list->GetItem(row)) Look(item, path + "/@" + std::to_string(row + 1), true, looks);
    }
    return;
  }
  std::map<std::string, int> named;
  for (const auto& child : std::vector(node->getChildren())) {
    // Siblings may share a name. The second "icon" becomes "/icon#2", or it would overwrite the
    // first in the map.
    const int number = ++named[child->getName()];
    Look(child, path + "/" + child->getName() + (number > 1 ? "#" + std::to_string(number) : ""), false, looks);
  }
}

// Empty when they are alike.
std::string Compare(const Looks& used, const Looks& fresh) {
  const auto get = [](const Looks& looks, const std::string& path) {
    const auto found = looks.find(path);
    // An untouched node and a missing one look the same here, as neither has an entry.
    return found == looks.end() ? std::string(" nothing") : found->second;
  };
  std::set<std::string> paths;
  for (const Looks* looks : {&used, &fresh}) {
    for (const auto& [path, look] : *looks) paths.insert(path);
  }
  std::string text;
  for (const std::string& path : paths) {
    const std::string now = get(used, path), wanted = get(fresh, path);
    if (now != wanted) text += "\n  " + path + ":" + now + "; a new one:" + wanted;
  }
  return text;
}

std::string CheckList(const Ref<GUIScrollSlider>& list) {
  // Bounds the work, which grows with the square of the rows: 12 rows of one prototype take 12 *
  // 12 fills, and two more per row for the comparison.
  constexpr int kMost = 12;
  const int count = std::min(kMost, host::Ask("list count", list->callbackItemsCountForSlider, 0));
  std::vector<int> prototypes;
  for (int row = 0; row < count; ++row) {
    prototypes.push_back(host::Ask("list prototype", list->callbackItemPrototype, 0, row));
  }
  const auto fill = [&list](int row, const Ref<Node>& item) {
    host::Tell("list row", list->callbackSliderUpdate, list, row, item);
    Looks looks;
    Look(item, "", true, looks);
    return looks;
  };
  for (int row = 0; row < count; ++row) {
    const Ref<Node> item = list->GetItem(row);
    if (!item) continue;
    for (int other = 0; other < count; ++other) {
      // Entries of other prototypes are passed over, as an item made for one needn't fit another.
      if (prototypes[other] == prototypes[row]) fill(other, item);
    }
    // The row's own entry comes last, so what differs afterwards was left behind by an earlier
    // fill.
    const Looks used = fill(row, item);
    const Ref<Node> fresh = host::Ask("list item", list->callbackCreateItemForPrototype, Ref<Node>(), prototypes[row]);
    if (!fresh) continue;
    // The new item needs a parent before it is filled, as Look asks a hidden node for its parent.
    list->addChild(fresh);
    const std::string difference = Compare(used, fill(row, fresh));
    fresh->removeFromParent();
    // One finding per list is enough, so the first row that differs ends the check.
    if (!difference.empty()) return "row " + std::to_string(row + 1) + " still shows another one's:" + difference;
  }
  return {};
}

void Search(const Ref<Node>& node, const std::string& window, std::vector<std::string>& found) {
  if (!node->isVisible()) return;
  if (const auto list = RefCast<GUIScrollSlider>(node)) {
    if (const std::string problem = CheckList(list); !problem.empty()) found.push_back(window + ", " + problem);
    return;
  }
  // Goes over a copy of the children, because CheckList runs the window's callbacks meanwhile.
  for (const auto& child : std::vector(node->getChildren())) Search(child, window, found);
}

}  // namespace

std::vector<std::string> FindLeftovers() {
  std::vector<std::string> found;
  for (const auto& window : WindowManager.GetCurrentWindowManager().InOpeningOrder()) {
    Search(window, GetWindowTitle(window->GetWindowId()), found);
  }
  return found;
}

#include "app/find_button.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <functional>
#include <optional>
#include <vector>

#include "app/command.h"
#include "app/map_picture.h"
#include "app/screen.h"
#include "game/common/layout_parts.h"
#include "game/common/stringutils.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/host.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/text.h"

namespace {

using Nodes = std::vector<Ref<Node>>;
using Windows = std::vector<Ref<WindowBase>>;

// The visible ones, in the order in which they are printed.
void Collect(const Ref<Node>& below, const std::function<bool(const Ref<Node>&)>& fits, Nodes& found) {
  if (!below->isVisible()) return;
  if (fits(below)) found.push_back(below);
  for (const auto& child : std::vector(below->getChildren())) Collect(child, fits, found);
}

Nodes Collect(const Ref<Node>& below, const std::function<bool(const Ref<Node>&)>& fits) {
  Nodes found;
  Collect(below, fits, found);
  return found;
}

// A button in a list answers to its row's number, but only if none has this ID of its own.
Nodes FindNamed(const Ref<Node>& below, const std::string& type, const std::string& id) {
  if (type.empty()) return {};
  Nodes found = Collect(below, [&](const Ref<Node>& node) {
    return node->buttonType() == type && host::FindButton(node, type, id) == node;
  });
  const auto hasId = [&id](const Ref<Node>& button) { return button->buttonID() == id; };
  if (!id.empty() && std::ranges::any_of(found, hasId)) std::erase_if(found, std::not_fn(hasId));
  return found;
}

// ---- Texts ----

enum Match { kText, kBeginning, kWord, kPicture };

constexpr char kInvitation[] = "tap ";

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsOfWord(unsigned char c) { return std::isalnum(c); }
bool IsAlike(unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); }

// Ignores case, and the pictures in a text. Who types "tap to go on" means the text "Tap to go on".
bool Says(const Node& node, Match match, const std::string& words) {
  std::string text;
  if (match == kPicture) {
    text = GetPictureName(node.getTextureName());
  } else {
    for (const host::TextSpan& span : host::ParseRichText(node.getString())) {
      if (!span.picture.empty() && !text.empty()) break;  // "Make {gold} 500" says "Make"
      text += span.text;
    }
    text.erase(0, text.find_first_not_of(' '));  // behind a picture
    text.erase(text.find_last_not_of(" \n") + 1);
    if (text.empty()) text = GetMeaning(node);
  }
  if (match == kText && std::ranges::equal(text, kInvitation + words, IsAlike)) return true;
  const auto found = std::search(text.begin(), text.end(), words.begin(), words.end(), IsAlike);
  if (words.empty() || found == text.end()) return false;
  const bool isBeginning = found == text.begin();
  const std::string rest(found + std::ssize(words), text.end());
  const std::size_t next = rest.find_first_not_of(",.");
  if (IsDigit(words.back()) && next <= 1 && IsDigit(rest[next])) return false;  // "X1" isn't "X10", nor "9" "9,000"
  if (match == kWord) return isBeginning || found[-1] == ' ';
  const bool isCut = IsOfWord(words.back()) && IsOfWord(rest[0]);  // "Go" isn't "Gold"
  return isBeginning && (rest.empty() || (match == kBeginning && !isCut));
}

Nodes FindTexts(const Ref<Node>& below, Match match, const std::string& words) {
  return Collect(below, [&](const Ref<Node>& node) { return Says(*node, match, words); });
}

// The list in which the node is a row.
Ref<GUIScrollSlider> GetList(const Ref<Node>& row) { return RefCast<GUIScrollSlider>(row->getParent()); }

bool IsIn(Ref<Node> node, const Ref<Node>& place) {
  while (node && node != place) node = node->getParent();
  return static_cast<bool>(node);
}

// Whether the text is the button's own.
bool IsOn(const Ref<Node>& text, const Ref<Node>& button) {
  return IsIn(text, button) || IsIn(text, GetButtonFace(button)) ||
         (!button->buttonLabel().empty() && GetButtonLabel(button) == text);
}

// The button that a text stands on or belongs to, otherwise all of the smallest group around it. A window is no group,
// and nothing outside a list's row belongs to what stands in it.
Nodes FindButtonsOf(const Ref<Node>& text) {
  for (Ref<Node> group = text; group && !RefCast<WindowBase>(group); group = group->getParent()) {
    if (group->IsButton()) return {group};
    const Nodes buttons = Collect(group, [](const Ref<Node>& node) { return node->IsButton(); });
    const auto owner = std::ranges::find_if(buttons, [&](const Ref<Node>& button) { return IsOn(text, button); });
    if (owner != buttons.end()) return {*owner};
    if (!buttons.empty() && !RefCast<WindowBase>(group->getParent())) return buttons;
    if (GetList(group)) break;
  }
  return {};
}

bool HasText(const Ref<Node>& button) {
  const auto isText = [](const Ref<Node>& node) { return !node->getString().empty(); };
  return !Collect(GetButtonFace(button), isText).empty() ||
         (!button->buttonLabel().empty() && isText(GetButtonLabel(button)));
}

// The one that is meant by a text. A button that says "Buy" isn't meant by what stands beside it.
Ref<Node> FindButtonOf(const Ref<Node>& text) {
  const Nodes buttons = FindButtonsOf(text);
  const bool isMeant = buttons.size() == 1 && (IsOn(text, buttons[0]) || !HasText(buttons[0]));
  return isMeant ? buttons[0] : Ref<Node>();
}

// A button there does nothing any more. Some tabs have skins of their own, such as "star_select".
bool IsOnOpenTab(const Ref<Node>& button) {
  return std::ranges::any_of(std::array{button, button->getParent()}, [](const Ref<Node>& node) {
    return node->getSkin() == "select" || node->getSkin().ends_with("_select");
  });
}

// ---- Lists ----

// Until one of them has what is looked for.
bool SearchLists(const Ref<Node>& below, const std::function<bool(const Ref<GUIScrollSlider>&)>& search) {
  if (!below->isVisible()) return false;
  if (const auto list = RefCast<GUIScrollSlider>(below); list && search(list)) return true;
  return std::ranges::any_of(std::vector(below->getChildren()), [&](const Ref<Node>& child) {
    return SearchLists(child, search);
  });
}

// The item of a row. A list with pages has to be turned by the finger, because it acts on the page that it believes to
// show.
Ref<Node> TurnTo(const Ref<GUIScrollSlider>& list, int row) {
  const bool runsRight = list->getDirection() == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT;
  const auto [width, height] = list->getContentSize();
  // A touch brings the list back to the page that it believes to show.
  for (int turns = 0; list->callbackSliderEnded && turns <= list->GetRowCount() && list->BeginScroll(); ++turns) {
    const bool isThere = static_cast<bool>(list->GetItem(row));
    int shown = 0;
    while (shown < row && !list->GetItem(shown)) ++shown;
    const int pages = isThere ? 0 : shown < row ? 1 : -1;
    list->ScrollBy({(runsRight ? -width : width) * pages, height * pages});
    list->EndScroll();
    if (isThere) break;
  }
  return list->ShowRow(row);
}

// ---- The search ----

class Search {
 public:
  explicit Search(std::span<const std::string> words) {
    for (const std::string& word : words) {
      // The program prints names in quotes, and they may be typed with them: "queren @1 #2".
      const bool isQuoted = word.find(' ') != word.npos;
      for (const std::string& part : split(word, " ")) {
        const bool isRow = part.starts_with('@'), isMark = !text_.empty() && (isRow || part.starts_with('#'));
        const auto number = isMark ? ReadWhole(part.substr(1)) : std::nullopt;
        if (!isMark || (isQuoted && !number)) {
          text_ += (text_.empty() ? "" : " ") + part;
          continue;
        }
        if (!number || *number < 1) throw Refusal("\"" + part + "\" names no " + (isRow ? "row" : "button"));
        if (isRow) {
          row_ = *number;
        } else {
          number_ = *number;
        }
      }
    }
    const auto type = text_.substr(0, text_.find(' '));
    const auto id = text_.substr(std::min(type.size() + 1, text_.size()));
    if (id.find(' ') != id.npos) return;
    type_ = type;
    id_ = id;
  }

  // An exact match comes before a text that only begins with the words.
  Ref<Node> FindIn(const Windows& windows) {
    for (const Match match : {kText, kBeginning, kPicture}) {
      for (const auto& window : windows) {
        if (const auto button = row_ ? FindInRow(window, match) : Find(window, match)) return button;
      }
      if (areTooFew_) return {};  // "Claim #2" isn't "Claim all"
    }
    if (row_ || number_ > 1) return {};
    for (const auto& window : windows) {
      if (const auto button = FindOutOfSight(window)) return button;
    }
    for (const auto& window : windows) {
      if (const auto button = FindCounted(window)) return button;
    }
    return {};
  }

  // Whether one of them says "Tap to go on", and this is what the player does.
  bool IsInvited(const Windows& windows) const {
    return std::ranges::any_of(windows, [this](const auto& window) {
      return std::ranges::any_of(FindTexts(window, kText, text_), [](const auto& text) {
        return Says(*text, kBeginning, kInvitation);
      });
    });
  }

  // Whether a text says just these words, but has no button of its own among those around it.
  bool HasSeenText() const { return isItsName_; }

  std::string Explain() const {
    const std::string place = row_ ? " in row " + std::to_string(*row_) : "", count = std::to_string(number_);
    const std::string text =
        (row_ ? "no list has a button \"" : "no open window has a button \"") + text_ + "\"" + place;
    std::string end = number_ > 1 ? ", not " + count + " of them" : "";
    end += number_ == 1 || row_ ? "; see: show" : " in sight; @" + count + " means row " + count + " of a list";
    if (areTooFew_) return text + end;
    const std::string beside = beside_.empty() ? "" : "; beside that text: " + beside_;
    if (isItsName_) return "\"" + text_ + "\"" + place + " is no button" + beside;
    for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
      if (!std::ranges::equal(DataBuilding.GetBuildingName(building.modelId.value_or(0)), text_, IsAlike)) continue;
      return text + "; see: city select " + std::to_string(building.id.value_or(0));
    }
    if (!beside.empty()) return text + beside;
    if (const auto map = GetSLGUnionMap()) {
      for (const ShownMapObject& object : map->GetShownObjects()) {
        if (!object.unit || !std::ranges::equal(DescribeUnit(*object.unit), text_, IsAlike)) continue;
        return text + fmt::format("; see: go {0},{1}, then tap {0},{1}", object.unit->point.x, object.unit->point.y);
      }
    }
    return text + end;
  }

 private:
  Ref<Node> Find(const Ref<Node>& place, Match match) {
    Nodes found = FindNamed(place, type_, id_);
    // The first one is what a finger would hit: a layer that listens to touches covers what lies below it.
    if (!found.empty() && number_ == 1) {
      const auto first = host::FindButton(place, type_, id_);
      return std::ranges::find(found, first) == found.end() ? found[0] : first;
    }
    if (found.empty()) {
      for (const auto& text : FindTexts(place, match, text_)) {
        const Ref<Node> button = FindButtonOf(text);
        if (button && std::ranges::find(found, button) == found.end()) found.push_back(button);
      }
      if (number_ == 1) std::stable_partition(found.begin(), found.end(), std::not_fn(IsOnOpenTab));
    }
    if (found.empty() && match == kText) NoteButtonsBeside(place);
    if (std::ssize(found) >= number_) return found[number_ - 1];
    areTooFew_ |= !found.empty();
    return {};
  }

  // "Build 18", as the screen prints it: the number is a text of its own on the same button.
  Ref<Node> FindCounted(const Ref<Node>& window) const {
    const std::size_t blank = text_.rfind(' ');
    if (blank == text_.npos || !ReadWhole(text_.substr(blank + 1))) return {};
    for (const auto& label : FindTexts(window, kText, text_.substr(0, blank))) {
      const Ref<Node> button = FindButtonOf(label);
      if (button && !FindTexts(GetButtonFace(button), kText, text_.substr(blank + 1)).empty()) return button;
    }
    return {};
  }

  // For who names a text that has no button of its own: the nearest button comes first.
  void NoteButtonsBeside(const Ref<Node>& place) {
    if (!beside_.empty()) return;
    for (const auto& text : FindTexts(place, kWord, text_)) {
      Nodes buttons = FindButtonsOf(text);
      std::ranges::stable_sort(buttons, {}, [here = text->convertToWorldSpace({})](const Ref<Node>& button) {
        const Point there = button->convertToWorldSpace({});
        return std::hypot(there.x - here.x, there.y - here.y);
      });
      for (const auto& button : buttons) {
        beside_ += (beside_.empty() ? "\"" : ", \"") + GetButtonWords(button) + "\"";
      }
      if (!beside_.empty()) {
        isItsName_ = Says(*text, kText, text_);
        return;
      }
    }
  }

  // Looks in the given row of each list, and takes the first match.
  Ref<Node> FindInRow(const Ref<Node>& window, Match match) {
    Ref<Node> button;
    SearchLists(window, [&](const Ref<GUIScrollSlider>& list) {
      const auto item = TurnTo(list, *row_ - 1);
      if (item) button = Find(item, match);
      return static_cast<bool>(button);
    });
    return button;
  }

  // Looks in all printed rows. A list without a match stays where it is.
  Ref<Node> FindOutOfSight(const Ref<Node>& window) {
    Ref<Node> button;
    SearchLists(window, [&](const Ref<GUIScrollSlider>& list) {
      const int count = std::min(list->GetRowCount(), RowRange().to);
      int first = 0;
      while (first + 1 < count && !list->GetItem(first)) ++first;
      for (int row = 0; row < count; ++row) {
        const auto item = list->ShowRow(row);
        if (!item || !Find(item, kText)) continue;
        button = Find(TurnTo(list, row), kText);
        return true;
      }
      if (count > 0 && !list->GetItem(first)) list->jumpToRow(first);
      return false;
    });
    return button;
  }

  std::string type_, id_;   // none for more than two words
  std::string text_;        // all of it, because it may be a text
  std::optional<int> row_;  // of a list, from 1
  int number_ = 1;          // of several that are alike
  bool areTooFew_ = false;  // there are some, but not so many
  std::string beside_;      // the names of the buttons beside the text
  bool isItsName_ = false;  // the text says just these words
};

}  // namespace

FoundButton FindMeantButton(std::span<const std::string> words) {
  // What no finger can reach comes last, only to tell what lies above it.
  Windows reached, covered;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    const bool isCovered = !covered.empty() || (!reached.empty() && reached.back()->TakesAllTouches());
    (isCovered ? covered : reached).push_back(window);
  }
  Search search(words);
  if (const auto button = search.FindIn(reached)) return {.button = button};
  std::string reason = search.Explain();
  // Who names a text in front of him doesn't mean a button behind it.
  if (!search.HasSeenText()) {
    if (const auto button = search.FindIn(covered)) return {.button = button};
    if (search.HasSeenText()) reason = search.Explain();  // what only holds the words back there is no way on
  }
  return {.isAnywhere = search.IsInvited(reached), .reason = reason};
}

std::string GetButtonWords(const Ref<Node>& button) {
  const std::string &type = button->buttonType(), &id = button->buttonID();
  std::string words = type + (id.empty() ? "" : " " + id);
  Ref<Node> place = button, row;  // the outermost, which is searched first
  for (; place->getParent(); place = place->getParent()) {
    if (GetList(place)) row = place;
  }
  if (row) {
    const auto list = GetList(place = row);
    int number = 1;
    while (number < list->GetRowCount() && list->GetItem(number - 1) != row) ++number;
    words += " @" + std::to_string(number);
  }
  const Nodes alike = FindNamed(place, type, id);
  const auto number = std::ranges::find(alike, button) - alike.begin() + 1;
  return words + (number > 1 ? " #" + std::to_string(number) : "");
}

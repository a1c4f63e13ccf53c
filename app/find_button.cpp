#include "app/find_button.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <optional>
#include <span>
#include <vector>

#include "app/command.h"
#include "app/map_picture.h"
#include "app/screen.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/host.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/text.h"

namespace {

// ---- Texts ----

bool IsAlike(unsigned char a, unsigned char b) {
  return std::tolower(a) == std::tolower(b) || (std::isspace(a) && std::isspace(b));
}

enum Match { kName, kText, kBeginning, kPicture };

// Each line is a text, and so are several: "Build" and "18". "Go" begins "Go there", but not "Gold"; nor "4" "4,000".
bool Says(const std::string& lines, const std::string& words, Match match) {
  for (std::size_t at = 0; at < lines.size(); at = std::min(lines.find('\n', at), lines.size() - 1) + 1) {
    const auto rest = std::string_view(lines).substr(at);
    if (!std::ranges::equal(rest.substr(0, words.size()), words, IsAlike)) continue;
    const std::size_t end = rest.find_first_not_of(match == kBeginning ? ".,:;!?" : ".,:;!? ", words.size());
    if (end == rest.npos || std::isspace(static_cast<unsigned char>(rest[end]))) return true;
  }
  return false;
}

// A line each. A picture in a text parts it.
std::string ReadText(const Node& node) {
  std::string text, lines;
  for (const host::TextSpan& span : host::ParseRichText(node.getString())) {
    text += span.picture.empty() ? span.text : "\n";
  }
  for (const std::string& line : split(text, "\n")) {
    const std::size_t start = line.find_first_not_of(' ');
    if (start != line.npos) lines += line.substr(start, line.find_last_not_of(' ') + 1 - start) + "\n";
  }
  return lines;
}

std::string ReadPicture(const Node& node) {
  return node.getTextureName().empty() ? "" : GetPictureName(node.getTextureName()) + "\n";
}

// ---- What belongs to a button ----

Ref<Node> FindOther(const Ref<Node>& below, const Ref<Node>& button) {
  if (!below->isVisible()) return {};
  if (below->IsButton() && below != button) return below;
  for (const auto& child : below->getChildren()) {
    if (const auto other = FindOther(child, button)) return other;
  }
  return {};
}

// All texts or pictures in a part, but for those on other buttons and in lists.
std::string ReadAll(const Ref<Node>& part, const Ref<Node>& button, std::string (*read)(const Node& node)) {
  if (!part->isVisible() || RefCast<GUIScrollSlider>(part)) return {};
  std::string lines = read(*part);
  for (const auto& child : std::vector(part->getChildren())) {
    const auto other = FindOther(child, button);
    if (!other || (other != child && GetButtonFace(other) != child)) lines += ReadAll(child, button, read);
  }
  if (const std::string meaning = lines.empty() ? GetMeaning(*part) : ""; !meaning.empty()) lines = meaning + "\n";
  return lines;
}
std::string ReadTexts(const Ref<Node>& part, const Ref<Node>& button) { return ReadAll(part, button, ReadText); }

// The text on it or, if it has none, the one beside it alone.
std::string GetText(const Ref<Node>& button) {
  Ref<Node> part = GetButtonFace(button);
  std::string lines = ReadTexts(part, button);
  if (!button->buttonLabel().empty()) lines += ReadTexts(GetButtonLabel(button), button);
  while (lines.empty()) {
    part = part->getParent();
    // Neither a whole window is beside it, nor what stands in other rows.
    if (!part || RefCast<GUIScrollSlider>(part) || !part->getParent() || RefCast<WindowBase>(part->getParent()) ||
        FindOther(part, button)) {
      break;
    }
    lines = ReadTexts(part, button);
  }
  return lines;
}

// ---- The search ----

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

struct Search {
  std::string words;
  std::optional<int> row;  // of a list, from 1
  int number = 1;          // of several that are alike
  int found = 0;           // such buttons in the present window
  bool hasText = false;    // there is such a text, on a button or not

  // "queren 1 @2 #3"
  explicit Search(std::string line) : words(std::move(line)) {
    for (std::size_t blank; (blank = words.rfind(' ')) != words.npos; words.resize(blank)) {
      const char mark = words[blank + 1];
      const auto count = mark == '@' || mark == '#' ? ReadWhole(words.substr(blank + 2)) : std::nullopt;
      if (!count || *count < 1) return;
      mark == '@' ? row = count : number = *count;
    }
  }

  Ref<Node> FindIn(std::span<const Ref<WindowBase>> windows) {
    for (const Match match : {kName, kText, kBeginning, kPicture}) {
      for (const auto& window : windows) {
        found = 0;
        if (const auto button = Find(window, match)) return button;
        if (found == 0) continue;
        const std::string count = found == 1 ? "is only one" : fmt::format("are only {}", found);
        throw Refusal("there " + count + " \"" + words + "\" in " + GetWindowTitle(window->GetWindowId()));
      }
    }
    return {};
  }

  bool IsMeant(const Ref<Node>& button, Match match) const {
    if (match == kName) return GetButtonName(*button) == words;
    if (match == kPicture) return Says(ReadAll(GetButtonFace(button), button, ReadPicture), words, kBeginning);
    return Says(GetText(button), words, match) ||
           (match == kBeginning && GetButtonName(*button).starts_with(words + " "));
  }

  Ref<Node> Find(const Ref<Node>& part, Match match, bool isInRow = false) {
    if (!part->isVisible()) return {};
    if (isInRow || !row) {
      hasText |= match == kBeginning && Says(ReadText(*part), words, match);
      if (part->IsButton() && IsMeant(part, match) && ++found == number) return part;
    }
    if (const auto list = RefCast<GUIScrollSlider>(part)) return FindInRows(list, match, isInRow);
    for (const auto& child : std::vector(part->getChildren())) {
      if (const auto button = Find(child, match, isInRow)) return button;
    }
    return {};
  }

  // In all that are printed. A list without such a button stays where it is.
  Ref<Node> FindInRows(const Ref<GUIScrollSlider>& list, Match match, bool isInRow) {
    const int count = list->GetRowCount(), only = isInRow ? 0 : row.value_or(0);
    int first = 0;
    while (first + 1 < count && !list->GetItem(first)) ++first;
    for (int i = only ? only - 1 : 0; i < (only ? only : RowRange().to); ++i) {
      const int before = found;
      const auto item = list->ShowRow(i);
      if (!item || !Find(item, match, true)) continue;
      found = before;
      return Find(TurnTo(list, i), match, true);
    }
    if (count > 0 && !list->GetItem(first)) list->jumpToRow(first);
    return {};
  }
};

// A mere tip closes at a touch beside it, and lets it go on.
bool KeepsTouches(const Ref<WindowBase>& window) {
  const int id = window->GetWindowId();
  return id == GuideDialogParam::kWindow || (id != FloatingWindowParam::kWindow && window->TakesAllTouches());
}

// For who names a building, or what stands on a map.
std::string TellWay(const std::string& name) {
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (!std::ranges::equal(DataBuilding.GetBuildingName(building.modelId.value_or(0)), name, IsAlike)) continue;
    return fmt::format("city select {}", building.id.value_or(0));
  }
  const auto map = GetSLGUnionMap();
  for (const ShownMapObject& object : map ? map->GetShownObjects() : std::vector<ShownMapObject>()) {
    if (!object.unit || !std::ranges::equal(DescribeUnit(*object.unit), name, IsAlike)) continue;
    return fmt::format("go {0},{1}, then tap {0},{1}", object.unit->point.x, object.unit->point.y);
  }
  return "show";
}

}  // namespace

Ref<Node> FindMeantButton(const std::string& words) {
  const std::string invitation = tr(kTapToGoOn);
  const auto windows = WindowManager.GetCurrentWindowManager().FromTop();
  Search search(words);
  // What a finger reaches comes first; what is covered is found only to tell what lies above it.
  for (auto first = windows.begin(); first != windows.end();) {
    const auto cover = std::find_if(first, windows.end(), KeepsTouches),
               end = cover == windows.end() ? cover : cover + 1;
    if (const auto button = search.FindIn({first, end})) return button;
    if (first == windows.begin() && PrintWindow(end[-1]).find(invitation) != std::string::npos) {
      return Search(invitation).Find(end[-1], kText);
    }
    if (search.hasText) throw Refusal("\"" + words + "\" is no button; see: show");
    first = end;
  }
  throw Refusal("no open window has a button \"" + words + "\"; see: " + TellWay(words));
}

std::string GetButtonName(const Node& button) {
  return button.buttonType() + (button.buttonID().empty() ? "" : " " + button.buttonID());
}

std::string GetButtonWords(const Ref<Node>& button) {
  std::string name = GetButtonName(*button);
  Ref<Node> window = button, row;  // that of the outermost list
  for (; window->getParent(); window = window->getParent()) {
    if (RefCast<GUIScrollSlider>(window->getParent())) row = window;
  }
  if (row) {
    const auto list = RefCast<GUIScrollSlider>(row->getParent());
    int number = 1;
    while (number < list->GetRowCount() && list->GetItem(number - 1) != row) ++number;
    name += fmt::format(" @{}", number);
  }
  for (int number = 1;; ++number) {
    const std::string words = number == 1 ? name : fmt::format("{} #{}", name, number);
    const auto found = Search(words).Find(window, kName);
    if (found == button || !found) return found ? words : name;
  }
}

// What a player does with the device's screen and keys.
#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <functional>
#include <map>

#include "app/command.h"
#include "app/map_picture.h"
#include "app/screen.h"
#include "host/host.h"
#include "host/scene.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/text.h"
#include "host/ui/widgets.h"

namespace {

template <class Widget>
Ref<Widget> FindWidget(const Ref<Node>& below, const std::function<bool(const Ref<Widget>&)>& fits) {
  if (!below->isVisible()) return {};
  if (const auto widget = RefCast<Widget>(below); widget && fits(widget)) return widget;
  for (const auto& child : std::vector(below->getChildren())) {
    if (auto found = FindWidget<Widget>(child, fits)) return found;
  }
  return {};
}

// ---- Which button a line means ----

// What a player names: a button by its type and ID, or a text.
struct Wanted {
  std::string type, id;                                      // none for more than two words
  std::string text;                                          // all of it, because it may be a text
  std::optional<int> row = {};                               // of a list, from 1
  int number = 1;                                            // of several that are alike
  enum Match { kText, kBeginning, kPicture } match = kText;  // the node that shows it

  std::string Describe() const {
    const std::string place = row ? " in row " + std::to_string(*row) : "";
    if (number == 1) return "\"" + text + "\"" + place;
    const std::string count = std::to_string(number);
    return "\"" + text + "\"" + place + ", not " + count + " of them" +
           (row ? "" : " in sight; @" + count + " means row " + count + " of a list");
  }
};

Wanted ReadWanted(const CommandLine& line) {
  Wanted wanted;
  std::vector<std::string> words{line.Word(1, "what? Give a button's name, or the text on it")};
  for (std::size_t i = 2; i < line.words.size(); ++i) {
    const std::string& word = line.words[i];
    const bool isRow = word.starts_with('@');
    if (!isRow && !word.starts_with('#')) {
      words.push_back(word);
      continue;
    }
    const auto number = ReadWhole(word.substr(1));
    if (!number || *number < 1) throw Refusal("\"" + word + "\" names no " + (isRow ? "row" : "button"));
    if (isRow) {
      wanted.row = *number;
    } else {
      wanted.number = *number;
    }
  }
  for (const std::string& word : words) wanted.text += (wanted.text.empty() ? "" : " ") + word;
  const auto type = wanted.text.substr(0, wanted.text.find(' '));
  const auto id = wanted.text.substr(std::min(type.size() + 1, wanted.text.size()));
  if (id.find(' ') == id.npos) {
    wanted.type = type;
    wanted.id = id;
  }
  return wanted;
}

bool IsButton(const Ref<Node>& node, const Wanted& wanted) {
  return !wanted.type.empty() && node->buttonType() == wanted.type &&
         host::FindButton(node, wanted.type, wanted.id) == node;
}

// The visible ones, in the order in which they are printed.
void Collect(const Ref<Node>& below, const std::function<bool(const Ref<Node>&)>& fits, std::vector<Ref<Node>>& found) {
  if (!below->isVisible()) return;
  if (fits(below)) found.push_back(below);
  for (const auto& child : std::vector(below->getChildren())) Collect(child, fits, found);
}

// Ignores case.
bool Says(const Node& node, const Wanted& wanted) {
  const bool isPicture = wanted.match == Wanted::kPicture;
  std::string text = isPicture ? GetPictureName(node.getTextureName()) : host::PlainText(node.getString());
  if (text.empty() && !isPicture) text = GetMeaning(node);
  if (wanted.match == Wanted::kBeginning) text.resize(std::min(text.size(), wanted.text.size()));
  const auto lower = [](unsigned char c) { return std::tolower(c); };
  return std::ranges::equal(text, wanted.text, {}, lower, lower);
}

std::vector<Ref<Node>> CollectButtons(const Ref<Node>& below) {
  std::vector<Ref<Node>> buttons;
  Collect(
      below, [](const Ref<Node>& node) { return node->IsButton(); }, buttons);
  return buttons;
}

// What the names of one thing's parts have in common: "4" in "button4" and "point4_0", "use" in "use_btn".
std::string GetStem(const Node& node) {
  constexpr const char* kDigits = "0123456789";
  const std::string& name = node.getName();
  const std::size_t start = name.find_first_of(kDigits);
  return start == name.npos ? name.substr(0, name.find('_'))
                            : name.substr(start, name.find_first_not_of(kDigits, start) - start);
}

// How far two names begin alike.
std::ptrdiff_t CountAlike(const std::string& a, const std::string& b) {
  return std::ranges::mismatch(a, b).in1 - a.begin();
}

// The button that a text stands on; otherwise the only button of the group that the text belongs to, or the one beside
// it with the same stem: "tag_btn2" rather than "base2" for "tag_anim2".
Ref<Node> FindButtonOf(const Ref<Node>& text) {
  Ref<Node> inner = text;
  for (Ref<Node> node = text; node && !RefCast<WindowBase>(node); inner = std::exchange(node, node->getParent())) {
    if (node->IsButton()) return node;
    const auto buttons = CollectButtons(node);
    if (buttons.empty()) continue;
    if (buttons.size() == 1 && !RefCast<WindowBase>(node->getParent())) return buttons[0];
    const std::string stem = GetStem(*inner);
    Ref<Node> nearest;
    std::ptrdiff_t most = -1;
    for (const auto& beside : std::vector(node->getChildren())) {
      const std::ptrdiff_t alike = CountAlike(beside->getName(), inner->getName());
      if (stem.empty() || GetStem(*beside) != stem || alike <= most) continue;
      if (const auto found = CollectButtons(beside); found.size() == 1) {
        nearest = found[0];
        most = alike;
      }
    }
    return nearest;
  }
  return {};
}

Ref<Node> FindWanted(const Ref<Node>& below, const Wanted& wanted) {
  std::vector<Ref<Node>> found;
  Collect(
      below, [&](const Ref<Node>& node) { return IsButton(node, wanted); }, found);
  // The first one is what a finger would hit: a layer that listens to touches covers what lies below it.
  if (!found.empty() && wanted.number == 1) return host::FindButton(below, wanted.type, wanted.id);
  if (found.empty()) {
    std::vector<Ref<Node>> texts;
    Collect(
        below, [&](const Ref<Node>& node) { return Says(*node, wanted); }, texts);
    for (const auto& text : texts) {
      const auto button = FindButtonOf(text);
      if (button && std::ranges::find(found, button) == found.end()) found.push_back(button);
    }
  }
  return std::ssize(found) < wanted.number ? Ref<Node>() : found[wanted.number - 1];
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

// Looks in the given row of each list, and takes the first match.
Ref<Node> FindInRow(const Ref<Node>& window, const Wanted& wanted) {
  Ref<Node> button;
  FindWidget<GUIScrollSlider>(window, [&](const Ref<GUIScrollSlider>& list) {
    const auto item = TurnTo(list, *wanted.row - 1);
    if (item) button = FindWanted(item, wanted);
    return static_cast<bool>(button);
  });
  return button;
}

// Looks in the printed rows that are out of sight. A list without a match stays where it is.
Ref<Node> FindOutOfSight(const Ref<Node>& window, const Wanted& wanted) {
  Ref<Node> button;
  FindWidget<GUIScrollSlider>(window, [&](const Ref<GUIScrollSlider>& list) {
    const int count = std::min(list->GetRowCount(), RowRange().to);
    int first = 0;
    while (first + 1 < count && !list->GetItem(first)) ++first;
    for (int row = 0; row < count; ++row) {
      const auto item = list->GetItem(row) ? Ref<Node>() : list->ShowRow(row);
      if (!item || !FindWanted(item, wanted)) continue;
      button = FindWanted(TurnTo(list, row), wanted);
      return true;
    }
    if (count > 0 && !list->GetItem(first)) list->jumpToRow(first);
    return false;
  });
  return button;
}

// An exact match comes before a text that only begins with the words.
Ref<Node> FindIn(const std::vector<Ref<WindowBase>>& windows, Wanted wanted) {
  for (const auto match : {Wanted::kText, Wanted::kBeginning, Wanted::kPicture}) {
    wanted.match = match;
    for (const auto& window : windows) {
      const auto button = wanted.row ? FindInRow(window, wanted) : FindWanted(window, wanted);
      if (button) return button;
    }
  }
  if (wanted.row || wanted.number > 1) return {};
  wanted.match = Wanted::kText;
  for (const auto& window : windows) {
    if (const auto button = FindOutOfSight(window, wanted)) return button;
  }
  return {};
}

std::string TouchAt(const Point& point) {
  const int id = host::TouchPoint(point);
  LetGameAnswer();
  if (id == host::kBusyOverlay) return "the busy overlay took it\n";
  return id == 0 ? "the scene took it\n" : "window " + std::to_string(id) + " took it\n";
}

// The window that says "Tap to go on" itself.
Ref<WindowBase> FindInviting(const std::vector<Ref<WindowBase>>& windows, Wanted wanted) {
  if (!wanted.text.starts_with("Tap ")) wanted.text = "tap " + wanted.text;
  for (const auto& window : windows) {
    std::vector<Ref<Node>> texts;
    Collect(
        window, [&](const Ref<Node>& node) { return Says(*node, wanted); }, texts);
    if (!texts.empty()) return window;
  }
  return {};
}

std::string Tap(const CommandLine& line) {
  if (const auto point = FindOnMap(line.rest)) return TouchAt(*point);
  const Wanted wanted = ReadWanted(line);
  // What no finger can reach comes last, only to tell what lies above it.
  std::vector<Ref<WindowBase>> reached, covered;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    const bool isCovered = !covered.empty() || (!reached.empty() && reached.back()->TakesAllTouches());
    (isCovered ? covered : reached).push_back(window);
  }
  Ref<Node> button = FindIn(reached, wanted);
  if (!button) button = FindIn(covered, wanted);
  if (const auto inviting = button ? Ref<WindowBase>() : FindInviting(reached, wanted)) {
    constexpr double kReading = 3;  // seconds: until then the window may still be sliding in
    host::Run(kReading);
    button = host::FindButton(inviting, "guanbi", "");
    if (!button) return TouchAt({1, 1});  // beside whatever it shows
  }
  if (!button) {
    throw Refusal((wanted.row ? "no list has a button " : "no open window has a button ") + wanted.Describe());
  }
  if (const std::string problem = host::Tap(button); !problem.empty()) throw Refusal(problem);
  LetGameAnswer();
  return {};
}

std::string Touch(const CommandLine& line) {
  return TouchAt({line.Number(1, "where? Give X and Y"), line.Number(2, "where? Give X and Y")});
}

Point GetMiddle() { return {host::screen.size.width / 2, host::screen.size.height / 2}; }

Ref<SceneGame> GetGame() {
  const auto scene = SceneManager.GetCurScene();
  if (!scene) throw Refusal("there is no scene yet");
  return scene->GetGame();
}

std::string PrintCamera(const SceneGame& game) {
  const Point centre = game.GetCameraCentre();
  return fmt::format("the camera looks at {:.0f}, {:.0f}, zoom {:.2f}\n", centre.x, centre.y, game.GetCameraScale());
}

std::string Drag(const CommandLine& line) {
  const double x = line.Number(1, "how far? Give X and Y"), y = line.Number(2, "how far? Give X and Y");
  const auto game = GetGame();
  const Point middle = GetMiddle(), before = game->GetCameraCentre();
  if (std::abs(x) > middle.x || std::abs(y) > middle.y) {
    throw Refusal(fmt::format("the finger would leave the screen: drag {:.0f} and {:.0f} at most", middle.x, middle.y));
  }
  host::Drag(middle, {middle.x + x, middle.y + y});
  host::Settle();
  return game->GetCameraCentre() == before ? "the scene doesn't move\n" : PrintCamera(*game);
}

std::string Zoom(const CommandLine& line) {
  const double scale = line.Number(1, "how near? Give a scale, such as 0.5");
  const auto game = GetGame();
  if (!host::ZoomBy(scale / game->GetCameraScale(), GetMiddle())) throw Refusal("the scene can't be zoomed now");
  host::Settle();
  return PrintCamera(*game);
}

Ref<EditBox> FindEditBox() {
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (const auto box = FindWidget<EditBox>(window, [](const auto&) { return true; })) return box;
  }
  return {};
}

std::string Type(const CommandLine& line) {
  const auto box = FindEditBox();
  if (!box) throw Refusal("there is no edit box");
  box->Type(line.rest);
  LetGameAnswer();
  return {};
}

std::string Back(const CommandLine&) {
  if (!WindowManager.GetCurrentWindowManager().PressBack()) {
    throw Refusal("no window takes the back key; \"home\" closes them all");
  }
  LetGameAnswer();
  return {};
}

// ---- Whatever a player may do ----

void ListTaps(const Ref<Node>& below, const std::string& row, std::map<std::string, int>& taps) {
  if (!below->isVisible()) return;
  if (below->IsButton() && below->isEnabled()) {
    const std::string id = below->buttonID().empty() ? "" : " " + below->buttonID();
    ++taps["tap " + below->buttonType() + id + row];
  }
  const auto list = RefCast<GUIScrollSlider>(below);
  for (int i = 0; list && i < list->GetRowCount(); ++i) {
    if (const auto item = list->GetItem(i)) ListTaps(item, " @" + std::to_string(i + 1), taps);
  }
  if (list) return;
  for (const auto& child : below->getChildren()) ListTaps(child, row, taps);
}

std::string TapAnything(Dice& dice) {
  std::map<std::string, int> taps;  // and how many buttons are alike
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    std::map<std::string, int> here;
    ListTaps(window, "", here);
    taps.merge(here);
    // What lies on top is nearer.
    if (!taps.empty() && dice.OneIn(2)) break;
  }
  // Every window can be closed: if he did that every time, he would see little else.
  if (taps.size() > 1 && !dice.OneIn(4)) taps.erase("tap guanbi");
  if (taps.empty()) return "";
  const auto& [line, count] = *std::next(taps.begin(), dice.Roll(static_cast<int>(taps.size())));
  const int number = 1 + dice.Roll(count);
  return line + (number > 1 ? " #" + std::to_string(number) : "");
}

std::string TypeAnything(Dice& dice) {
  if (!FindEditBox()) return "";
  constexpr const char* kTexts[] = {
      "",         "Anna",
      "0",        "7",
      "-1",       "99999999999999999999",
      "1.5",      "{C=#fe00fe}red{N}{T=",
      "%s%d%n",   "a,b|c;d",
      "\"'\\",    "\xc3\xa4\xe4\xb8\xad\xf0\x9f\x98\x80",
      "\xff\xc3", "a text that is longer than most boxes take, much longer, and longer still"};
  return std::string("type ") + dice.Pick(kTexts);
}

std::string TouchAnything(Dice& dice) {
  const Size& size = host::screen.size;
  return "touch " + std::to_string(dice.Roll(static_cast<int>(size.width))) + " " +
         std::to_string(dice.Roll(static_cast<int>(size.height)));
}

std::string DragAnywhere(Dice& dice) {
  if (!SceneManager.GetCurScene()) return "";
  return "drag " + std::to_string(dice.Roll(600) - 300) + " " + std::to_string(dice.Roll(300) - 150);
}

std::string ZoomAnyhow(Dice& dice) {
  return SceneManager.GetCurScene() ? "zoom 0." + std::to_string(dice.Roll(9)) : "";
}

const RegisterCommand kTap({
    .usage = "tap BUTTON [ID] [@ROW] [#N]",
    .purpose =
        "tap a button by its name or the text on it or beside it; in a row of a list when given, and the Nth of\n"
        "several that are alike; on a shared map also a tile, such as 47,52, or \"march 7\"",
    .run = Tap,
    .any = TapAnything,
    .often = 30,
});
const RegisterCommand kTouch({
    .usage = "touch X Y",
    .purpose = "touch the screen at a point",
    .run = Touch,
    .any = TouchAnything,
    .often = 4,
    .isTool = true,
});
const RegisterCommand kDrag({
    .usage = "drag X Y",
    .purpose = "drag the finger that far from the middle of the screen",
    .run = Drag,
    .any = DragAnywhere,
    .often = 2,
    .isTool = true,
});
const RegisterCommand kZoom({
    .usage = "zoom SCALE",
    .purpose = "zoom the scene in or out; 1 is its normal size",
    .run = Zoom,
    .any = ZoomAnyhow,
    .isTool = true,
});
const RegisterCommand kType({
    .usage = "type TEXT",
    .purpose = "type into the uppermost edit box",
    .run = Type,
    .any = TypeAnything,
    .often = 8,
});
const RegisterCommand kBack({
    .usage = "back",
    .purpose = "press the device's back key",
    .run = Back,
    .any = [](Dice&) { return "back"; },
    .often = 4,
});

}  // namespace

// What a player does with the device's screen and keys.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <string_view>
#include <vector>

#include "app/command.h"
#include "app/find_button.h"
#include "app/map_picture.h"
#include "app/screen.h"
#include "host/host.h"
#include "host/scene.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/widgets.h"

namespace {

// Shared by Touch and Tap. The ID comes from the touch itself, but the report is made after
// LetGameAnswer. Two values don't stand for windows: kBusyOverlay is the busy overlay and 0 is the
// scene.
std::string TouchAt(const Point& point) {
  const int id = host::TouchPoint(point);
  LetGameAnswer();
  if (id == host::kBusyOverlay) return "the busy overlay took it\n";
  return id == 0 ? "the scene took it\n" : "window " + std::to_string(id) + " took it\n";
}

// The window that keeps a finger from the button; empty when none does.
Ref<WindowBase> FindCover(const Ref<Node>& button) {
  // Goes from the uppermost window downwards and stops at the button's own, as nothing below that
  // can cover it. A window above that lets touches through doesn't count.
  const auto window = host::WindowOf(button);
  for (const auto& above : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (above == window) break;
    if (above->TakesAllTouches()) return above;
  }
  return {};
}

std::string Tap(const CommandLine& line) {
  // The words are tried as a place on the map first, so a place wins over a button of the same
  // name.
  if (const auto point = FindOnMap(line.Phrase())) return TouchAt(*point);
  line.Word(1, "what? Give a button's name, or the text on it");
  const auto button = FindMeantButton(line.Phrase());
  if (!button) {
    constexpr double kReading = 3;  // seconds: until then the window may still be sliding in
    host::Run(kReading);
    return TouchAt({1, 1});  // beside whatever it shows
  }
  // An empty text means that the tap went through; anything else is the reason why it didn't, and
  // goes into the refusal.
  if (const std::string problem = host::Tap(button); !problem.empty()) {
    // A pop-up has closed at this tap beside it, and some windows are left only by their own buttons.
    const auto cover = FindCover(button);
    // The hint to go back is added only when the covering window takes that key, since it would be
    // no help otherwise.
    throw Refusal(problem + (cover && cover->IsAcceptBackKey() ? "; see: back" : ""));
  }
  LetGameAnswer();
  return {};
}

// Braces evaluate from left to right, so a missing X is asked for before a missing Y.
std::string Touch(const CommandLine& line) {
  return TouchAt({line.Number(1, "where? Give X and Y"), line.Number(2, "where? Give X and Y")});
}

// A box is given by a corner and its size: one at 100, 40 that is 60 wide and 20 high has its
// middle at 130, 50.
Point GetMiddle(const Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }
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

// Only for drags: finds a button and makes sure that no window above it would take the finger. Tap
// looks for a cover only after host::Tap has reported a problem.
Ref<Node> FindInReach(const std::string& words) {
  const auto button = FindMeantButton(words);
  if (!button) throw Refusal("from which button to which one?");
  if (const auto above = FindCover(button)) throw Refusal(GetWindowTitle(above->GetWindowId()) + " lies above that");
  return button;
}

// What follows the finger, such as a hero's picture, is dropped on the second button.
std::string DragTo(const std::string& from, const std::string& to) {
  // Both buttons are found before the finger goes down, so a refusal here never leaves it on the
  // screen. The target is looked for first, so its problem is the one reported when both have one.
  const Ref<Node> target = FindInReach(to), button = FindInReach(from);
  // Only the dragged button has to be enabled; a target that is switched off is accepted.
  if (!button->isEnabled()) throw Refusal("that button is switched off");
  host::TouchDown(GetMiddle(button->GetWorldBoundingBox()), button);
  host::TouchMove(GetMiddle(target->GetWorldBoundingBox()));
  host::TouchUp();
  LetGameAnswer();
  return {};
}

std::string Drag(const CommandLine& line) {
  constexpr std::string_view kTo = " to ";
  const std::string words = line.Phrase();
  // The first " to " splits the phrase: "hero 1 to place 2" gives "hero 1" and "place 2". Without
  // one, the words have to be two distances.
  if (const std::size_t to = words.find(kTo); to != words.npos) {
    return DragTo(words.substr(0, to), words.substr(to + kTo.size()));
  }
  const double x = line.Number(1, "how far? Give X and Y"), y = line.Number(2, "how far? Give X and Y");
  const auto game = GetGame();
  const Point middle = GetMiddle(), before = game->GetCameraCentre();
  // The finger starts in the middle, so half the screen is all it has: on one 1000 wide, 500 is
  // still allowed and 501 is refused, to either side.
  if (std::abs(x) > middle.x || std::abs(y) > middle.y) {
    throw Refusal(fmt::format("the finger would leave the screen: drag {:.0f} and {:.0f} at most", middle.x, middle.y));
  }
  host::Drag(middle, {middle.x + x, middle.y + y});
  host::Settle();
  // The camera is read after host::Settle, so the comparison sees where the scene ended up.
  return game->GetCameraCentre() == before ? "the scene doesn't move\n" : PrintCamera(*game);
}

std::string Zoom(const CommandLine& line) {
  const double scale = line.Number(1, "how near? Give a scale, such as 0.5");
  if (scale <= 0) throw Refusal("give a scale above 0");
  const auto game = GetGame();
  // ZoomBy takes a factor, not a scale: to get from 0.5 to 1 it is 2.
  if (!host::ZoomBy(scale / game->GetCameraScale(), GetMiddle())) throw Refusal("the scene can't be zoomed now");
  host::Settle();
  return PrintCamera(*game);
}

// Searches depth first, a node before its children. An invisible node ends the search in its
// branch, so a box in a hidden part is never found.
Ref<EditBox> FindEditBox(const Ref<Node>& below) {
  if (!below->isVisible()) return {};
  if (const auto box = RefCast<EditBox>(below)) return box;
  for (const auto& child : std::vector(below->getChildren())) {
    if (const auto box = FindEditBox(child)) return box;
  }
  return {};
}

Ref<EditBox> FindEditBox() {
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (const auto box = FindEditBox(window)) return box;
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
    throw Refusal("no window takes the back key; some have a button of their own, such as [back]; \"home\" closes all");
  }
  LetGameAnswer();
  return {};
}

// ---- Whatever a player may do ----

void ListButtons(const Ref<Node>& below, const std::string& row, std::map<std::string, int>& buttons) {
  if (!below->isVisible()) return;
  if (below->IsButton() && below->isEnabled()) {
    ++buttons[GetButtonName(*below) + row];
  }
  const auto list = RefCast<GUIScrollSlider>(below);
  for (int i = 0; list && i < list->GetRowCount(); ++i) {
    const auto item = list->GetItem(i);
    // A row inside another keeps the outer mark: a button in the third row of the outermost list
    // gets " @3", even if it sits in a list of its own.
    if (item) ListButtons(item, row.empty() ? " @" + std::to_string(i + 1) : row, buttons);
  }
  // The rows have been walked already; going on to the children could count their buttons twice.
  if (list) return;
  for (const auto& child : below->getChildren()) ListButtons(child, row, buttons);
}

std::string PickButton(Dice& dice) {
  std::map<std::string, int> buttons;  // and how many are alike
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    std::map<std::string, int> here;
    ListButtons(window, "", here);
    // merge leaves a name that is already there alone, so its count remains that of the window
    // nearer the top.
    buttons.merge(here);
    // What lies on top is nearer.
    if (!buttons.empty() && dice.OneIn(2)) break;
  }
  // Every window can be closed: if he did that every time, he would see little else.
  if (buttons.size() > 1 && !dice.OneIn(4)) buttons.erase("guanbi");
  if (buttons.empty()) return "";
  const auto& [name, count] = *std::next(buttons.begin(), dice.Roll(static_cast<int>(buttons.size())));
  // Of three alike, a roll of 0 gives the bare name and a roll of 2 adds " #3".
  const int number = 1 + dice.Roll(count);
  return name + (number > 1 ? " #" + std::to_string(number) : "");
}

std::string TapAnything(Dice& dice) {
  const std::string button = PickButton(dice);
  return button.empty() ? "" : "tap " + button;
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

std::string DragAnything(Dice& dice) {
  // A drag by distance needs a scene, so without one no drag is made up, not even one between
  // buttons.
  if (!SceneManager.GetCurScene()) return "";
  const std::string from = PickButton(dice), to = PickButton(dice);
  if (!from.empty() && !to.empty() && dice.OneIn(2)) return "drag " + from + " to " + to;
  // Gives -300 to 299 across and -150 to 149 down. Drag refuses what goes beyond half the screen.
  return "drag " + std::to_string(dice.Roll(600) - 300) + " " + std::to_string(dice.Roll(300) - 150);
}

std::string ZoomAnyhow(Dice& dice) {
  // Gives 0.0 to 0.8; Zoom refuses the 0.0.
  return SceneManager.GetCurScene() ? "zoom 0." + std::to_string(dice.Roll(9)) : "";
}

const RegisterCommand kTap({
    .usage = "tap BUTTON [@ROW] [#N]",
    .purpose = "tap a button\n" + std::string(kTapRule) +
               "On a shared map you may also tap a tile, such as 47,52, or \"march 7\"",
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
    .usage = "drag BUTTON to BUTTON",
    .purpose =
        "drag from one button to another, such as a hero to a place; each is named as for \"tap\". \"drag X Y\" moves\n"
        "the scene: the finger goes that far from the middle of the screen",
    .run = Drag,
    .any = DragAnything,
    .often = 2,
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

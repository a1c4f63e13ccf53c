// What a player does with the screen and the keys of the device.
#include <fmt/format.h>

#include <algorithm>
#include <functional>

#include "app/command.h"
#include "app/map_picture.h"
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

// Taps a button in a row of the first list from the top that has it there.
std::string TapInRow(const std::string& type, const std::string& id, int row) {
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    Ref<Node> button;
    FindWidget<GUIScrollSlider>(window, [&](const Ref<GUIScrollSlider>& list) {
      const auto item = list->ShowRow(row - 1);
      if (item) button = host::FindButton(item, type, id);
      return static_cast<bool>(button);
    });
    if (button) return host::Tap(button);
  }
  return "no list has a button \"" + type + "\" in row " + std::to_string(row);
}

// A button by the text that stands on it.
Ref<Node> FindByText(const Ref<Node>& below, const std::string& text) {
  if (!below->isVisible()) return {};
  const std::function<bool(const Node&)> shows = [&](const Node& node) {
    return node.isVisible() &&
           (host::PlainText(node.getString()) == text ||
            std::ranges::any_of(node.getChildren(), [&](const auto& child) { return shows(*child); }));
  };
  if (below->IsButton() && shows(*below)) return below;
  for (const auto& child : below->getChildren()) {
    if (auto found = FindByText(child, text)) return found;
  }
  return {};
}

Ref<Node> FindByText(const std::string& text) {
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (auto found = FindByText(window, text)) return found;
  }
  return {};
}

std::string TouchAt(const Point& point) {
  const int id = host::TouchPoint(point);
  LetGameAnswer();
  if (id == host::kBusyOverlay) return "the busy overlay took it\n";
  return id == 0 ? "the scene took it\n" : "window " + std::to_string(id) + " took it\n";
}

std::string Tap(const CommandLine& line) {
  if (const auto point = FindOnMap(line.rest)) return TouchAt(*point);
  const std::string& type = line.Word(1, "what? Give a button's name");
  std::string id;
  std::optional<int> row;
  for (std::size_t i = 2; i < line.words.size(); ++i) {
    if (line.words[i].starts_with('@')) {
      row = ReadWhole(line.words[i].substr(1));
      if (!row) throw Refusal("\"" + line.words[i] + "\" names no row");
    } else {
      id = line.words[i];
    }
  }
  std::string problem = row ? TapInRow(type, id, *row) : host::TapButton(type, id);
  if (problem.starts_with("no open window has")) {
    if (const auto button = FindByText(line.rest)) problem = host::Tap(button);
  }
  if (!problem.empty()) throw Refusal(problem);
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
  if (!WindowManager.GetCurrentWindowManager().PressBack()) throw Refusal("no window takes the back key");
  LetGameAnswer();
  return {};
}

// ---- Whatever a player may do ----

void CollectButtons(const Ref<Node>& below, const std::string& row, std::vector<std::string>& lines) {
  if (!below->isVisible()) return;
  if (below->IsButton() && below->isEnabled()) {
    const std::string id = below->buttonID().empty() ? "" : " " + below->buttonID();
    lines.push_back("tap " + below->buttonType() + id + row);
  }
  const auto list = RefCast<GUIScrollSlider>(below);
  for (int i = 0; list && i < list->GetRowCount(); ++i) {
    if (const auto item = list->GetItem(i)) CollectButtons(item, " @" + std::to_string(i + 1), lines);
  }
  if (list) return;
  for (const auto& child : below->getChildren()) CollectButtons(child, row, lines);
}

std::string TapAnything(Dice& dice) {
  std::vector<std::string> lines;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    CollectButtons(window, "", lines);
    // What lies on top is nearer.
    if (!lines.empty() && dice.OneIn(2)) break;
  }
  std::ranges::sort(lines);
  lines.erase(std::unique(lines.begin(), lines.end()), lines.end());
  // Every window has a way to close it: taken each time, he would see little else.
  if (lines.size() > 1 && !dice.OneIn(4)) std::erase(lines, "tap guanbi");
  return lines.empty() ? "" : dice.Pick(lines);
}

std::string TypeAnything(Dice& dice) {
  if (!FindEditBox()) return "";
  constexpr const char* kTexts[] = {
      "",         "Anna",
      "0",        "7",
      "-1",       "99999999999999999999",
      "1.5",      "{C=#ff0000}red{N}{T=",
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
    .usage = "tap BUTTON [ID] [@ROW]",
    .purpose = "tap a button by its name or the text on it, in a row of a list when given; on a shared map also a "
               "tile, such as "
               "47,52, or \"march 7\"",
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
});
const RegisterCommand kDrag({
    .usage = "drag X Y",
    .purpose = "drag the finger that far from the middle of the screen",
    .run = Drag,
    .any = DragAnywhere,
    .often = 2,
});
const RegisterCommand kZoom({
    .usage = "zoom SCALE",
    .purpose = "look at the scene from nearer or farther; 1 is its own size",
    .run = Zoom,
    .any = ZoomAnyhow,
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

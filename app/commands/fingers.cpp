// What a player does with the screen and the keys of the device.
#include <functional>

#include "app/command.h"
#include "host/host.h"
#include "host/ui/scroll_slider.h"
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

std::string Tap(const CommandLine& line) {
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
  const std::string problem = row ? TapInRow(type, id, *row) : host::TapButton(type, id);
  if (!problem.empty()) throw Refusal(problem);
  host::Settle();
  return {};
}

std::string Touch(const CommandLine& line) {
  const Point point{line.Number(1, "where? Give X and Y"), line.Number(2, "where? Give X and Y")};
  const int id = host::TouchPoint(point);
  host::Settle();
  if (id == host::kBusyOverlay) return "the busy overlay took it\n";
  return id == 0 ? "the scene took it\n" : "window " + std::to_string(id) + " took it\n";
}

std::string Type(const CommandLine& line) {
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    const auto box = FindWidget<EditBox>(window, [](const auto&) { return true; });
    if (!box) continue;
    box->Type(line.rest);
    host::Run(0.2);  // until the keyboard has gone
    host::Settle();
    return {};
  }
  throw Refusal("there is no edit box");
}

std::string Back(const CommandLine&) {
  if (!WindowManager.GetCurrentWindowManager().PressBack()) throw Refusal("no window takes the back key");
  host::Settle();
  return {};
}

const RegisterCommand kTap({
    .usage = "tap BUTTON [ID] [@ROW]",
    .purpose = "tap a button by its name, in a row of a list when given",
    .run = Tap,
});
const RegisterCommand kTouch({.usage = "touch X Y", .purpose = "touch the screen at a point", .run = Touch});
const RegisterCommand kType({.usage = "type TEXT", .purpose = "type into the uppermost edit box", .run = Type});
const RegisterCommand kBack({.usage = "back", .purpose = "press the device's back key", .run = Back});

}  // namespace

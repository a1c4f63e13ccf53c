#include "app/client.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <functional>
#include <map>
#include <optional>
#include <utility>

#include "app/screen.h"
#include "app/world.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/startup/bootstrap.h"
#include "host/battle.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/host.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/widgets.h"

namespace {

constexpr char kHelp[] =
    "open ID [field=value ...]   open a window, with a parameter; field=\"some text\" holds blanks\n"
    "reward ID,COUNT ...         show the reward pop-up; \"hero MODEL,STAR\" shows a hero\n"
    "player                      what the player is and has\n"
    "close ID                    close a window\n"
    "show                        print the open windows\n"
    "tap BUTTON [ID] [@ROW]      tap a button by its name, in a row of a list when given\n"
    "touch X Y                   touch the screen at a point\n"
    "type TEXT                   type into the uppermost edit box\n"
    "wait SECONDS                let time pass\n"
    "back                        press the device's back key\n"
    "scene TYPE                  change the scene\n"
    "battle                      how the battle stands\n"
    "battle win|lose             end it\n"
    "battle EVENT [ENTITY] [name=value ...]   send an event of the battle, or of one who fights in it\n"
    "log [N]                     the latest lines of the game's console\n"
    "login                       log in again\n"
    "help, quit\n";

std::optional<double> ReadNumber(const std::string& text) {
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

std::optional<int> ReadId(const std::string& text) {
  int id = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
  return id;
}

bool IsScene(int type) {
  using namespace SCENE_TYPE;
  constexpr int kScenes[] = {SCENE_MAIN_CITY,    SCENE_BATTLE,      SCENE_WORLD_MAP,    SCENE_REPLAY,
                             SCENE_VISIT_CITY,   SCENE_CITY_LAYOUT, SCENE_CORPS_BATTLE, SCENE_SELECT_NATION,
                             SCENE_CORPS_CARD,   SCENE_SLG_UNION,   SCENE_SLG_KVK,      SCENE_SLG_CAPITAL,
                             SCENE_CORPS_BATTLE4};
  return std::ranges::find(kScenes, type) != std::end(kScenes);
}

// Words are parted by blanks; double quotes hold them together.
std::vector<std::string> SplitWords(const std::string& line) {
  std::vector<std::string> words;
  bool inWord = false, quoted = false;
  for (const char c : line) {
    if (!quoted && std::isspace(static_cast<unsigned char>(c))) {
      inWord = false;
      continue;
    }
    if (!inWord) words.emplace_back();
    inWord = true;
    if (c == '"') {
      quoted = !quoted;
    } else {
      words.back() += c;
    }
  }
  return words;
}

// The server's kind of a resource code.
int GetServerKind(int code) {
  int kind = 0;
  while (kind < TRBResourceType::TOKEN && ChangeServerResEnumToPropId(kind) != code) ++kind;
  return kind;
}

// A reward in the form "ID,COUNT" or "hero MODEL,STAR". False when it is neither.
bool AddReward(const std::string& text, Award& award) {
  const bool isHero = text.starts_with("hero ");
  const ItemCount reward = SplitItemRewards(isHero ? text.substr(5) : text).front();
  if (!reward.id || *reward.id < 0) return false;
  if (isHero) {
    const int star = static_cast<int>(reward.count.value_or(0));
    award.heroes.push_back(MakeRef<HeroRecord>(HeroRecord{.modelId = *reward.id, .star = star}));
  } else if (*reward.id < 100) {
    const int kind = GetServerKind(static_cast<int>(*reward.id));
    if (ChangeServerResEnumToPropId(kind) != *reward.id) return false;
    award.resources.push_back({kind, reward.count.value_or(1)});
  } else {
    if (!TD.getTable("ct_item").row(*reward.id)) return false;
    award.items.push_back({*reward.id, reward.count.value_or(1)});
  }
  return true;
}

template <class Widget>
Ref<Widget> FindWidget(const Ref<Node>& below, const std::function<bool(const Ref<Widget>&)>& fits) {
  if (!below->isVisible()) return {};
  if (const auto widget = RefCast<Widget>(below); widget && fits(widget)) return widget;
  for (const auto& child : below->getChildren()) {
    if (auto found = FindWidget<Widget>(child, fits)) return found;
  }
  return {};
}

// Words of the form name=value.
std::vector<NamedValue> ReadValues(const std::vector<std::string>& words, std::size_t first, std::string& problem) {
  std::vector<NamedValue> values;
  for (std::size_t i = first; i < words.size(); ++i) {
    const std::size_t equals = words[i].find('=');
    if (equals == 0 || equals == std::string::npos) {
      problem = "\"" + words[i] + "\" isn't of the form name=value";
      return {};
    }
    const std::string text = words[i].substr(equals + 1);
    if (const auto number = ReadNumber(text)) {
      values.push_back({words[i].substr(0, equals), *number});
    } else {
      values.push_back({words[i].substr(0, equals), text});
    }
  }
  return values;
}

std::string PrintBattle(const BattleWorld& world) {
  std::string text = fmt::format("tick {}, {} left{}\n", world.elapsed(), world.elapsed_battle_phase(),
                                 world.IsOver()     ? ", over"
                                 : world.IsPaused() ? ", paused"
                                                    : "");
  for (BattleEntity entity = 1; entity <= world.CountEntities(); ++entity) text += world.DescribeEntity(entity) + "\n";
  return text;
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

}  // namespace

Client::Result Client::Execute(const std::string& line) {
  const std::vector<std::string> words = SplitWords(line);
  if (words.empty() || words[0].starts_with('#')) return {};
  const std::size_t start = line.find(words[0]) + words[0].size();
  const std::size_t rest = line.find_first_not_of(" \t", start);
  host::failures.clear();
  Result result = Run(words, rest == line.npos ? "" : line.substr(rest));
  result.text = News() + result.text;
  if (DataLibrary.exited && !over_) {
    over_ = true;
    result.text += "the game has closed\n";
  }
  if (!host::failures.empty()) {
    result.ok = false;
    for (const auto& failure : host::failures) result.text += "error in " + failure.where + ": " + failure.what + "\n";
  }
  return result;
}

std::string Client::News() {
  std::string text;
  for (const ShownMessage& message : std::exchange(GlobleFunc.messages, {})) {
    text += (message.warning ? "! " : "> ") + message.text + "\n";
  }
  for (const std::string& page : std::exchange(PlatformHelper.openedUrls, {})) {
    text += "the browser shows " + page + "\n";
  }
  return text;
}

Client::Result Client::Run(const std::vector<std::string>& words, const std::string& rest) {
  const auto fail = [](const std::string& why) { return Result{false, why + "\n"}; };
  const auto number = [&](std::size_t index) {
    return index < words.size() ? ReadNumber(words[index]) : std::optional<double>();
  };
  const auto given = words.size() > 1 ? ReadId(words[1]) : std::optional<int>();
  const std::string& command = words[0];
  auto& windows = WindowManager.GetCurrentWindowManager();

  if (command == "help") return {true, kHelp};
  if (command == "quit") {
    over_ = true;
    return {};
  }
  if (command == "show") return {true, PrintScreen()};
  if (command == "player") return {true, PrintPlayer()};
  if (command == "reward") {
    const auto award = MakeRef<Award>();
    for (std::size_t i = 1; i < words.size(); ++i) {
      if (!AddReward(words[i], *award)) return fail("\"" + words[i] + "\" is no reward");
    }
    const auto window = windows.OpenWindow(203, RewardPopupParam{.rewardData = award});
    host::Run(2);  // until it is revealed
    return {true, PrintWindow(window)};
  }
  if (command == "open") {
    if (!given) return fail("open what? Give a window's ID");
    const int id = *given;
    std::string problem;
    const std::vector<NamedValue> values = ReadValues(words, 2, problem);
    if (!problem.empty()) return fail(problem);
    std::string remarks;  // such as a value that the window doesn't take
    host::onConsole = [&](const std::string& text) { remarks += "(" + text + ")\n"; };
    const auto window = values.empty() ? windows.OpenWindow(id) : windows.OpenWindow(id, WindowParam(values));
    host::onConsole = nullptr;
    if (!window) return fail("there is no window " + words[1]);
    host::Settle();
    return windows.IsWindowShow(id) ? Result{true, remarks + PrintWindow(windows.GetWindowByID(id))}
                                    : Result{true, remarks + "window " + words[1] + " has closed again\n"};
  }
  if (command == "close") {
    if (!given || !windows.IsWindowShow(*given)) return fail("no such window is open");
    windows.CloseWindow(*given);
    return {};
  }
  if (command == "tap") {
    if (words.size() < 2) return fail("tap what? Give a button's name");
    std::string id, problem;
    std::optional<int> row;
    for (std::size_t i = 2; i < words.size(); ++i) {
      if (words[i].starts_with('@')) {
        row = ReadId(words[i].substr(1));
        if (!row) return fail("\"" + words[i] + "\" names no row");
      } else {
        id = words[i];
      }
    }
    problem = row ? TapInRow(words[1], id, *row) : host::TapButton(words[1], id);
    if (!problem.empty()) return fail(problem);
    host::Settle();
    return {};
  }
  if (command == "touch") {
    if (!number(1) || !number(2)) return fail("touch where? Give X and Y");
    const int id = host::TouchPoint({*number(1), *number(2)});
    host::Settle();
    return {true, id == 0 ? "the scene took it\n" : "window " + std::to_string(id) + " took it\n"};
  }
  if (command == "type") {
    for (const auto& window : windows.FromTop()) {
      if (const auto box = FindWidget<EditBox>(window, [](const auto&) { return true; })) {
        box->Type(rest);
        host::Run(0.2);  // until the keyboard has gone
        host::Settle();
        return {};
      }
    }
    return fail("there is no edit box");
  }
  if (command == "wait") {
    if (!number(1) || *number(1) < 0 || *number(1) > 1e6) return fail("wait how long? Give seconds");
    host::Run(*number(1));
    return {};
  }
  if (command == "back") {
    if (!windows.PressBack()) return fail("no window takes the back key");
    host::Settle();
    return {};
  }
  if (command == "scene") {
    if (!given) return fail("which scene? Give its type");
    if (!IsScene(*given)) return fail("there is no scene " + words[1]);
    SceneManager.ReplaceScene(*given);
    return host::Settle() ? Result() : fail("the scene doesn't come");
  }
  if (command == "battle") {
    const auto battle = host::GetBattle();
    if (!battle) return fail("there is no battle");
    const auto world = battle->GetWorld();
    if (words.size() > 1) {
      const auto entity = words.size() > 2 ? ReadId(words[2]) : std::optional<int>();
      if (entity && (*entity < 1 || *entity > world->CountEntities())) return fail("nobody has the number " + words[2]);
      std::string problem;
      BattleContext::Vars vars;
      for (const NamedValue& named : ReadValues(words, entity ? 3 : 2, problem)) {
        std::visit([&](const auto& value) { vars[named.name] = value; }, named.value);
      }
      if (!problem.empty()) return fail(problem);
      if (words[1] == "win" || words[1] == "lose") {
        world->End(words[1] == "win", vars);
      } else {
        world->Send(entity.value_or(0), words[1], vars);
      }
      host::Settle();
    }
    return {true, PrintBattle(*world)};
  }
  if (command == "login") {
    host::Relogin();
    return host::Settle() ? Result() : fail("the login doesn't end");
  }
  if (command == "log") {
    const std::size_t wanted = static_cast<std::size_t>(std::clamp(number(1).value_or(20), 0.0, 5000.0));
    const auto& lines = host::consoleLines;
    std::string text;
    for (std::size_t i = lines.size() - std::min(wanted, lines.size()); i < lines.size(); ++i) text += lines[i] + "\n";
    return {true, text};
  }
  return fail("\"" + command + "\" is no command; try help");
}

std::string StartSampleGame(bool newRole) {
  host::Reset();
  TD.Reset(true);
  SetUpSampleWorld(server);
  host::Boot(kGameLayer);
  host::StartGame();
  host::Login(newRole);
  const bool ended = host::Settle(120);
  for (const auto& failure : host::failures) return "error in " + failure.where + ": " + failure.what;
  return ended ? "" : "the login doesn't end";
}

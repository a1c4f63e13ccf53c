// Time, scenes, logins, and what the game's console says.
#include <algorithm>
#include <utility>

#include "app/command.h"
#include "app/commands/war_pages.h"
#include "app/number_ends.h"
#include "app/screen.h"
#include "app/world/maps.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "host/console.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/local_server.h"
#include "host/net/messages.h"
#include "host/net/network.h"
#include "host/scene.h"

namespace {

constexpr struct {
  const char* name;
  LocalServer::Trouble::Kind kind;
  double number;  // unless the line gives one
} kTroubles[] = {{"refuse", LocalServer::Trouble::kRefuse, 1}, {"lose", LocalServer::Trouble::kLose, 0},
                 {"garble", LocalServer::Trouble::kGarble, 0}, {"alter", LocalServer::Trouble::kAlter, 1},
                 {"empty", LocalServer::Trouble::kEmpty, 0},   {"delay", LocalServer::Trouble::kDelay, 3}};

// In the city only the last minute is played frame by frame. On a map all of it is: maps measure their frame rate, and
// would ask the player whether his device is too slow for them.
void LetTimePass(double seconds) {
  constexpr double kLongFrame = 0.5, kLastMinute = 60;
  for (; seconds > kLastMinute && GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY; seconds -= kLongFrame) {
    host::Step(kLongFrame);
  }
  host::Run(seconds);
}

std::string Wait(const CommandLine& line) {
  const double seconds = line.Number(1, "how long? Give seconds");
  if (line.words.size() > 2) throw Refusal("wait how long? Give only seconds");
  if (seconds < 0 || seconds > 1e6) throw Refusal("wait from 0 to 1000000 seconds");
  LetTimePass(seconds);
  host::Settle();
  return {};
}

std::string GoHome(const CommandLine&) {
  RequireNation();
  // A player who has just set out for another place arrives there first; otherwise that trip's clouds would carry him
  // off again.
  const bool wasInHurry = std::exchange(isInHurry, false);
  LetGameAnswer();
  isInHurry = wasInHurry;
  ClearTriggerGuideData();  // it points at what is closed now
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY);
  const bool arrived = LetGameAnswer() && SceneManager.GetCurScene() &&
                       SceneManager.GetCurScene()->GetSceneType() == SCENE_TYPE::SCENE_MAIN_CITY;
  if (!isInHurry && (!arrived || host::IsBusy())) throw Refusal("the way home is blocked: " + TakePicture().place);
  return {};
}

// Repeats everything that the server pushes at a login; a seed other than 0 damages it.
std::string PushAgain(int seed) {
  std::mt19937 random(seed);
  const std::size_t before = server.pushes.size();
  if (server.onLogin) server.onLogin();
  for (std::size_t i = before; seed != 0 && i < server.pushes.size(); ++i) {
    server.pushes[i].bytes = host::Damage(std::move(server.pushes[i].bytes), random);
  }
  LetGameAnswer();
  return {};
}

std::string SpoilAnswer(const CommandLine& line) {
  const std::string& what =
      line.Word(1, "does what? Refuse, lose, garble, alter, empty or delay the next answer, or push");
  if (what == "ends") {
    HoldNumbersAtEnds(static_cast<std::uint32_t>(line.Whole(2, "chosen how? Give a seed")));
    return "(some of its numbers stand at an end of their range from now on)\n";
  }
  if (what == "push") return PushAgain(line.words.size() > 2 ? line.Whole(2, "damaged how?") : 0);
  for (const auto& [name, kind, number] : kTroubles) {
    if (what != name) continue;
    server.troubles.push_back({kind, line.words.size() > 2 ? line.Number(2, "with which number?") : number});
    return "(it will " + what + " its next answer, but for those to orders of the city)\n";
  }
  throw Refusal("the server can't \"" + what + "\" an answer; see: help server");
}

// The wars are entered the way their pages do it; other scenes are simply loaded.
void Visit(int sceneType) {
  if (!EnterWarFromPage(sceneType) && !VisitSampleMap(sceneType)) SceneManager.ReplaceScene(sceneType);
}

std::string ChangeScene(const CommandLine& line) {
  if (line.words.size() < 2) {
    std::string text;
    for (const auto& [type, name] : GetScenes()) text += std::to_string(type) + " " + name + "\n";
    return text;
  }
  RequireNation();
  const auto id = ReadWhole(line.words[1]);
  for (const auto& [type, name] : GetScenes()) {
    if (id != type && line.Phrase() != name) continue;
    Visit(type);
    if (!LetGameAnswer() && !isInHurry) throw Refusal("the scene doesn't load");
    return {};
  }
  throw Refusal("there is no scene called \"" + line.Phrase() + "\"; see: scene");
}

std::string Login(const CommandLine&) {
  LoginAgain();
  return {};
}

std::string Log(const CommandLine& line) {
  const int wanted = line.words.size() > 1 ? line.Whole(1, "how much? Give a number of lines") : 20;
  if (wanted < 1) throw Refusal("log from 1 line on");
  const auto& lines = host::consoleLines;
  std::string text;
  for (std::size_t i = lines.size() - std::min<std::size_t>(wanted, lines.size()); i < lines.size(); ++i) {
    text += lines[i] + "\n";
  }
  return text;
}

const RegisterCommand kWait({
    .usage = "wait SECONDS",
    .purpose = "let time pass",
    .run = Wait,
    .any = [](Dice& dice) { return std::string("wait ") + dice.Pick({"0.1", "0.1", "1", "1", "1", "5", "5", "60"}); },
    .often = 2,
});
const RegisterCommand kScene({
    .usage = "scene [SCENE]",
    .purpose = "change the scene, or list them",
    .run = ChangeScene,
    .any = [](Dice& dice) { return "scene " + std::to_string(dice.Pick(GetScenes()).first); },
    .isTool = true,
});
const RegisterCommand kHome({.usage = "home", .purpose = "close all windows and go back to the city", .run = GoHome});
const RegisterCommand kLogin({
    .usage = "login",
    .purpose = "log in again",
    .run = Login,
    .any = [](Dice& dice) { return dice.OneIn(4) ? "login" : ""; },
    .isTool = true,
});
const RegisterCommand kServer({
    .usage = "server refuse|lose|garble|alter|empty|delay|push [NUMBER]",
    .purpose =
        "the server spoils its next answer; alter changes a number in it, and push repeats all that it sends at a\n"
        "login. Another NUMBER brings other damage; for delay it is the seconds. Building and training in the city\n"
        "aren't spoiled",
    .run = SpoilAnswer,
    .any =
        [](Dice& dice) {
          const std::string number = " " + std::to_string(dice.Roll(1'000'000));
          if (dice.OneIn(4)) return "server push" + number;
          if (dice.OneIn(2)) return "server garble" + number;
          return std::string("server ") + dice.Pick({"refuse", "lose", "garble", "empty", "delay"});
        },
    .often = 6,
    .isTool = true,
});
const RegisterCommand kLog(
    {.usage = "log [N]", .purpose = "the latest lines of the game's console", .run = Log, .isTool = true});

}  // namespace

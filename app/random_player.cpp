#include "app/random_player.h"

#include <algorithm>
#include <cctype>
#include <chrono>
#include <map>
#include <nlohmann/json.hpp>
#include <numeric>
#include <set>
#include <tuple>

#include "app/books.h"
#include "app/client.h"
#include "app/command.h"
#include "app/copy.h"
#include "app/row_check.h"
#include "app/screen.h"
#include "app/world/items.h"
#include "app/written_tags.h"
#include "game/activity/windows/window_1104_vip_up.h"
#include "game/capital/windows/window_664_capital_building_remind.h"
#include "game/common/flip_x.h"
#include "game/corps/windows/window_717_corps_recommend.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/gve/windows/window_730_corps_gve_find.h"
#include "game/items/missing_item.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/windows/window_1002_addiction.h"
#include "game/player/windows/window_948_update_player_fight.h"
#include "game/startup/bootstrap.h"
#include "game/startup/login_offers.h"
#include "host/battle.h"
#include "host/bytes.h"
#include "host/call.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/handles.h"
#include "host/host.h"
#include "host/net/connection.h"
#include "host/net/local_server.h"
#include "host/net/messages.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "host/ui/text.h"

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#define GAME_FINDS_LEAKS
#endif
#endif

namespace {

constexpr int kStepsInGame = 200, kStepsToHome = 40, kStepsToLeave = 10;
constexpr char kLookAround[] = "wait 21";  // whatever is late has arrived by then
constexpr int kLongestGame = 120;          // seconds
constexpr double kLongestSearch = 600;     // seconds, to find the shortest way to a failure

// A copy announces each line before it tries it, and then tells how it went.
constexpr char kTried = '\x1e', kRefused = '\x1f', kFailed = '\x1d';

// Something that isn't a number ("nan", "inf") has reached the screen.
bool ShowsNoNumber(const std::string& text) {
  const auto isLetter = [&text](std::size_t at) {
    return at < text.size() && std::isalpha(static_cast<unsigned char>(text[at]));
  };
  for (const std::string_view word : {"nan", "inf"}) {
    for (std::size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) {
      if (!isLetter(at - 1) && !isLetter(at + word.size())) return true;
    }
  }
  return false;
}

// Unreadable battle data are meant to stop the loading with an exception. So is a damaged address.
bool IsUnreadable(const host::Failure& failure) {
  if (failure.where == host::kBattleScript) return true;  // the damage has removed somebody whom the script names
  if (failure.Is<host::UnreadableError>()) return true;
  return failure.where.starts_with(host::kLoadingCommand) && failure.Is<nlohmann::json::exception>();
}

RandomHabits habits;
std::set<std::string> known;  // kinds of failures already reported

// How things stood when he last did anything other than go elsewhere.
struct Stay {
  std::weak_ptr<Scene> scene;
  std::size_t offers = 0;  // the login sends these one after the other, as soon as he is at home
  bool isLed = false;      // the login or a button is taking him to another scene
  std::string line;        // the latest one
};
Stay lastStay;

// Two failures count as the same when they differ only in numbers.
std::string KindOf(std::string failure) {
  std::erase_if(failure, [](char c) { return c >= '0' && c <= '9'; });
  return failure;
}

// A text is mirrored by each mirrored node around it, and by its own letters.
void FindMirrored(const Ref<Node>& node, bool isTurned, const std::string& window, std::vector<std::string>& found) {
  if (!node->isVisible()) return;
  isTurned ^= node->getScaleX() < 0;
  const std::string text = host::PlainText(node->getString());
  const bool isText = text.find_first_not_of(" \n") != text.npos;
  if (isText && isTurned != node->IsRightToLeft()) {
    found.push_back("reads mirrored: " + window + ", " + node->getName() + ", \"" + text + "\"");
  }
  for (const auto& child : std::vector(node->getChildren())) FindMirrored(child, isTurned, window, found);
}

// Whether he has arrived where he was going, and done nothing there yet.
bool LooksAround(const std::string& line) {
  const auto scene = SceneManager.GetCurScene().shared();
  const bool hasLeft = line == kLookAround && scene && lastStay.scene.lock() != scene &&
                       lastStay.line == "!scene " + std::to_string(scene->GetSceneType());
  const bool isExpected = lastStay.isLed || lastStay.offers != gLoginOffers.next;
  if (!line.starts_with("!scene") && !hasLeft) {
    const auto clouds = WindowManager.GetCurrentWindowManager().GetWindowByID(SwitchSceneCloudParam::kWindow);
    lastStay = {scene, gLoginOffers.next, !scene || clouds, line};
  }
  lastStay.line = line;
  return (line == "home" || hasLeft) && !isExpected;
}

// What a scene shows to any player who arrives.
bool BelongsThere(const WindowBase& window) {
  using namespace SCENE_TYPE;
  constexpr int kEverywhere = 0;
  constexpr int kFirstAreaRewards = 240, kSecondAreaRewards = 241, kPointReward = 242, kWayToRadar = 243;
  static const std::map<int, std::set<int>> kGreetings{
      // He has to rest; has been given something; has paid; is stronger.
      {kEverywhere,
       {AddictionParam::kWindow, RewardPopupParam::kWindow, VipUpParam::kWindow, PowerChangeParam::kWindow}},
      {SCENE_WORLD_MAP, {kFirstAreaRewards, kSecondAreaRewards, kPointReward, kWayToRadar}},
      {SCENE_MAIN_CITY, {CorpsRecommendParam::kWindow, RallyFindParam::kWindow}},
      {SCENE_SLG_CAPITAL, {kCapitalMoveCityWindow}}};
  const auto greets = [&window](int scene) {
    const auto found = kGreetings.find(scene);
    return found != kGreetings.end() && found->second.contains(window.GetWindowId());
  };
  return window.IsDefaultShow() || greets(kEverywhere) || greets(SceneManager.GetCurScene()->GetSceneType());
}

// Findings that may stay unfixed for a while: each kind is reported once, and he plays on.
std::string JudgeWindows(const std::string& line) {
  const bool looksAround = LooksAround(line);
  TurnUpright();  // the terminal has scrolled through the lists since the last frame
  std::vector<std::string> found;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    const std::string title = GetWindowTitle(window->GetWindowId());
    if (habits.watchesHome && looksAround && !BelongsThere(*window)) found.push_back("opened by itself: " + title);
    if (habits.readsArabic && Is_FlipX) FindMirrored(window, false, title, found);
  }
  if (habits.meetsTags) std::ranges::move(FindTagsAtWork(), std::back_inserter(found));
  if (habits.watchesRows) {
    constexpr int kLongest = 30;  // seconds
    const CopyReport rows = TryInCopy(
        [](const auto& say) {
          for (const std::string& leftover : FindLeftovers()) return say(leftover);
        },
        kLongest);
    if (!rows.said.empty()) found.push_back(rows.said);
  }
  const auto isNew = [](const std::string& failure) { return !known.contains(KindOf(failure)); };
  const auto first = std::ranges::find_if(found, isNew);
  return first == found.end() ? "" : *first;
}

// An altered number may name something that isn't in the tables, or take something that isn't in the bag. That ends one
// step, as it would with a newer server.
bool IsUnknown(const host::Failure& failure, const Client::Result& result) {
  if (failure.Is<MissingItemError>()) {
    return habits.altersNumbers || result.text.find(host::kGarbled) != std::string::npos;
  }
  return (habits.altersNumbers || habits.meetsEnds) && failure.Is<MissingRowError>();
}

// Empty when all is well.
std::string Judge(const std::string& line, const Client::Result& result) {
  for (const auto& failure : host::failures) {
    if (!IsUnreadable(failure) && !IsUnknown(failure, result)) return "error in " + failure.where + ": " + failure.what;
  }
  // What the step began may still be on its way, and one late answer may lead to the next.
  constexpr double kLongest = 300;
  if (!line.starts_with('!') || !host::IsKeptWaiting()) {
    const bool settled = (!host::IsBusy() && host::CountHandles() == 0) || host::Settle(kLongest);
    if (!settled || host::IsBusy()) return "the busy overlay stays";
    if (host::CountHandles() > 0) return "a parameter that nobody took is left over";
  }
  if (ShowsNoNumber(result.text)) return "not a number: " + result.text;
  if (habits.keepsBooks && !line.starts_with('!') && SceneManager.GetCurScene()) {  // none until a login has ended
    host::Settle();  // a step that was refused has waited for nothing
    if (const std::string found = FindUnbooked(); !found.empty()) return found;
  }
  if (result.text.starts_with(host::kDeadButton)) return result.text.substr(0, result.text.find('\n'));
  const bool isBlocked = line == "home" && !result.ok && host::failures.empty();
  return isBlocked ? result.text : JudgeWindows(line);
}

using Say = std::function<void(const std::string&)>;

// False when the game can't go on.
bool Try(Client& client, const std::string& line, const Say& say) {
  say(line + kTried);
  const Client::Result result = client.Execute(line);
  if (const std::string failure = Judge(line, result); !failure.empty()) {
    say(failure + kFailed);
    return false;
  }
  if (!result.ok) say(std::string(1, kRefused));
  return !client.IsOver();
}

std::string ChooseLine(Dice& dice) {
  if (habits.altersNumbers && dice.OneIn(8)) return "server alter " + std::to_string(1 + dice.Roll(1'000'000));
  if (habits.delaysMore && dice.OneIn(8)) return std::string("server delay ") + dice.Pick({"0.3", "2", "10", "40"});
  // Deep into the windows, where things are paid for.
  if (habits.keepsBooks && !dice.OneIn(5)) {
    if (const std::string line = FindCommand("tap")->any(dice); !line.empty()) return line;
  }
  const auto commands = GetCommands();
  const int all = std::accumulate(commands.begin(), commands.end(), 0, [](int sum, const Command* command) {
    return sum + command->often;
  });
  for (;;) {
    int drawn = dice.Roll(all);
    for (const Command* command : commands) {
      if ((drawn -= command->often) >= 0) continue;
      if (habits.keepsBooks && command->Name() == "server") break;
      if (const std::string line = command->any ? command->any(dice) : command->Name(); !line.empty())
        return (dice.OneIn(2) ? "!" : "") + line;
      break;
    }
  }
}

std::string ChooseHastily(Dice& dice) {
  for (;;) {
    const std::string line = dice.OneIn(2) ? FindCommand("tap")->any(dice) : ChooseLine(dice);
    if (!line.empty()) return line.starts_with('!') ? line : "!" + line;
  }
}

// He leaves before the server has answered. Any window that then opens in the next scene hasn't been asked for there.
std::vector<std::string> LeaveEarly(Dice& dice) {
  std::vector<std::string> lines;
  for (int i = dice.Roll(3); i >= 0; --i) {
    lines.push_back(std::string("server delay ") + dice.Pick({"0.3", "2", "10", "20"}));
  }
  for (int i = dice.Roll(3); i >= 0; --i) lines.push_back("");  // whatever he finds then
  lines.push_back("!scene " + std::to_string(dice.Pick({SCENE_TYPE::SCENE_MAIN_CITY, SCENE_TYPE::SCENE_WORLD_MAP,
                                                        SCENE_TYPE::SCENE_VISIT_CITY, SCENE_TYPE::SCENE_CITY_LAYOUT})));
  lines.push_back(kLookAround);
  return lines;
}

// When the game is over, none of it may be left in memory.
void EndGame() {
  host::Reset();
  bootstrap::Exit();
#ifdef GAME_FINDS_LEAKS
  if (__lsan_do_recoverable_leak_check()) _exit(1);
#endif
}

// A player who can pay for everything gets further.
void GetRich() {
  for (const auto& item : TD.getTable("ct_item").m_rows) sampleItems[item->intValue("ID")] += 1'000;
  TRBGamePlayer& player = server.player;
  std::tie(player.gold, player.wood, player.oil, player.iron) =
      std::tie(player.maxGold, player.maxWood, player.maxOil, player.maxIron);
  player.diamond = 1'000'000;
  host::Relogin();
  host::Settle();
}

void PlayGame(std::uint32_t seed, const Say& say) {
  Dice dice(seed);
  Client client;
  if (habits.readsArabic && !Try(client, "language ar", say)) return;
  if (habits.keepsBooks) GetRich();
  if (habits.meetsTags) LetPlayersWriteTags();
  if (habits.meetsEnds && !Try(client, "server ends " + std::to_string(seed), say)) return;
  if ((habits.meetsTags || habits.meetsEnds) && !Try(client, "login", say)) return;
  lastStay = {};
  for (int step = 1; step <= kStepsInGame; ++step) {
    if (!Try(client, step % kStepsToHome == 0 ? "home" : ChooseLine(dice), say)) return;
    if (!habits.watchesHome || step % kStepsToLeave != 0) continue;
    for (const std::string& line : LeaveEarly(dice)) {
      ++step;
      if (!Try(client, line.empty() ? ChooseHastily(dice) : line, say)) return;
    }
  }
  EndGame();
}

void Replay(const std::vector<std::string>& lines, const Say& say) {
  Client client;
  if (habits.keepsBooks) GetRich();
  if (habits.meetsTags) LetPlayersWriteTags();
  lastStay = {};
  for (const std::string& line : lines) {
    if (!Try(client, line, say)) return;
  }
  EndGame();
}

// What killed the program. The sanitizers and the standard library tell more than the signal does.
std::string FindCause(const CopyReport& report) {
  const std::string& errors = report.errors;
  if (errors.find("detected memory leaks") != errors.npos) {
    const std::size_t file = errors.find("/game/");
    if (file == errors.npos) return "memory leaks";
    const std::size_t line = errors.rfind('\n', file) + 1;
    return "memory leaks:" +
           errors.substr(errors.find(" in ", line), errors.find('\n', file) - errors.find(" in ", line));
  }
  for (const char* sign : {"SUMMARY: ", "runtime error: ", "Assertion "}) {
    const std::size_t found = errors.find(sign);
    if (found != errors.npos) return errors.substr(found, errors.find('\n', found) - found);
  }
  return report.death.empty() ? "the program died" : report.death;
}

struct Played {
  std::vector<std::string> lines;
  std::vector<bool> refused;
  std::string failure, errors;
};

Played Play(const std::function<void(const Say&)>& game) {
  const CopyReport report = TryInCopy(game, kLongestGame);
  Played played;
  std::string part;
  for (const char c : report.said) {
    if (c == kTried) {
      played.lines.push_back(std::exchange(part, {}));
      played.refused.push_back(false);
    } else if (c == kRefused) {
      played.refused.back() = true;
    } else if (c == kFailed) {
      played.failure = std::exchange(part, {});
    } else {
      part += c;
    }
  }
  if (!report.whole) {
    played.failure = FindCause(report);
    played.errors = report.errors;
  }
  return played;
}

// Leaves out every line that isn't needed to get there.
Played Shorten(Played played) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(kLongestSearch);
  const auto stillFails = [&played](const std::vector<std::string>& lines) {
    Played again = Play([&](const Say& say) { Replay(lines, say); });
    const bool fails = KindOf(again.failure) == KindOf(played.failure);
    if (fails) played = std::move(again);
    return fails;
  };
  for (std::size_t size = played.lines.size() / 2; size > 0; size /= 2) {
    for (std::size_t start = 0; start < played.lines.size();) {
      if (std::chrono::steady_clock::now() > end) return played;
      std::vector<std::string> fewer = played.lines;
      fewer.erase(fewer.begin() + start, fewer.begin() + std::min(start + size, fewer.size()));
      if (!stillFails(fewer)) start += size;
    }
  }
  for (std::size_t i = 0; i < played.lines.size(); ++i) {
    if (!played.lines[i].starts_with('!')) continue;
    std::vector<std::string> slower = played.lines;
    slower[i].erase(0, 1);
    stillFails(slower);
  }
  return played;
}

}  // namespace

void PlayRandomly(std::uint32_t seed, int steps, const std::function<void(const Finding&)>& onFinding,
                  const std::function<void(int done)>& onProgress, const RandomHabits& wanted) {
  habits = wanted;
  known.clear();
  host::GetRequestName("");  // looks all records up once, and not in each copy
  for (int done = 0; done < steps; done += kStepsInGame, ++seed) {
    if (onProgress) onProgress(done);
    Played played = Play([&](const Say& say) { PlayGame(seed, say); });
    if (played.failure.empty() || known.contains(KindOf(played.failure))) continue;
    played = Shorten(std::move(played));
    known.insert(KindOf(played.failure));
    Finding finding{.what = played.failure, .errors = played.errors};
    for (std::size_t i = 0; i < played.lines.size(); ++i) {
      // A line that may be refused is marked as such; otherwise the program would stop there.
      finding.lines.push_back((played.refused[i] ? "-" : "") + played.lines[i]);
    }
    onFinding(finding);
  }
}

std::string Print(const Finding& finding) {
  std::string text = finding.what + "\nTo reproduce it, enter\n";
  for (const std::string& line : finding.lines) text += "    " + line + "\n";
  return text + finding.errors.substr(0, 4000);
}

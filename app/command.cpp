/*
 * Splits an entered line into words, reads words as numbers, and keeps the registry that finds a
 * command by its name. A command that can't go on throws Refusal, here from the readers of
 * CommandLine and from the Require functions. Once it has acted, LetGameAnswer runs the game until
 * replies, adverts, counters, windows and rewards have come to rest, or until a time limit.
 * DoAndList puts an act, that wait and a comparison of before and after together. The waits share
 * isInHurry, arrival, seenAdverts and endless; event listeners push arrival into the future.
 */
#include "app/command.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <limits>
#include <map>
#include <set>
#include <utility>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/tutorial.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/player_pushes.h"
#include "game/player/resources.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/host.h"
#include "host/net/connection.h"
#include "host/net/local_server.h"
#include "host/parse_double.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

// A static inside the function is built at its first use. The commands register from globals in
// other source files, whose order of construction isn't fixed, so a plain global map might not
// exist yet when the first one arrives.
std::map<std::string, Command>& All() {
  static std::map<std::string, Command> commands;
  return commands;
}

// isspace is undefined for negative values, and where char is signed the bytes of non-ASCII text
// are negative; hence the cast.
bool IsBlank(char c) { return std::isspace(static_cast<unsigned char>(c)); }

}  // namespace

// The parse must end where the text ends, so a number with something behind it, such as "12a",
// counts as none.
std::optional<double> ReadNumber(const std::string& text) {
  double number = 0;
  const auto [end, error] = host::ParseDouble(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// Null also for "3.0", where parsing stops at the dot, for a leading plus or blank, and for what
// doesn't fit an int.
std::optional<int> ReadWhole(const std::string& text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// The line `say "a b" c` gives the words say, a b and c, and the rest `"a b" c` with its quotes.
// Quotes may also begin inside a word: `a"b c"d` is the one word ab cd.
CommandLine::CommandLine(const std::string& line) {
  bool inWord = false, quoted = false;
  // Stays at the line's end when nothing follows the name, which leaves `rest` empty.
  std::size_t behindName = line.size();
  for (std::size_t i = 0; i < line.size(); ++i) {
    if (!quoted && IsBlank(line[i])) {
      if (inWord && words.size() == 1) behindName = i;
      inWord = false;
      continue;
    }
    // The word is opened before the quote is looked at, so that "" yields an empty word rather
    // than none.
    if (!inWord) words.emplace_back();
    inWord = true;
    // An unclosed quote is a character like any other.
    if (line[i] == '"' && (quoted || line.find('"', i + 1) != line.npos)) {
      // A quote opens only if another one follows, so `quoted` is false again by the end of the
      // line.
      quoted = !quoted;
    } else {
      words.back() += line[i];
    }
  }
  while (behindName < line.size() && IsBlank(line[behindName])) ++behindName;
  rest = line.substr(behindName);
}

// Words are joined by one blank, whatever stood between them. A position behind the last word
// gives an empty phrase.
std::string CommandLine::Phrase(std::size_t first) const {
  std::string phrase;
  for (std::size_t i = first; i < words.size(); ++i) phrase += (i > first ? " " : "") + words[i];
  return phrase;
}

// The refusal starts with the command's name, so the line must have at least one word. The
// reference is valid as long as the line is.
const std::string& CommandLine::Word(std::size_t index, const std::string& question) const {
  if (index >= words.size()) throw Refusal(words[0] + " " + question);
  return words[index];
}

double CommandLine::Number(std::size_t index, const std::string& question) const {
  const std::string& word = Word(index, question);
  const auto number = ReadNumber(word);
  if (!number) throw Refusal("\"" + word + "\" isn't a number: " + words[0] + " " + question);
  return *number;
}

int CommandLine::Whole(std::size_t index, const std::string& question) const {
  const std::string& word = Word(index, question);
  const auto number = ReadWhole(word);
  // Reading the word again as a double just picks the message. 3000000000 doesn't fit an int but
  // is above 2147483647, so it is "too large"; 2.5 isn't a whole number.
  const bool isTooLarge = ReadNumber(word).value_or(0) > std::numeric_limits<int>::max();
  const char* problem = isTooLarge ? "\" is too large: " : "\" isn't a whole number: ";
  if (!number) throw Refusal("\"" + word + problem + words[0] + " " + question);
  return *number;
}

int CommandLine::LastWhole(std::size_t index, const std::string& question) const {
  const int number = Whole(index, question);
  if (words.size() > index + 1) throw Refusal("\"" + words[index + 1] + "\" is too much: " + words[0] + " " + question);
  return number;
}

std::vector<std::pair<std::string, std::string>> CommandLine::Values(std::size_t first) const {
  std::vector<std::pair<std::string, std::string>> values;
  for (std::size_t i = first; i < words.size(); ++i) {
    // The first equals sign splits: "a=b=c" is a with the value "b=c", and "a=" has an empty
    // value. A missing name is refused.
    const std::size_t equals = words[i].find('=');
    if (equals == 0 || equals == words[i].npos) throw Refusal("\"" + words[i] + "\" doesn't have the form name=value");
    values.emplace_back(words[i].substr(0, equals), words[i].substr(equals + 1));
  }
  return values;
}

bool isInHurry = false;

namespace {

// The resource bar's numbers roll until they show what the player has.
bool AreCountersRight() {
  using namespace ENUM_RSOURCE_PROP_TYPE;
  constexpr std::pair<int, const char*> kCounters[] = {
      {RESOURCE_PROP_TYPE_GOLD, "gold"},
      {RESOURCE_PROP_TYPE_WOOD, "wood"},
      {RESOURCE_PROP_TYPE_OIL, "oil"},
      {RESOURCE_PROP_TYPE_IRON, "iron"},
      {RESOURCE_PROP_TYPE_DIAMOND, "diamond"}};
  const auto bar = WindowManager.GetCurrentWindowManager().GetWindowByID(ResourceBarParam::kWindow);
  // Without a visible bar there is nothing to wait for, so the counters pass as right. The same
  // goes below for a counter that is hidden.
  if (!bar || !bar->isVisible() || !bar->root) return true;
  return std::ranges::all_of(kCounters, [&](const auto& counter) {
    const auto anim = bar->root->Find("res_area/" + std::string(counter.second) + "_anim");
    return !anim || !anim->isVisible() ||
           anim->At("numLabel")->getString() == GlobleFunc.FormatThousand(DataPlayer.GetResourceByType(counter.first));
  });
}

void LetCountersRoll() {
  constexpr double kStep = 0.2, kLongest = 4;  // seconds
  for (double time = 0; time < kLongest && !AreCountersRight(); time += kStep) host::Run(kStep);
}

std::set<std::string> endless;  // animations
// How many of the shown adverts have been waited for already.
std::size_t seenAdverts = 0;
// The frames' time at which a map shows what it has asked for, and the shop what the player has left.
double arrival = 0;

const SampleWorldPart kNothingSeen([] {
  constexpr double kView = 1.2, kRoll = 1.5;  // seconds
  endless.clear();
  seenAdverts = 0;
  arrival = 0;
  for (const int asking : {EVENT_TYPE::e_event_scene_camera_changed, EVENT_TYPE::e_event_type_is_has_corps_change}) {
    EventManager.Listen(asking, [](const Event&) {
      // Counted from the latest event: a new one sets the time anew instead of adding to it.
      if (GetSLGUnionMap()) arrival = host::clocks.frameTime + kView;
    });
  }
  EventManager.Listen(EVENT_TYPE::e_event_type_shop_resource_update, [](const Event&) {
    arrival = host::clocks.frameTime + kRoll;
  });
});

// Once: a camera that follows a march never stops.
void LetViewArrive() {
  if (host::clocks.frameTime < arrival) host::Run(arrival - host::clocks.frameTime);
}

// A window that covers the screen may take no touch before it has come in, nor may the guide. What plays longer than
// that is endless, and isn't waited for again.
void LetWindowComeIn() {
  constexpr double kStep = 0.2, kLongest = 3;  // seconds
  for (double time = 0;; time += kStep) {
    // Asked for again at each step, since windows can open and close while the game runs. Windows
    // that let touches through are passed over.
    const auto windows = WindowManager.GetCurrentWindowManager().FromTop();
    const auto top = std::ranges::find_if(windows, [](const auto& window) {
      return window->TakesAllTouches() || window->GetWindowId() == GuideDialogParam::kWindow;
    });
    if (top == windows.end() || !(*top)->root || !(*top)->root->IsPlaying()) return;
    // The window's ID is part of the key, so an animation of the same name in another window still
    // gets its own wait.
    const std::string animation = std::to_string((*top)->GetWindowId()) + (*top)->root->getCurrentAnimation();
    if (endless.contains(animation)) return;
    if (time >= kLongest) {
      endless.insert(animation);
      return;
    }
    host::Run(kStep);
  }
}

// A reward pop-up reveals its first things one by one. Only then does it list all, and take a touch.
void LetRewardsShow() {
  constexpr double kStep = 0.2, kLongest = 3;  // seconds
  const auto isRevealing = [] {
    const auto popup = WindowManager.GetCurrentWindowManager().GetWindowByID(RewardPopupParam::kWindow);
    return popup && popup->root && popup->root->At("prop_icon")->IsPlaying();
  };
  for (double time = 0; time < kLongest && isRevealing(); time += kStep) host::Run(kStep);
}

// An advert covers the screen until it is over.
void LetVideoEnd() {
  constexpr double kLength = 3.1;  // seconds
  const std::size_t shown = DataLibrary.shownAdverts.size();
  // The exchange stores the new count while it returns the old one, so the same advert isn't
  // waited for twice. Several new ones get a single wait.
  if (std::exchange(seenAdverts, shown) < shown) host::Run(kLength);
}

}  // namespace

std::string CountThings(std::int64_t count, const std::string& one, const std::string& many) {
  return std::to_string(count) + " " + (count == 1 ? one : many);
}

// The waits come after the first Settle because replies are what start adverts, movements and
// pop-ups. They let frames pass in which the game may send new requests, hence the second Settle;
// it is skipped when the first has failed. In a hurry there are no such waits: it settles until
// done, until an answer is withheld, or until a minute of frame time has passed.
bool LetGameAnswer() {
  constexpr double kMovement = 0.6, kLongest = 60;  // seconds
  if (isInHurry) {
    const double end = host::clocks.frameTime + kLongest;
    while (!host::Settle(0)) {
      if (host::IsKeptWaiting() || host::clocks.frameTime > end) return false;
    }
    return true;
  }
  const bool settled = host::Settle();
  LetVideoEnd();
  host::Run(kMovement);
  LetViewArrive();
  LetCountersRoll();
  LetWindowComeIn();
  LetRewardsShow();
  return settled && host::Settle();
}

void LetLoginEnd() {
  constexpr double kLongest = 300;  // seconds, as lost answers are asked for again
  if (!isInHurry) host::Settle(kLongest);
}

// In a hurry an unfinished login is accepted without a refusal.
void LoginAgain() {
  host::Relogin();
  LetLoginEnd();
  if (!LetGameAnswer() && !isInHurry) throw Refusal("the login doesn't finish");
}

void RequireNation() {
  if (!HasChosenNation()) throw Refusal("choose your nation first; see: show");
}

// The nation is checked first. Having no current scene counts as peace.
void RequirePeace() {
  RequireNation();
  const auto scene = SceneManager.GetCurScene();
  if (scene && !scene->GetGame()->IsPeaceGame()) throw Refusal("you are in a battle; see: battle");
}

void RequireAlliance() {
  if (!IsHasCorps()) throw Refusal("you have no alliance; see: alliance");
}

void RequireFunction(std::int64_t funcId) {
  const FuncGate gate = IsFuncOpen2(funcId);
  if (!gate.open) throw Refusal(gate.tip.empty() ? "it isn't open yet" : gate.tip);
}

void RequireToPay(const std::vector<ItemCount>& cost) {
  if (!CanPay(Price().Add(cost))) throw Refusal("you can't pay " + DescribeCost(cost));
}

// Each ID is looked up among the resources of ct_prop first and named as an item if it isn't
// there. Counts that are absent or zero are left out, and if nothing remains the text is "free".
std::string DescribeCost(const std::vector<ItemCount>& cost) {
  std::string text;
  for (const auto& [id, count] : cost) {
    if (count.value_or(0) == 0) continue;
    const auto resource = TD.getTable("ct_prop").row(id.value_or(0));
    text += (text.empty() ? "" : " and ") + ToText(count.value_or(0)) + " " +
            (resource ? tr(resource->strValue("prop_name")) : Local::GetItemName(id.value_or(0)));
  }
  return text.empty() ? "free" : text;
}

namespace {

// From the top down, so for DoAndList a changed order of the same windows is a change too.
std::vector<int> GetOpenWindows() {
  std::vector<int> ids;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) ids.push_back(window->GetWindowId());
  return ids;
}

// Resources and items.
std::vector<double> GetPossessions() {
  std::vector<double> amounts;
  for (const int resource : {1, 2, 3, 4, 5}) amounts.push_back(GetPlayerResource(resource));
  // ID and count go in side by side, so a new item changes the list as well as another count of an
  // old one.
  for (const auto& item : gPlayerData.items) {
    amounts.insert(amounts.end(), {static_cast<double>(item->itemId), static_cast<double>(item->count)});
  }
  return amounts;
}

}  // namespace

std::string DoAndList(const std::function<void()>& act, const std::function<std::string()>& list,
                      const std::string& reason) {
  const std::string before = list();
  const std::vector<int> windows = GetOpenWindows();
  const std::vector<double> possessions = GetPossessions();
  const std::size_t troubles = server.troubles.size();
  act();
  LetGameAnswer();
  std::string now = list();
  if (now != before || !GlobleFunc.messages.empty() || GetOpenWindows() != windows || GetPossessions() != possessions) {
    return now;
  }
  // The outcome is still open, so this is checked before the refusal.
  if (host::IsKeptWaiting()) return now + kUnanswered;
  const bool isSpoiled = server.troubles.size() != troubles;  // the console says so
  if (!isSpoiled) throw Refusal("nothing comes of it, probably because " + reason);
  return now;
}

void FetchPossessions() {
  // What is still under way gets in first, so that the amounts read below are the latest. Those
  // the server has no value for are pushed as 0.
  LetGameAnswer();
  const TRBGamePlayer& player = server.player;
  const std::pair<int, std::optional<double>> resources[] = {
      {TRBResourceType::GOLD, player.gold},       {TRBResourceType::WOOD, player.wood},
      {TRBResourceType::OIL, player.oil},         {TRBResourceType::STEEL, player.iron},
      {TRBResourceType::DIAMOND, player.diamond}, {ResourceType::Munition, sampleMunition}};
  for (const auto& [type, value] : resources) server.Push(ResourcePush{type, value.value_or(0)});
  RequestSyncBackpack();
  LetGameAnswer();
}

RegisterCommand::RegisterCommand(Command command) {
  // The name is copied before the command is moved away, since it is cut from `usage`. A duplicate
  // throws while globals are being built, which ends the program at its start.
  const std::string name = command.Name();
  if (!All().emplace(name, std::move(command)).second) throw std::logic_error("two commands \"" + name + "\"");
}

// The pointer stays valid when more commands register, because a map doesn't move its entries.
const Command* FindCommand(const std::string& name) {
  const auto found = All().find(name);
  return found == All().end() ? nullptr : &found->second;
}

std::vector<const Command*> GetCommands() {
  std::vector<const Command*> commands;
  for (const auto& [name, command] : All()) commands.push_back(&command);
  return commands;
}

/*
 * Runs the player's lines against the game and tells what each has changed. Execute notes level,
 * bag and battle, lets Run carry out the line, and then compares the screen with the last picture
 * shown. Run deals with the prefixes and turns refusals and exceptions into results. The pictures
 * in shown_ and left_ last from one line to the next, so the order of calls matters.
 * StartSampleGame has to set up the world and log in before there is a game to play.
 */
#include "app/client.h"

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "app/changes.h"
#include "app/command.h"
#include "app/find_button.h"
#include "app/world.h"
#include "app/world/people.h"
#include "game/common/stringutils.h"
#include "game/gve/data_gve.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/startup/bootstrap.h"
#include "host/battle.h"
#include "host/call.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/connection.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/script_handler.h"

namespace {

const RegisterCommand kHelp({
    .usage = "help [COMMAND]",
    .purpose = "the commands, or what one of them takes",
    .run =
        [](const CommandLine& line) {
          if (line.words.size() < 2) return PrintHelp();
          const Command* command = FindCommand(line.words[1]);
          if (!command) throw Refusal("\"" + line.words[1] + "\" isn't a command; see: help");
          return command->usage + "\n" + command->purpose + "\n";
        },
});
const RegisterCommand kQuit(
    {.usage = "quit",
     .purpose = "leave the game",
     .run =
         [](const CommandLine&) {
           DataLibrary.DoExit();
           // Returns no text, because Execute sees that the game has exited and says so itself,
           // once.
           return std::string();
         },
     .any = [](Dice&) { return ""; }});

// Collects the console's remarks for as long as this lives, each of them once, and only the guide's last place.
class Remarks {
 public:
  // The console has one listener, which points at this object. So there can be just one Remarks at
  // a time, it mustn't be copied, and the destructor has to take the listener away.
  Remarks() {
    host::onConsole = [this](const std::string& line) {
      constexpr std::string_view kGuide = "the guide points at";
      if (line.starts_with(kGuide)) std::erase_if(lines_, [&](const auto& each) { return each.starts_with(kGuide); });
      if (std::ranges::find(lines_, line) == lines_.end()) lines_.push_back(line);
    };
  }
  ~Remarks() { host::onConsole = nullptr; }
  Remarks(const Remarks&) = delete;
  Remarks& operator=(const Remarks&) = delete;

  // Leaves out the remarks that are in `said` already.
  std::string Print(const std::string& said) {
    std::erase_if(lines_, [&](const std::string& line) { return said.find(line) != said.npos; });
    std::string text;
    for (std::size_t i = 0; i < std::min(lines_.size(), kMost); ++i) text += "(" + lines_[i] + ")\n";
    // Of 11 remarks, 8 are printed and the last line speaks of 3 more.
    if (lines_.size() > kMost) text += "(" + std::to_string(lines_.size() - kMost) + " more remarks; see: log)\n";
    return text;
  }

 private:
  static constexpr std::size_t kMost = 8;

  std::vector<std::string> lines_;
};

std::vector<ItemCount> ListBag() {
  std::vector<ItemCount> bag;
  for (const auto& item : gPlayerData.items) bag.push_back({item->itemId, item->count});
  return bag;
}

// What the bag has less of than before; the screen shows only resources. A login empties it, and fills it again.
std::string DescribeLoss(std::vector<ItemCount> bag) {
  // Turns each count into what is gone: 10 before and 7 now leaves 3, which is listed, while 7
  // before and 10 now leaves -3, which is dropped. The bag came by value, so the caller's list
  // stays as it was.
  for (auto& [item, count] : bag) *count -= GetItemNum(*item);
  std::erase_if(bag, [](const ItemCount& item) { return *item.count <= 0; });
  return bag.empty() || host::IsLoading() ? "" : "taken from your bag: " + DescribeCost(bag) + "\n";
}

}  // namespace

std::string PrintHelp() {
  constexpr std::size_t kColumn = 14;
  std::string play, tools;
  for (const Command* command : GetCommands()) {
    std::string line = command->Name();
    // Pads the name to 14 columns, so "quit" gets 10 spaces. A name of 14 letters or more still
    // gets one space before its purpose.
    line.resize(std::max(kColumn, line.size() + 1), ' ');
    (command->isTool ? tools : play) += line + command->purpose.substr(0, command->purpose.find_first_of(";\n")) + "\n";
  }
  return play + "\nTo look into windows, and to put the game to the test:\n" + tools +
         "\nhelp COMMAND tells what a command takes.\n" + kTapRule +
         "A line that begins with \"!\" leaves the game no time: what moves goes on, and answers that the\n"
         "server delays or loses come while you play on.\n"
         "A line from a pipe that is refused ends the program, unless it begins with \"-\".\n";
}

Client::Result Client::Execute(const std::string& line) {
  // Before the first line there is no picture to compare with, so one is taken before the command
  // can change anything.
  if (!shown_) shown_ = TakePicture();
  host::failures.clear();
  Remarks remarks;
  const int level = DataPlayer.GetPlayerLevel();
  const std::vector<ItemCount> bag = ListBag();
  // A weak pointer, so that this note doesn't keep a battle alive that ends during the command. If
  // it has ended, the comparison below is with null, and a battle that has begun since counts as
  // new.
  const std::weak_ptr<ScriptGameBattle> battle = host::GetBattle().weak();
  Result result = Run(line);
  // Has to be asked before the picture is taken. If the game is busy already, as it may be after a
  // line with "!", nobody waits for it here; only requests that the picture itself has caused are
  // waited for.
  const bool wasBusy = host::IsBusy();
  Picture now = TakePicture();
  // Reading a row for the first time may have sent a request.
  if (!wasBusy && host::IsBusy() && host::Settle()) now = TakePicture();
  // Comes after the last picture, so that messages from late answers are told with this line and
  // not with the next.
  result.text += News() + DescribeLoss(bag);
  if (DataPlayer.GetPlayerLevel() > level) {
    result.text += "you have reached level " + std::to_string(DataPlayer.GetPlayerLevel()) + "\n";
  }
  if (now.place == shown_->place) {
    result.text += PrintChanges(*shown_, now);
  } else {
    left_[shown_->place] = *shown_;
    // A copy of what was seen at the last visit, empty on the first. The windows of the other
    // places go behind it, because PrintChanges compares with the first window of an id, but looks
    // through all of them before it calls a line new.
    Picture known = left_[now.place];
    for (const auto& [place, picture] : left_) {  // what he saw here last comes first
      known.windows.insert(known.windows.end(), picture.windows.begin(), picture.windows.end());
    }
    result.text += PrintChanges(*shown_, now, known);
  }
  if (const auto begun = host::GetBattle(); begun && begun != Ref<ScriptGameBattle>(battle)) {
    result.text += FindCommand("battle")->run(CommandLine("battle"));
  }
  // A failure anywhere in the game makes the line count as failed, even if the command itself went
  // well.
  for (const auto& failure : host::failures) {
    result.ok = false;
    result.text += "error in " + failure.where + ": " + failure.what + "\n";
  }
  // Must come after the other parts, since a remark that the text contains already is left out.
  result.text += remarks.Print(result.text);
  shown_ = std::move(now);
  if (DataLibrary.exited && !over_) {
    over_ = true;
    result.text += "the game has closed\n";
  }
  // Empty lines and comments stay silent. The note is for commands that ran but gave nothing to
  // read.
  if (result.text.empty() && !CommandLine(line).words.empty() && !line.starts_with('#')) {
    result.text = "(nothing changes on the screen)\n";
  }
  return result;
}

Client::Result Client::Run(const std::string& text) {
  // The text stays, but a refusal no longer counts as one. Failures that Execute finds afterwards
  // still do. Prefixes are taken off one by one, so "-!" works as well.
  if (text.starts_with('-')) return {true, Run(text.substr(1)).text};
  if (text.starts_with('!')) {
    // Set around the inner call alone. A command that throws a standard exception still returns
    // from there as a result, so the flag is taken back for the next line.
    isInHurry = true;
    Result result = Run(text.substr(1));
    isInHurry = false;
    return result;
  }
  const CommandLine line(text);
  if (line.words.empty() || line.words[0].starts_with('#')) return {};
  const Command* command = FindCommand(line.words[0]);
  if (!command) return {false, "\"" + line.words[0] + "\" isn't a command; try help\n"};
  try {
    // A usage that is nothing but the name means that the command takes no words: "quit now" is
    // refused before quit can run.
    if (line.words.size() > 1 && command->usage == command->Name())
      throw Refusal(line.words[0] + " takes no more words");
    // During a login the data may still be on its way, so the command waits for its end rather
    // than work with half of it.
    if (host::IsLoading()) LetLoginEnd();
    return {true, command->run(line)};
  } catch (const Refusal& refusal) {
    // While an answer is due, the command may just not know yet.
    return {false, refusal.what() + std::string("\n") + (host::IsKeptWaiting() ? kUnanswered : "")};
  } catch (const std::exception& error) {
    host::WriteFailure(command->Name(), error.what());
    // No text here: the error has gone to WriteFailure, and Execute prints the failures.
    return {false, ""};
  }
}

std::string Client::News() {
  std::string text;
  // Each list is emptied as it is read, so that no message, tip or page is told twice.
  for (const ShownMessage& message : std::exchange(GlobleFunc.messages, {})) {
    text += (message.warning ? "warning: " : "message: ") + message.text + "\n";
  }
  for (const auto& [id, node] : std::exchange(GlobleFunc.gameTips, {})) {
    const auto row = TD.getTable("ct_tips").row(id);
    text +=
        "tip: " +
        (row ? GameScriptHandler.translate(row->strValue("tips_key")) : "none has the number " + std::to_string(id)) +
        "\n";
  }
  for (const std::string& page : std::exchange(PlatformHelper.openedUrls, {})) {
    text += "the browser shows " + page + "\n";
  }
  return text;
}

std::string PrintWelcome() {
  const auto scene = SceneManager.GetCurScene();
  const bool isNew = scene && scene->GetSceneType() == SCENE_TYPE::SCENE_SELECT_NATION;
  return Print(TakePicture()) + "\nYou are " +
         (isNew ? "a new player, who chooses a nation"
                : DataPlayer.GetPlayerName() + ", level " + std::to_string(DataPlayer.GetPlayerLevel())) +
         ".\n" + kTapRule + (isNew ? "" : "Begin with: tasks, city, heroes, attack 1, alliance, activities. ") +
         "help lists all commands.\n";
}

// Returns an empty text when the game is ready, or else what went wrong. The reset comes first,
// since it would undo the settings that follow, and the sample world has to stand before the login
// asks it for the player.
std::string StartSampleGame(bool newRole, const std::string& preferences) {
  constexpr int kPresentVersion = 2700;
  host::Reset();
  ClientVersion.majorVersion = kPresentVersion;
  DataLibrary.clientVersionNumber = {1, kPresentVersion, 0};
  if (!preferences.empty()) PreferencesStore.KeepIn(preferences);
  TD.Reset(true);
  try {
    SetUpSampleWorld(newRole);
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  if (newRole) BeginAsNewPlayer();
  host::localWeb = [](const std::string&) { return HttpResponse(); };  // nobody answers
  host::Boot(kGameLayer);
  // When the player hears of a new plant is for the host to say.
  host::timers.Every(0, ShowFoundPlant);
  host::Run(0.2);  // the notices come before the login
  host::StartGame();
  host::Login(newRole);
  const bool ended = host::Settle(120);
  NoteSamplePower();
  // Returns in its first round, so just the first failure is told. It goes before the complaint
  // about the login, which may be no more than its consequence.
  for (const auto& failure : host::failures) return "error in " + failure.where + ": " + failure.what;
  return ended ? "" : "the login doesn't end";
}

// The mine war, whose windows have no content.
#include "app/command.h"
#include "game/common/localization.h"
#include "game/maze/data_ore.h"
#include "game/task/task_text.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

// A mine with an occupier but no player record is held by "somebody".
std::string Describe(const OrePointRecord& mine) {
  if (!mine.occupier) return ToText(mine.id) + "  free\n";
  const auto& holder = mine.occupier->player.player;
  const bool isOwn = holder && holder->playerId == DataPlayer.GetPlayerID();
  return ToText(mine.id) + "  held by " + (isOwn ? "you" : holder ? holder->name : "somebody") + "\n";
}

std::string PrintMines(int kind) {
  std::string text;
  // Looked up with find because [] would add an empty list for an unknown kind. The counts of what
  // is left are printed even without mines.
  const auto mines = gOreData.orePointDataList.find(kind);
  if (mines != gOreData.orePointDataList.end()) {
    for (const auto& [id, mine] : mines->second) text += Describe(*mine);
  }
  return text + CountThings(gOreData.gather.remain, "gathering", "gatherings") + ", " +
         CountThings(gOreData.challenge.remain, "challenge", "challenges") + " and " +
         CountThings(gOreData.refresh.remain, "refresh", "refreshes") + " left\n";
}

std::string PrintTasks() {
  // The task's state indexes this array directly, so its order must match the game's: 1 is to
  // claim and 3 claimed.
  constexpr const char* kStates[] = {"", "to claim", "not finished", "claimed"};
  std::string text;
  for (const auto& [id, task] : gOreData.taskList) {
    if (!task.cfg) continue;
    text += ToText(id) + "  " + GetTaskDescById(task.cfg) + ": " + kStates[static_cast<int>(task.state)] + "\n";
  }
  return text;
}

std::string PrintReports() {
  std::string text;
  // The loop goes over pointers, so that the list's address can tell attacks from gatherings.
  for (const auto* list : {&gOreData.attackLogList, &gOreData.gatherLogList}) {
    for (const auto& report : *list) {
      text += ToText(report->recordId) + (list == &gOreData.attackLogList ? "  an attack\n" : "  a gathering\n");
    }
  }
  return text.empty() ? "there are no reports\n" : text;
}

void Look(int kind, int page, bool refresh = false) {
  // The page is asked for only from the callback of the main data, so callers must let the game
  // answer before they read the mines.
  RequestOreMainData([=] { RequestEnterOreData({kind, page, refresh}); });
}

std::string RunMines(const CommandLine& line) {
  RequireFunction(FUNC_UNLOCK_TYPE::ore);
  const std::string what = line.words.size() > 1 ? line.words[1] : "1";
  if (what == "tasks" || what == "claim") {
    RequestOreTaskList();
    LetGameAnswer();
    if (what == "tasks") return PrintTasks();
    // The list is asked for again after the reward, so that PrintTasks shows the states as they
    // are after the claim.
    const auto claim = [] {
      RequestOreTaskReward(0);
      RequestOreTaskList();
    };
    return DoAndList(claim, PrintTasks, "you have finished no task");
  }
  if (what == "reports") {
    const auto& known = gOreData.allLogListCache;
    // The request carries the last key in the log cache, or 0 when the cache is empty.
    RequestOreIntelligence(known.empty() ? 0 : known.rbegin()->first);
    LetGameAnswer();
    return PrintReports();
  }
  if (what == "leave") {
    RequestOreMainData();
    LetGameAnswer();
    if (!gOreData.ownPointData) throw Refusal("you hold no mine");
    // The kind is copied first, because finishing may take ownPointData away before the callback
    // and the listing need it.
    const int kind = gOreData.ownPointData->type;
    RequestFinishGather([kind] { Look(kind, 1); });
    LetGameAnswer();
    return PrintMines(kind);
  }
  if (what == "gather" || what == "attack" || what == "take") {
    // The mine's number holds its place: 212 is kind 212 / 100 = 2 and page 212 / 10 % 10 = 1, so
    // the right page can be loaded before the mine is looked up.
    const int id = line.Whole(2, "which mine? See: mines"), kind = id / 100, page = id / 10 % 10;
    Look(kind, page);
    LetGameAnswer();
    const auto mine = GetOrePointData(kind, id);
    // The id in the returned record decides whether the mine exists; numbers of 0 or less are
    // refused whatever the record says.
    if (id <= 0 || mine->id != id) throw Refusal("there is no such mine; see: mines");
    if (what == "gather") {
      if (mine->occupier) throw Refusal("somebody holds it");
      if (gOreData.gather.remain <= 0) throw Refusal("you can't gather any more today");
      RequestStartGather(kind, id, [=] { Look(kind, page); });
      LetGameAnswer();
      return PrintMines(kind);
    }
    if (!mine->occupier) throw Refusal("nobody holds it; you can gather there");
    if (mine->IsHeldBy(DataPlayer.GetPlayerID().value_or(0))) throw Refusal("it is yours");
    if (gOreData.challenge.remain <= 0) throw Refusal("you have no challenge left; they come back one by one");
    RequirePeace();
    // Attack and take send the same request and differ only in the last flag.
    RequestOreBattleStartFight(kind, id, what == "take");
    LetGameAnswer();
    return {};
  }
  const auto kind = ReadWhole(what);
  if (!kind || !TD.getTable("ct_mine").row(*kind)) throw Refusal("the kinds of mines are 1 to 3; see: help mines");
  // The word after the kind is a page or refresh: "mines 3 2 refresh" gives page 2, "mines 1
  // refresh" page 1.
  const int page = line.words.size() > 2 && line.words[2] != "refresh" ? line.Whole(2, "which page?") : 1;
  Look(*kind, page);
  LetGameAnswer();
  if (gOreData.orePointDataList[*kind].empty()) throw Refusal("these mines have no page " + ToText(page));
  // The page has been loaded by now, so the number of refreshes left is current and a page without
  // mines has already been refused.
  if (line.words.back() == "refresh") {
    if (gOreData.refresh.remain <= 0) throw Refusal("you have no refresh left; they come back one by one");
    Look(*kind, page, true);
    LetGameAnswer();
  }
  return PrintMines(*kind);
}

const RegisterCommand kMines({
    .usage = "mines [KIND [PAGE] [refresh]|gather MINE|leave|attack MINE|take MINE|tasks|claim|reports]",
    .purpose = "the mine war: its mines by kind, yours, and fights for those of others; attack and take both fight a\n"
               "miner for his gold, and take then keeps the mine",
    .run = RunMines,
    .any =
        [](Dice& dice) {
          return std::string("mines") +
                 dice.Pick({"", " 2", " 3 2", " 1 refresh", " gather 111", " gather 211", " leave", " attack 112",
                            " take 212", " tasks", " claim", " reports"});
        },
    .often = 2,
});

}  // namespace

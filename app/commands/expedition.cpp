/*
 * Registers the "expedition" command, which lists the trials with their levels and stars, sweeps
 * them, claims rewards for stars, and opens the windows for fights and records. RunExpedition asks
 * for the expedition data on every call and waits, so that lists and checks use fresh numbers.
 * Sweep and claim take a trial and print the list again through DoAndList, while fight, record and
 * attack take a level. For levels, EnterLevel stores the trial in
 * gExpeditionData.curExpeditionType, which AttackLevel and ShowRecord read afterwards.
 */
#include <algorithm>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/window_484_expedition_record.h"
#include "game/expedition/windows/window_485_expedition_attack.h"
#include "game/items/award.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/window.h"

namespace {

// Why a trial can't be played; empty when it can be.
std::string DescribeClosed(int type) {
  // This type is refused outright, without a look at its open days.
  if (type == ExpeditionType::defend) return "not open yet";
  const ExpeditionOpenDays open = ExpeditionTypeIsOpen(type);
  return open.isOpen ? "" : "open on " + open.days;
}

std::string PrintTrials() {
  std::string text;
  for (const auto& [type, pass] : gExpeditionData.passData) {
    const std::string closed = DescribeClosed(type);
    const auto row = TD.getTable("ct_expedition").row(type);
    text +=
        ToText(type) + "  " + (row ? tr(row->strValue("name")) : "?") + (closed.empty() ? "" : " (" + closed + ")") +
        ", " + CountThings(GetExpeditiontStarNumByType(type), "star", "stars") + ", " +
        CountThings(pass->sweep, "sweep", "sweeps") + "\n ";
    for (const auto& level : TD.getTable("ct_expedition_information").rowsInt("type", type)) {
      const std::int64_t id = level->intValue("id");
      // One star per star won: level 1003 with two shows as "1003**". The clamp matters because a
      // negative count would turn into a huge length for the string.
      text += " " + std::to_string(id) + std::string(std::clamp(GetExpeditiontLevelStarNum(type, id), 0, 3), '*');
    }
    text += "\n";
  }
  return text;
}

// More than a lookup: it also makes the level's trial the current one. An unknown level is refused
// before that changes.
Ref<ConfigRow> EnterLevel(int id) {
  const auto level = TD.getTable("ct_expedition_information").row(id);
  if (!level) throw Refusal("there is no such level; see: expedition");
  gExpeditionData.curExpeditionType = level->int32Value("type");
  return level;
}

// Like the trial's map, this lets the player go as far as the first level that he hasn't won.
ExpeditionLevelParam AttackLevel(int id) {
  // Must come before the type is read, since it sets it. The trial stays the current one even if a
  // check below refuses the level.
  const auto level = EnterLevel(id);
  const int type = gExpeditionData.curExpeditionType;
  if (const std::string closed = DescribeClosed(type); !closed.empty()) throw Refusal("this trial is " + closed);
  const auto levels = GetExpeditionLevels(type);
  // The index counts from 0 and is compared with the number of levels won. After two wins, indexes
  // 0, 1 and 2 may be played, and index 3 is refused.
  if (std::ranges::find(levels, level) - levels.begin() > GetExpeditiontPassNumByType(type)) {
    throw Refusal("win the levels before it first");
  }
  return {type, level};
}

// Call it after EnterLevel. The type is captured by value, so a late answer still opens the window
// for the trial that was asked about.
void ShowRecord(const Ref<ConfigRow>& level) {
  const int type = gExpeditionData.curExpeditionType;
  RequestExpeditionRecord(level->intValue("id"), [type](const auto& record) {
    OpenWindow(ExpeditionRecordParam{record, type});
  });
}

std::string Sweep(int trial) {
  if (const std::string closed = DescribeClosed(trial); !closed.empty()) throw Refusal("this trial is " + closed);
  const auto sweep = [trial] { RequestExpeditionSweep(trial, ShowReward); };
  return DoAndList(sweep, PrintTrials, "you have no sweep left, or haven't won a level");
}

std::string RunExpedition(const CommandLine& line) {
  RequireFunction(FUNC_UNLOCK_TYPE::expedition);
  // Comes before everything else, even the check of the words, because all the actions rely on
  // this data.
  RequestExpeditionData();
  LetGameAnswer();
  if (line.words.size() < 2) return PrintTrials();
  const std::string& action = line.words[1];
  constexpr const char* kActions[] = {"sweep", "claim", "fight", "record", "attack"};
  // Tested before the number is read, so a mistyped action is named as such and not answered with
  // a question about its number.
  if (std::ranges::find(kActions, action) == std::end(kActions)) {
    throw Refusal("\"" + action + "\" isn't something you can do there; see: help expedition");
  }
  const int id = line.LastWhole(2, action + " what? See: expedition");
  if (action == "sweep" || action == "claim") {
    // From here on the number is a trial, as in "sweep 1"; the actions further down read it as a
    // level, as in "fight 1003".
    if (!gExpeditionData.passData.contains(id)) throw Refusal("there is no such trial; see: expedition");
    if (action == "sweep") return Sweep(id);
    const auto claim = [id] { RequestExpeditionStarReward(id, 0, ShowReward); };
    return DoAndList(claim, PrintTrials, "your stars have no reward waiting");
  }
  if (action == "fight") {
    RequirePeace();
    // AttackLevel runs before the window opens, so a closed trial or a level too far ahead leaves
    // no window behind and starts no battle.
    OpenWindow(kExpeditionArrayingWindow, AttackLevel(id));  // works out the line-up's power
    RequestExpeditionStartBattle(id);
  } else if (action == "record") {
    ShowRecord(EnterLevel(id));
  } else {
    // The same checks as for fight, but it stops at the window and leaves the start to the player.
    OpenWindow(kExpeditionAttackWindow, AttackLevel(id));
  }
  LetGameAnswer();
  return {};
}

const RegisterCommand kExpedition({
    .usage = "expedition [attack LEVEL|record LEVEL|fight LEVEL|sweep TRIAL|claim TRIAL]",
    .purpose = "the trials with their levels and stars; attack leads to a fight, and fight begins it at once; record\n"
               "tells who has won; claim takes all rewards for stars",
    .run = RunExpedition,
    .any =
        [](Dice& dice) {
          // The entries bring their own leading space, so the empty one gives the plain command.
          return std::string("expedition") +
                 dice.Pick({"", " sweep 1", " sweep 2", " claim 1", " fight 1003", " fight 2001", " attack 1003",
                            " attack 2002", " attack 3001", " record 1003", " record 1008"});
        },
});

}  // namespace

// Battles against the computer whose windows have no content: the defence war, the warlord's island, and bosses.
#include "app/command.h"
#include "app/commands/activities.h"
#include "app/world/activities.h"
#include "game/battle/data_battle.h"
#include "game/battle/defence_war.h"
#include "game/battle/warlord.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "host/config_table.h"

namespace {

// There is no flag for having won everything: it shows in the current level having no row in the
// table.
bool IsDefenceOver() { return !TD.getTable("ct_defense_newbie").row(gBattleData.defWarData.cfgId); }

std::string PrintDefence() {
  if (IsDefenceOver()) return "you have won all levels\n";
  // The number of waves is the number of entries that GetDefenseCfgs returns.
  return "level " + ToText(gBattleData.defWarData.cfgId) + ": " + ToText(GetDefenseCfgs().size()) +
         " waves come over a city of your nation; once they are beaten: defence claim\n";
}

std::string RunDefence(const CommandLine& line) {
  const std::string action = line.words.size() > 1 ? line.words[1] : "";
  // Only actions are refused once all is won; the bare command goes on, since PrintDefence has a
  // line for that case.
  if (!action.empty() && IsDefenceOver()) throw Refusal("you have won all levels");
  if (action == "fight") {
    RequirePeace();
    RequestBattleDefStart(gBattleData.defWarData.cfgId);
    LetGameAnswer();
    return {};
  }
  if (action == "claim") {
    // The level is read when the request is made, not when the command is parsed, and PrintDefence
    // shows the level as it stands then.
    return DoAndList([] { RequestBattleDefReward(gBattleData.defWarData.cfgId); }, PrintDefence,
                     "you haven't won this level, or have its reward already");
  }
  if (!action.empty()) throw Refusal("fight, or claim?");
  // Only the bare command asks for the data. Fight and claim work with the level already held in
  // gBattleData.
  RequestBattleDefData();
  LetGameAnswer();
  return PrintDefence();
}

std::string RunWarlord(const CommandLine& line) {
  RequireFunction(FUNC_UNLOCK_TYPE::warlordEasy);
  // Asked first, because the tests for won levels and remaining attacks, and the marks in the
  // list, should rest on current data.
  RequestWarlordData();
  LetGameAnswer();
  if (line.words.size() > 1) {
    const int level = line.LastWhole(1, "which level?");
    if (!TD.getTable("ct_instance_warlord").row(level)) throw Refusal("there is no such level; see: warlord");
    if (CheckWarLordIsPass(level)) throw Refusal("you have won this level; all begin anew on Monday");
    if (!CheckIconShowByWarLord()) throw Refusal("you have no attack left today");
    // Stands inside the attack, so that the list can be read without it.
    RequirePeace();
    RequestPveStartBattle(PveStartParam{.pveType = BattlePveType::WarLord, .passId = level});
    LetGameAnswer();
    return {};
  }
  std::string text;
  for (const auto& level : TD.getTable("ct_instance_warlord").m_rows) {
    const std::int64_t id = level->intValue("id");
    text += ToText(id) + "  level " + ToText(level->intValue("level")) + (CheckWarLordIsPass(id) ? ", won" : "") + "\n";
  }
  return text;
}

std::string RunRaid(const CommandLine& line) {
  const std::string& which = line.Word(1, "event, or camp?");
  // After this only two values are left, so whatever isn't "event" below is "camp".
  if (which != "event" && which != "camp") throw Refusal("event, or camp?");
  // The camps depend on an unlocked function, while the event's boss depends on its activity,
  // fetched below.
  if (which == "camp") RequireFunction(FUNC_UNLOCK_TYPE::instanceBuild);
  RequirePeace();
  if (which == "event") FetchActivity(SampleActivity::kBossChallenge);  // it may be over
  // Unlike the warlord's attack this names no level: the type alone picks the battle.
  RequestPveStartBattle(
      PveStartParam{.pveType = which == "event" ? BattlePveType::BossBattle : BattlePveType::InstanceBoss});
  LetGameAnswer();
  return {};
}

const RegisterCommand kRaid({
    .usage = "raid event|camp",
    .purpose = "attack the boss of event 801, or the rebel camps' boss",
    .run = RunRaid,
    .any = [](Dice& dice) { return std::string("raid ") + dice.Pick({"event", "camp"}); },
});

const RegisterCommand kDefence({
    .usage = "defence [fight|claim]",
    .purpose = "the defence war: a city withstands waves of attackers; claim takes the reward for a level you won",
    .run = RunDefence,
    .any = [](Dice& dice) { return std::string("defence") + dice.Pick({"", " fight", " claim"}); },
});

const RegisterCommand kWarlord({
    .usage = "warlord [LEVEL]",
    .purpose = "the warlord's island: its levels, or an attack on one",
    .run = RunWarlord,
    .any = [](Dice& dice) { return std::string("warlord") + dice.Pick({"", " 1", " 2"}); },
});

}  // namespace

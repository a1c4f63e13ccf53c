/*
 * Begins campaign battles and steers the one being fought. Attack checks the chosen point, selects
 * it and runs the game's own handler, after which host::GetBattle has to yield a battle. Battle
 * takes the world from there, prints it, or sends it an event with the given values and prints
 * what came of it. FightAnyhow makes up such events, but only while there is a battle.
 */
#include "host/battle.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/command.h"
#include "host/call.h"
#include "host/data/world_map.h"
#include "host/host.h"
#include "host/script_handler.h"
#include "host/ui/campaign_map.h"
#include "host/ui/window.h"

namespace {

std::string PrintBattle(const BattleWorld& world) {
  std::string text = fmt::format(
      "tick {}, {} left{}\n", world.elapsed(), world.elapsed_battle_phase(),
      world.IsOver()     ? ", over"
      : world.IsPaused() ? ", paused"
                         : "");
  // Fighters are numbered from 1 up to and including CountEntities, and the command takes the same
  // numbers.
  for (BattleEntity entity = 1; entity <= world.CountEntities(); ++entity) text += world.DescribeEntity(entity) + "\n";
  return text + (world.IsOver() || world.IsPaused() ? "" : "It is fought by itself: \"wait 30\" lets it go on.\n");
}

std::string Battle(const CommandLine& line) {
  const auto battle = host::GetBattle();
  if (!battle) throw Refusal("there is no battle; \"attack 1\" begins one");
  const auto world = battle->GetWorld();
  if (line.words.size() < 2) return PrintBattle(*world);
  const std::string& event = line.words[1];
  // The third word is an entity only if it is a whole number. In "battle on_dead 3 cur_hp=0" the
  // values start at word 3, in "battle show_progress cur_hp=0" at word 2.
  const auto entity = line.words.size() > 2 ? ReadWhole(line.words[2]) : std::optional<int>();
  if (entity && (*entity < 1 || *entity > world->CountEntities())) {
    throw Refusal("nobody here has the number " + line.words[2]);
  }
  BattleContext::Vars vars;
  for (const auto& [name, value] : line.Values(entity ? 3 : 2)) {
    // What reads as a number is stored as one, so cur_hp=50 arrives as 50; anything else stays
    // text.
    if (const auto number = ReadNumber(value)) {
      vars[name] = *number;
    } else {
      vars[name] = value;
    }
  }
  if (event == "win" || event == "lose") {
    if (event == "win") {  // battles that count waves see the last one beaten
      world->Send(0, "on_update_team_status_done",
                  {{"current_wave", 1000.0}, {"is_wave_child_last", 1.0}, {"enemy_destroy_rate", 1.0}});
    }
    // An entity given with win or lose is checked for its range but goes no further.
    world->End(event == "win", vars);
  } else {
    // Without an entity the event goes to 0, which no fighter has as a number.
    world->Send(entity.value_or(0), event, vars);
  }
  LetGameAnswer();
  return PrintBattle(*world);
}

std::string Attack(const CommandLine& line) {
  RequirePeace();
  const auto& levels = DataWorldMap.m_pLevel_Data;
  const std::string way = WindowManager.IsWindowShow(host::kCampaignMap) ? "show 37" : "tap Campaign";
  const int point = line.LastWhole(1, "which point of the campaign map? \"" + way + "\" shows them: [dian 1] is 1");
  // The number is compared with ctCloudId, not with the level's position in the list.
  const auto level = std::ranges::find(levels, point, &WorldMapLevel::ctCloudId);
  if (level == levels.end()) throw Refusal("the map has the points 1 to " + std::to_string(levels.size()));
  if (level->isOccupied) throw Refusal("this point is already yours");
  if (!DataWorldMap.checkPointCanAttack(level->areaId, point)) throw Refusal("your radar doesn't reach that far yet");
  // The handler is called without the point, so the selection has to be made before it.
  DataWorldMap.SetSelectLevelKey(point);
  host::Tell("attack", GameScriptHandler.callbackOnPVEBattle);
  host::Settle();
  // The handler's success shows only in whether a battle exists once the host has settled.
  if (!host::GetBattle()) throw Refusal("the battle doesn't begin");
  return {};
}

std::string FightAnyhow(Dice& dice) {
  if (!host::GetBattle()) return "";
  if (dice.OneIn(4)) return std::string("battle ") + dice.Pick({"", "win", "lose"});
  const char* event =
      dice.Pick({"on_hp_changed", "on_dead", "on_energy_full", "on_use_primary_skill", "show_progress"});
  return std::string("battle ") + event + " " + std::to_string(1 + dice.Roll(12)) + " cur_hp=" +
         dice.Pick({"0", "50"}) + " max_hp=" + dice.Pick({"0", "100"}) + " cast_time=" + dice.Pick({"0", "3000"});
}

const RegisterCommand kAttack({
    .usage = "attack POINT",
    .purpose = "attack a point of the campaign map",
    .run = Attack,
    .any = [](Dice& dice) { return "attack " + std::to_string(dice.Roll(4)); },
});

const RegisterCommand kBattle({
    .usage = "battle [EVENT] [ENTITY] [NAME=VALUE ...]",
    .purpose = "how the battle stands; send an event to it or to one who fights; \"win\" and \"lose\" end it",
    .run = Battle,
    .any = FightAnyhow,
    .often = 10,
});

}  // namespace

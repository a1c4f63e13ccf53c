#include "host/battle.h"

#include <fmt/format.h>

#include "app/command.h"
#include "host/host.h"

namespace {

std::string PrintBattle(const BattleWorld& world) {
  std::string text = fmt::format("tick {}, {} left{}\n", world.elapsed(), world.elapsed_battle_phase(),
                                 world.IsOver()     ? ", over"
                                 : world.IsPaused() ? ", paused"
                                                    : "");
  for (BattleEntity entity = 1; entity <= world.CountEntities(); ++entity) text += world.DescribeEntity(entity) + "\n";
  return text;
}

std::string Battle(const CommandLine& line) {
  const auto battle = host::GetBattle();
  if (!battle) throw Refusal("there is no battle");
  const auto world = battle->GetWorld();
  if (line.words.size() < 2) return PrintBattle(*world);
  const std::string& event = line.words[1];
  const auto entity = line.words.size() > 2 ? ReadWhole(line.words[2]) : std::optional<int>();
  if (entity && (*entity < 1 || *entity > world->CountEntities())) {
    throw Refusal("nobody has the number " + line.words[2]);
  }
  BattleContext::Vars vars;
  for (const auto& [name, value] : line.Values(entity ? 3 : 2)) {
    if (const auto number = ReadNumber(value)) {
      vars[name] = *number;
    } else {
      vars[name] = value;
    }
  }
  if (event == "win" || event == "lose") {
    world->End(event == "win", vars);
  } else {
    world->Send(entity.value_or(0), event, vars);
  }
  host::Settle();
  return PrintBattle(*world);
}

const RegisterCommand kBattle({
    .usage = "battle [EVENT] [ENTITY] [NAME=VALUE ...]",
    .purpose = "how the battle stands; send an event to it or to one who fights; \"win\" and \"lose\" end it",
    .run = Battle,
});

}  // namespace

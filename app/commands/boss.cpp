// The boss event's page has no content yet: this stands in for its button to the map.
#include "app/command.h"
#include "app/world/activities.h"
#include "game/common/localization.h"
#include "game/guide/scenes.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"

namespace {

// Fortresses and invaders come by themselves.
bool IsCalled(const ConfigRow& monster) {
  // The list and the choice of a boss both rely on this test, so a new type that players may call
  // belongs here.
  const std::int64_t type = monster.intValue("type");
  return type == SLGBossType::kOfPlayer || type == SLGBossType::kOfAlliance || type == SLGBossType::kNorthern;
}

std::string ListBosses() {
  std::string text;
  for (const auto& row : TD.getTable("ct_slg_monster_assemble").m_rows) {
    if (!IsCalled(*row)) continue;
    text += ToText(row->intValue("id")) + "  " + tr(row->strValue("name"), {row->intValue("level")}) + "\n";
  }
  return text;
}

std::string PlaceBoss(const CommandLine& line) {
  if (line.words.size() < 2) return ListBosses();
  const int boss = line.LastWhole(1, "which boss?");
  const auto row = GetAssembleMonsterById(boss);
  // The lookup also finds monsters that the list leaves out, hence the second test: their numbers
  // are refused like unknown ones.
  if (!row || !IsCalled(*row)) throw Refusal("there is no boss " + line.words[1] + "; see: boss");
  // Checked only after the number, and not at all for the list, which can be read on any map.
  if (!IsOnSLGMap()) throw Refusal("bosses stand on the shared maps; see: scene");
  // The event carries no arguments. Both fields must be set before it is pushed, because its
  // handlers have no other word from here of which boss was chosen.
  gSLGData.bossActId = SampleActivity::kBossChallenge;
  gSLGData.actBossCfgId = boss;
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_slg_prepare_move_boss);
  LetGameAnswer();
  return {};
}

const RegisterCommand kBoss({
    .usage = "boss [ID]",
    .purpose = "the bosses of the event; with an ID you choose a place for one on the shared map:\n"
               "drag 140 130 moves it off your city, and \"Call it\" lets it stand there",
    .run = PlaceBoss,
    .any = [](Dice& dice) { return "boss " + std::to_string(101 + dice.Roll(3)); },
});

}  // namespace

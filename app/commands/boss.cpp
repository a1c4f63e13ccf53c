// The boss event's page has no content yet: this stands in for its button to the map.
#include "app/command.h"
#include "app/world/activities.h"
#include "game/guide/scenes.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"

namespace {

std::string PlaceBoss(const CommandLine& line) {
  const int boss = line.Whole(1, "which boss? Give a row of ct_slg_monster_assemble");
  if (!GetAssembleMonsterById(boss)) throw Refusal("there is no boss " + line.words[1]);
  if (!IsOnSLGMap()) throw Refusal("bosses stand on the shared maps; see: scene");
  gSLGData.bossActId = SampleActivity::kBossChallenge;
  gSLGData.actBossCfgId = boss;
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_slg_prepare_move_boss);
  LetGameAnswer();
  return {};
}

const RegisterCommand kBoss({
    .usage = "boss ID",
    .purpose = "choose a place on the shared map for a boss of the event",
    .run = PlaceBoss,
    .any = [](Dice& dice) { return "boss " + std::to_string(1 + dice.Roll(4)); },
});

}  // namespace

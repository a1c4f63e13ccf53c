// The boss of the north grows with each defeat, and the player may send one rally after the other against it.
#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/marches.h"
#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "host/config_table.h"

namespace {

const SampleWorldPart kBossRallies([] {
  server.On<SLGQuitAutoAssembleRequest>([](const SLGQuitAutoAssembleRequest& request) {
    // Ends the planned series. An unknown activity changes nothing and gets the same reply.
    if (const auto boss = FindSampleActivity(request.activityId, &ActivityRecord::mapBoss2)) boss->autoRally.reset();
    return SLGPosReply();
  });
});

}  // namespace

// The count includes the first rally: with 3, the plan is gone after the third defeat of the boss.
// A single rally needs no plan, and a running plan is not replaced.
void PlanSampleRallies(int count) {
  const auto boss = FindSampleActivity(SampleActivity::kNorthernBattlefield, &ActivityRecord::mapBoss2);
  if (boss && !boss->autoRally && count > 1) boss->autoRally = AutoRallyRecord{.remainCount = count};
}

// Tells whether another rally is due. If the troops can't march, the plan is dropped for good.
bool GoOnSampleRallies(bool canMarch) {
  const auto boss = FindSampleActivity(SampleActivity::kNorthernBattlefield, &ActivityRecord::mapBoss2);
  if (boss && !canMarch) boss->autoRally.reset();
  return boss && boss->autoRally;
}

bool RaiseSampleBoss(const SLGUnitData& beaten) {
  const auto row = beaten.placementBoss ? GetAssembleMonsterById(beaten.placementBoss->cfgId) : Ref<ConfigRow>();
  const auto boss = FindSampleActivity(SampleActivity::kNorthernBattlefield, &ActivityRecord::mapBoss2);
  // Other monsters leave before anything changes. The level below rises even without a plan.
  if (!row || row->intValue("type") != SLGBossType::kNorthern || !boss) return false;
  ++boss->lvl;
  if (boss->autoRally && --boss->autoRally->remainCount <= 0) boss->autoRally.reset();
  return true;
}

// What the server tells of a place on the shared maps beyond what everybody sees there: who holds it, and with whom.
#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/event_records.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// The player's alliance and an ally's troop stand wherever he looks.
SLGSupportData Reinforce(const SLGSupportRequest& request) {
  const std::int64_t allyId = GetSampleMap().GetId() * 10'000 + 1, own = GetSampleAllianceId();
  SLGMarchData march;
  march.id = 900 + request.objId % 100;
  march.mapId = request.mapId;
  march.senderId = allyId;
  march.action = SLGAtkType::reinforce;
  march.state = SLGTroopState::garrisoning;
  march.hero = {{.heroId = 1, .modelId = 3006, .level = 20, .star = 2}};
  march.power = 24'000;
  SLGSupportData support;
  support.march = {MakeRef<SLGMarchData>(std::move(march))};
  support.player[allyId] = MakeRef<PlayerSimpleRecord>(
      PlayerSimpleRecord{.playerId = allyId, .name = "Ben", .level = 14, .alliId = own, .headIcon = {kDefaultHead}});
  support.alliance[own] = MakeRef<AllianceSimpleRecord>(NameSampleAlliance(own));
  return support;
}

SLGOccupyTimeReply TellHolders() {
  const auto row = [](std::int64_t id, std::int64_t seconds) {
    return SLGOccupyTime{MakeRef<AllianceSimpleRecord>(NameSampleAlliance(id)), seconds};
  };
  return {{row(kIronWolves, 5'400), row(kNorthernGuard, 12'600)}};
}

// The boss of the north, against which one rally follows the other until the player has enough.
SLGPosReply EndRallies(const SLGQuitAutoAssembleRequest& request) {
  if (const auto boss = FindSampleActivity(request.activityId, &ActivityRecord::mapBoss2)) boss->autoRally.reset();
  return {};
}

// ---- The search ----

bool IsWanted(const SLGUnitData& unit, const SLGSearchRequest& request) {
  const auto hasLevel = [&](const Ref<ConfigRow>& row) { return row && row->intValue("level") == request.level; };
  switch (request.type) {
    case SLGSearchType::Monster: return unit.monster && hasLevel(GetMonsterById(unit.monster->cfgId));
    case SLGSearchType::AssembleMonster:
      return unit.assembleMonster && hasLevel(GetAssembleMonsterById(unit.assembleMonster->cfgId));
  }
  if (!unit.resource || unit.resource->occupier) return false;
  const auto row = GetSLGResourceCfgById(unit.resource->cfgId);
  return hasLevel(row) && row->intValue("resource") == GetSearchedResource(request.type);
}

SLGPosReply Search(const SLGSearchRequest& request) {
  const auto found = GetSampleMap().FindNearest(GetSampleCityPoint(),
                                                [&](const SLGUnitData& unit) { return IsWanted(unit, request); });
  return {found ? std::optional(found->point) : std::nullopt};
}

// ---- The tasks of the war between servers ----

SLGTaskState tasks;

SLGTaskRewardReply Claim(const SLGTaskRewardRequest& request) {
  tasks.claimed.push_back(request.taskId);
  return {MakeRef<Award>(Award{.resources = {{TRBResourceType::DIAMOND, 20}}}), tasks};
}

const SampleWorldPart kPlaces([](LocalServer& server) {
  tasks = {.selfScore = {{1, 240}, {2, 0}}, .alliScore = {{1, 1'800}, {2, 900}}};
  server.On<SLGSupportRequest>(Reinforce);
  server.On<SLGOccupyTimeRequest>([](const SLGOccupyTimeRequest&) { return TellHolders(); });
  server.On<SLGRemoveSupportRequest>([](const SLGRemoveSupportRequest&) { return EmptyReply(); });
  server.On<SLGQuitAutoAssembleRequest>(EndRallies);
  server.On<SLGSearchRequest>(Search);
  server.On<SLGReinforceRequest>([](const SLGReinforceRequest&) { return EmptyReply(); });
  server.On<SLGTaskRewardRequest>(Claim);
});

}  // namespace

const SLGTaskState& GetSampleMapTasks() { return tasks; }

// The war for the capital in the sample world: the player's alliance declares it, and gives up what it holds.
#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "game/activity/activity_requests.h"
#include "game/capital/capital_messages.h"
#include "game/corps/data_corps.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr std::int64_t kHeld = 2105;  // the building that it holds at first

CapitalAllianceRecord standing;

// Changes a stronghold of the map; false when there is none with that ID.
template <class Change> bool ChangeStronghold(std::int64_t unitId, Change change) {
  SampleMap& map = GetSampleMap();
  const auto held = map.FindUnit(unitId);
  if (!held || !held->capitalBuilding) return false;
  SLGUnitData unit = *held;
  change(*OpenSampleBuilding(unit));
  SetSampleUnit(std::move(unit));
  return true;
}

EmptyReply DeclareWar(const CapitalDeclareWarRequest& request) {
  if (standing.markUnitId != 0) return {};
  const std::int64_t own = gCorpsData.corpsId;
  const bool isDeclared = ChangeStronghold(request.unitId, [&](SLGBuilding& building) {
    const std::int64_t now = host::clocks.serverTime;
    const std::int64_t end = building.guard ? building.guard->startTime + building.guard->duration * 1000 : 0;
    building.markAllis[own] = {.alliId = own, .markTime = std::max(now, end), .word = request.word};
  });
  if (!isDeclared) return {};
  standing.markUnitId = request.unitId;
  ++standing.markTimes;
  return {};
}

EmptyReply CancelWar(const CapitalCancelWarRequest& request) {
  ChangeStronghold(request.unitId, [](SLGBuilding& building) { building.markAllis.erase(gCorpsData.corpsId); });
  if (standing.markUnitId == request.unitId) standing.markUnitId = 0;
  return {};
}

EmptyReply GiveUp(const CapitalGiveUpRequest& request) {
  constexpr std::int64_t kSeconds = 1'800;
  ChangeStronghold(request.unitId, [&](SLGBuilding& building) {
    if (!building.occupier || building.occupier->alliId != gCorpsData.corpsId) return;
    building.occupier->abandon = ServerTiming{host::clocks.serverTime, kSeconds};
    standing.abandonUnitId.push_back(request.unitId);
  });
  return {};
}

// Of the strongholds those that the alliance holds, and those that it may take. Who asks from his city will go there.
CapitalBuildListReply ListStrongholds() {
  CapitalBuildListReply reply;
  if (!GetSLGUnionMap() && GetSampleMap().GetKind() != "capital") ChangeSampleMap("capital");
  const auto isStronghold = [](const SLGUnitData& unit) { return static_cast<bool>(unit.capitalBuilding); };
  for (const auto& held : GetSampleMap().FindUnits(isStronghold)) {
    const SLGUnitData& unit = *held;
    const SLGBuilding& building = *unit.capitalBuilding;
    const auto row = GetSLGBuildingCfgById(building.cfgId);
    const std::int64_t holder = building.occupier ? building.occupier->alliId : 0;
    const auto stronghold = MakeRef<CapitalStrongholdRecord>(
        CapitalStrongholdRecord{.unitId = unit.id,
                                .cfgId = building.cfgId,
                                .level = row ? static_cast<int>(row->intValue("building_level")) : 1,
                                .isOccupied = holder != 0 && holder == gCorpsData.corpsId,
                                .alliance = holder != 0 ? MakeRef<AllianceSimpleRecord>(NameSampleAlliance(holder))
                                                        : Ref<AllianceSimpleRecord>(),
                                .point = unit.point});
    if (unit.id == standing.markUnitId) {
      const auto mark = building.markAllis.find(gCorpsData.corpsId);
      const auto seconds = static_cast<std::int64_t>(GetSLGCfgNumberById(426));
      if (mark != building.markAllis.end() && host::clocks.serverTime < mark->second.markTime + seconds * 1000) {
        reply.markBuilding = MakeRef<CapitalStrongholdRecord>(*stronghold);
        reply.markBuilding->markTiming = ServerTiming{mark->second.markTime, seconds};
      } else {
        standing.markUnitId = 0;  // the war is over
      }
    }
    (stronghold->isOccupied ? reply.points1 : reply.points2).push_back(stronghold);
  }
  return reply;
}

const SampleWorldPart kCapitalWar([](LocalServer& server) {
  constexpr std::int64_t kMonth = 30LL * 86'400'000, kZone = 21;
  standing = {.zone = kZone, .occupyCfgIds = {kHeld}, .createdTime = host::clocks.serverTime - kMonth};
  sampleFreePlace = 2102;
  server.On<CapitalDeclareWarRequest>(DeclareWar);
  server.On<CapitalCancelWarRequest>(CancelWar);
  server.On<CapitalGiveUpRequest>(GiveUp);
  server.On<CapitalBuildListRequest>([](const CapitalBuildListRequest&) { return ListStrongholds(); });
});

}  // namespace

std::int64_t sampleFreePlace = 0;

Ref<CapitalAllianceRecord> GetSampleCapitalStanding() { return MakeRef<CapitalAllianceRecord>(standing); }

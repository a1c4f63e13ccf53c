// What troops do to the place where they stay: they defend a city, build up their alliance's buildings, or tear down
// another's.
#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/wars.h"
#include "game/slg/slg_config.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr double kMaxHp = 1000, kSpeed = 5;  // hit points, and their change per second

// Brings the hit points up to date.
void Settle(SLGBuilding& building) {
  if (!building.owner || !building.occupier || building.occupier->speed <= 0) return;
  SLGOwner& owner = *building.owner;
  SLGOccupier& work = *building.occupier;
  const std::int64_t now = host::clocks.serverTime;
  const double done = work.speed * static_cast<double>(now - work.refreshedAt) / 1000;
  work.refreshedAt = now;
  owner.currHp = std::clamp(owner.currHp + (work.destroy ? -done : done), 0.0, owner.maxHp);
  if (!owner.owned && owner.currHp >= owner.maxHp) {
    owner.owned = true;
    AddSampleMapPoints(GetSLGBuildingCfgById(building.cfgId)->doubleValue("area"));
    RewardSampleFirstHolder(building);
  }
  if (owner.currHp <= 0 && work.destroy) building.owner.reset();
}

// Returns how many seconds the work will take; 0 when there is none.
double Work(SLGBuilding& building) {
  const std::int64_t own = GetSampleAllianceId();
  if (!building.occupier || building.occupier->alliId != own) return 0;
  if (building.occupier->marchCount <= 0) {
    building.occupier.reset();
    return 0;
  }
  if (!building.owner || building.owner->alliId == 0) building.owner = SLGOwner{.alliId = own, .maxHp = kMaxHp};
  const SLGOwner& owner = *building.owner;
  const bool isForeign = owner.alliId != own;
  const double left = isForeign ? owner.currHp : owner.maxHp - owner.currHp;
  building.occupier->speed = left > 0 ? kSpeed : 0;
  building.occupier->destroy = isForeign;
  building.occupier->refreshedAt = host::clocks.serverTime;
  return left / kSpeed;
}

// A troop of the alliance joins or leaves those who hold the place.
void CountIn(SLGBuilding& building, const SLGMarchData& march, int change) {
  const std::int64_t own = GetSampleAllianceId();
  if (!building.occupier || building.occupier->alliId != own) {
    if (change < 0) return;
    building.occupier = SLGOccupier{.alliId = own, .occupiedAt = host::clocks.serverTime};
  }
  building.occupier->marchCount += change;
  building.occupier->power = std::max(0.0, building.occupier->power + change * march.power);
}

void WorkOn(const TilePoint& place, const SLGMarchData* march, int change) {
  const auto held = GetSampleMap().FindUnitAt(place);
  if (!held) return;
  SLGUnitData unit = *held;
  double seconds = 0;
  if (unit.city) {
    unit.city = MakeRef<SLGCity>(*unit.city);
    unit.city->defendCount = static_cast<int>(std::ranges::count_if(GetSampleMap().GetMarches(), [&](const auto& each) {
      return each->garrisoning && each->garrisoning->pos == place;
    }));
  } else if (unit.front) {
    unit.front = MakeRef<SLGFront>(*unit.front);
    if (march) unit.front->power = std::max(0.0, unit.front->power + change * march->power);
  } else if (const auto building = OpenSampleBuilding(unit)) {
    const bool isBuilt = !unit.capitalBuilding && !unit.capitalCenter;
    if (isBuilt) Settle(*building);
    if (march) CountIn(*building, *march, change);
    if (isBuilt) seconds = Work(*building);
  } else {
    return;
  }
  const std::int64_t mapId = unit.mapId;
  SetSampleUnit(std::move(unit));
  if (seconds <= 0) return;
  server.After(seconds + 1, [mapId, place] {
    if (GetSampleMap().GetId() == mapId) WorkOn(place, nullptr, 0);
  });
}

}  // namespace

void JoinSampleGarrison(const SLGMarchData& march, const TilePoint& place) { WorkOn(place, &march, 1); }
void LeaveSampleGarrison(const SLGMarchData& march, const TilePoint& place) { WorkOn(place, &march, -1); }

void RewardSampleFirstHolder(SLGBuilding& building) {
  constexpr int kFirstHolder = 110;
  const auto row = GetSLGBuildingCfgById(building.cfgId);
  if (building.firstClaimed || !row || row->strValue("reward").empty()) return;
  building.firstClaimed = true;
  MailSampleNews(kFirstHolder, row->strValue("name"), row->strValue("reward"));
}

// What troops do to the place where they stay: they defend a city, and build on what is their alliance's or tear down
// what is another's.
#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "host/clock.h"

namespace {

constexpr double kMaxHp = 1000, kSpeed = 5;  // hit points, and how many of them a second

// Brings the hit points up to date.
void Settle(SLGBuilding& building) {
  if (!building.owner || !building.occupier || building.occupier->speed <= 0) return;
  SLGOwner& owner = *building.owner;
  SLGOccupier& work = *building.occupier;
  const std::int64_t now = host::clocks.serverTime;
  const double done = work.speed * static_cast<double>(now - work.refreshedAt) / 1000;
  work.refreshedAt = now;
  owner.currHp = std::clamp(owner.currHp + (work.destroy ? -done : done), 0.0, owner.maxHp);
  owner.owned |= owner.currHp >= owner.maxHp;
  if (owner.currHp <= 0 && work.destroy) building.owner.reset();
}

// Gives how many seconds the work will take; 0 when there is none.
double Work(SLGBuilding& building, int marches, double power) {
  Settle(building);
  const std::int64_t own = GetSampleAllianceId();
  if (marches == 0) {
    if (building.occupier && building.occupier->alliId == own) building.occupier.reset();
    return 0;
  }
  if (!building.owner || building.owner->alliId == 0) building.owner = SLGOwner{.alliId = own, .maxHp = kMaxHp};
  const SLGOwner& owner = *building.owner;
  const bool isForeign = owner.alliId != own;
  const double left = isForeign ? owner.currHp : owner.maxHp - owner.currHp;
  building.occupier = SLGOccupier{.alliId = own,
                                  .marchCount = marches,
                                  .power = power,
                                  .speed = left > 0 ? kSpeed : 0,
                                  .destroy = isForeign,
                                  .refreshedAt = host::clocks.serverTime};
  return left / kSpeed;
}

}  // namespace

void WorkAtSamplePlace(const TilePoint& place) {
  const auto held = GetSampleMap().FindUnitAt(place);
  if (!held) return;
  SLGUnitData unit = *held;
  int marches = 0;
  double power = 0;
  for (const auto& march : GetSampleMap().GetMarches()) {
    if (!march->garrisoning || march->garrisoning->pos != place) continue;
    ++marches;
    power += static_cast<double>(march->power);
  }
  double seconds = 0;
  if (unit.city) {
    unit.city = MakeRef<SLGCity>(*unit.city);
    unit.city->defendCount = marches;
  } else if (const auto building = OpenSampleBuilding(unit); building && !unit.capitalBuilding && !unit.capitalCenter) {
    seconds = Work(*building, marches, power);
  } else {
    return;
  }
  const std::int64_t mapId = unit.mapId;
  SetSampleUnit(std::move(unit));
  if (seconds <= 0) return;
  server.After(seconds + 1, [mapId, place] {
    if (GetSampleMap().GetId() == mapId) WorkAtSamplePlace(place);
  });
}

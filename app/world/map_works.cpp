// What troops do to the place where they stay: they defend a city, build up their alliance's buildings, or tear down
// another's.
#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/mail.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "game/slg/slg_config.h"
#include "game/slg/unit_kinds.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr double kMaxHp = 1000, kSpeed = 5;  // hit points, and their change per second

bool IsInWork(const SLGBuilding& building) {
  return building.owner && building.occupier && building.occupier->speed > 0;
}

// Brings the hit points up to date.
void Settle(SLGBuilding& building) {
  if (!IsInWork(building)) return;
  SLGOwner& owner = *building.owner;
  SLGOccupier& work = *building.occupier;
  const std::int64_t now = host::clocks.serverTime;
  const double done = work.speed * static_cast<double>(now - work.refreshedAt) / 1000;
  work.refreshedAt = now;
  owner.currHp = std::clamp(owner.currHp + (work.destroy ? -done : done), 0.0, owner.maxHp);
  if (!owner.owned && owner.currHp >= owner.maxHp) {
    owner.owned = true;
    if (owner.alliId == GetSampleAllianceId()) {
      AddSampleMapPoints(GetSLGBuildingCfgById(building.cfgId)->doubleValue("area"));
    }
    RewardSampleFirstHolder(building, owner.alliId);
  }
  if (owner.currHp <= 0 && work.destroy) building.owner.reset();
}

// What there is to do for those who hold the place.
void Work(SLGBuilding& building) {
  if (!building.occupier) return;
  if (building.occupier->marchCount <= 0) return building.occupier.reset();
  SLGOccupier& work = *building.occupier;
  if (!building.owner || building.owner->alliId == 0) {
    building.owner = SLGOwner{.alliId = work.alliId, .maxHp = kMaxHp};
  }
  const SLGOwner& owner = *building.owner;
  work.destroy = owner.alliId != work.alliId;
  work.speed = (work.destroy ? owner.currHp > 0 : owner.currHp < owner.maxHp) ? kSpeed : 0;
  work.refreshedAt = host::clocks.serverTime;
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
  if (unit.city) {
    unit.city = MakeRef<SLGCity>(*unit.city);
    unit.city->defendCount = static_cast<int>(std::ranges::count_if(GetSampleMap().GetMarches(), [&](const auto& each) {
      return each->garrisoning && each->garrisoning->pos == place;
    }));
  } else if (unit.front) {
    unit.front = MakeRef<SLGFront>(*unit.front);
    if (march) unit.front->power = std::max(0.0, unit.front->power + change * march->power);
  } else if (const auto building = OpenSampleBuilding(unit)) {
    const bool isBuilt = !IsCapitalBuilding(unit);
    if (isBuilt) Settle(*building);
    if (march) CountIn(*building, *march, change);
    if (isBuilt) Work(*building);
  } else {
    return;
  }
  SetSampleUnit(std::move(unit));
}

bool IsDone(const SLGBuilding& building) {
  if (!IsInWork(building)) return false;
  const SLGOwner& owner = *building.owner;
  const SLGOccupier& work = *building.occupier;
  const double left = work.destroy ? owner.currHp : owner.maxHp - owner.currHp;
  return work.speed * static_cast<double>(host::clocks.serverTime - work.refreshedAt) / 1000 >= left;
}

// Bosses stay for some time, or until a fight that has begun by then.
bool IsOver(const SLGUnitData& unit) {
  const auto boss = GetSLGUnitKind(unit).monster;
  return boss && boss->lifetime && boss->lifetime->EndMillisecond() <= host::clocks.serverTime && !unit.battling;
}

// Others who gather or open a box leave when their time is over. The player's troops do so by themselves.
bool HasStrangerLeft(const SLGUnitData& unit) {
  const auto& deposit = unit.resource ? unit.resource : unit.box;
  const auto holder = deposit ? deposit->occupier : std::nullopt;
  return holder && holder->pid != server.player.id && holder->timing &&
         holder->timing->EndMillisecond() <= host::clocks.serverTime;
}

void Free(SLGUnitData unit) {
  Ref<SLGDeposit>& deposit = unit.resource ? unit.resource : unit.box;
  deposit = MakeRef<SLGDeposit>(*deposit);
  deposit->occupier.reset();
  unit.box ? RenewSampleUnit(unit) : SetSampleUnit(unit);
}

// Who has finished goes on to what follows: what was torn down is built up again, for its new owners.
void Watch() {
  constexpr double kEvery = 10;  // seconds
  EndSampleTasks();
  for (const auto& unit : GetSampleMap().FindUnits(IsOver)) {
    unit->placementBoss ? RemoveSampleUnit(unit->id) : RenewSampleUnit(*unit);
  }
  for (const auto& unit : GetSampleMap().FindUnits(HasStrangerLeft)) Free(*unit);
  if (GetSampleMap().GetKind() == "kvk") {
    const auto finished = GetSampleMap().FindUnits([](const SLGUnitData& unit) {
      const auto building = GetSLGKVKBuildingData(unit);
      return building && IsDone(*building);
    });
    for (const auto& unit : finished) WorkOn(unit->point, nullptr, 0);
  }
  server.After(kEvery, Watch);
}

const SampleWorldPart kWorks([] { server.After(1, Watch); });

}  // namespace

void JoinSampleGarrison(const SLGMarchData& march, const TilePoint& place) { WorkOn(place, &march, 1); }
void LeaveSampleGarrison(const SLGMarchData& march, const TilePoint& place) { WorkOn(place, &march, -1); }

void RewardSampleFirstHolder(SLGBuilding& building, std::int64_t alliance) {
  constexpr int kFirstHolder = 110;
  const auto row = GetSLGBuildingCfgById(building.cfgId);
  const bool isFirst = !std::exchange(building.firstClaimed, true) && alliance == GetSampleAllianceId();
  if (!isFirst || !row || row->strValue("reward").empty()) return;
  MailSampleNews(kFirstHolder, {row->strValue("name")}, row->strValue("reward"));
}

/*
 * Keeps the client's picture of the strategy map in gSLGData: it resets it, takes in batches of
 * units and queues battle effects. UpdatePartSLGUnit stores each unit in the cache and has
 * CheckSelfPoint look for the player's own city. Battle events are filtered against that cache and
 * the marches, so units must be stored before the battles that name them.
 */
#include "game/slg/data_slg.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/slg/enums.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// The footprint around a point farther away would overflow.
bool IsOnAnyMap(const TilePoint& tile) {
  constexpr int kFarthest = 10'000;  // tiles
  // Widened before abs, because the most negative value of a type has no positive counterpart in
  // it. The bound is inclusive: 10,000 passes, 10,001 doesn't.
  return std::abs(static_cast<std::int64_t>(tile.x)) <= kFarthest &&
         std::abs(static_cast<std::int64_t>(tile.y)) <= kFarthest;
}

}  // namespace

SLGData gSLGData;

void ClearSLGData() {
  gSLGData = SLGData();
  // Read after the reset, which would otherwise overwrite the player's stored choice with the
  // default.
  gSLGData.isWarning = PreferencesStore.getBoolForKey("game_show_slg_warning", true);
}

void ClearEnterSLGData() {
  // Must come first, as the next line empties the cache in which the city is looked up. If it
  // isn't found, the earlier leftCity stays.
  if (const auto city = GetSLGUnitById(gSLGData.selfUnitId.value_or(0))) gSLGData.leftCity = city;
  // Assigning through the base clears only the data of the stay; mapId, mapDesc, the troops and
  // the battle queues survive.
  static_cast<SLGStayData&>(gSLGData) = SLGStayData();
}

const SLGMapDesc* GetCurrentSLGMapDesc() {
  const auto found = gSLGData.mapDesc.find(gSLGData.mapId);
  return found == gSLGData.mapDesc.end() ? nullptr : &found->second;
}

// ---- Units ----

void UpdatePartSLGUnit(std::vector<Ref<SLGUnitData>> units, bool isPush) {
  gSLGData.forceUpdateUnits.clear();
  std::vector<Ref<SLGUnitData>> moved;
  std::erase_if(units, [](const Ref<SLGUnitData>& unit) { return !unit || !IsOnAnyMap(unit->point); });
  for (const Ref<SLGUnitData>& unit : units) {
    // This refers into a flat map, whose entries move when it grows, so it must not be used after
    // anything that may insert.
    Ref<SLGUnitData>& held = gSLGData.unitMapCache[unit->id];
    // Keeps the old record, which still has the former place, rather than the new one.
    if (held && held->point != unit->point) moved.push_back(held);
    held = unit;
    CheckSelfPoint(*unit);
    // A flag's file changes with every push.
    if (isPush && unit->type == SLGObjectType::kvkFlag) gSLGData.forceUpdateUnits.insert(unit->id);
  }
  gSLGData.deletePosUnits = std::move(moved);
  gSLGData.updateUnits = std::move(units);
}

bool IsForceUpdateSLGUnit(std::int64_t unitId) { return gSLGData.forceUpdateUnits.contains(unitId); }

Ref<SLGUnitData> GetSLGUnitById(std::int64_t unitId) { return FindRecord(gSLGData.unitMapCache, unitId); }

void CheckSelfPoint(const SLGUnitData& unit) {
  const auto own = DataPlayer.GetPlayerID();
  if (unit.type == SLGObjectType::shadowCity && unit.shadowCity && unit.shadowCity->pid == own) {
    gSLGData.selfShadowUnitId = unit.id;
  }
  if (unit.type != SLGObjectType::city || !unit.city || unit.city->pid != own) return;
  const std::int64_t unitId = unit.id;
  const auto desc = gSLGData.mapDesc.find(gSLGData.mapId);
  if (desc != gSLGData.mapDesc.end()) {
    // exchange stores the new place and returns the old one, so an unchanged place doesn't raise
    // the flag. An empty coord differs from any point, so the first known place raises it too.
    if (std::exchange(desc->second.coord, unit.point) != unit.point) gSLGData.isSelfMoveCity = true;
    PostEvent(EVENT_TYPE::e_event_type_slg_self_city_pos_update);
  }
  gSLGData.selfUnitId = unitId;
  PostEvent(EVENT_TYPE::e_event_type_slg_update_selfUnitId);
}

bool IsSLGUnitBattling(const SLGUnitData& unit) { return unit.battling.has_value(); }

Ref<SLGBuilding> GetSLGKVKBuildingData(const SLGUnitData& unit) {
  if (unit.type == SLGObjectType::kvkAlliBase) return unit.kvkAlliBase;
  if (unit.type == SLGObjectType::kvkFlag) return unit.kvkFlag;
  if (unit.type == SLGObjectType::kvkDoor) return unit.kvkDoor;
  if (unit.type == SLGObjectType::kvkFront) return unit.kvkFront;
  if (unit.type == SLGObjectType::capitalBuilding) return unit.capitalBuilding;
  if (unit.type == SLGObjectType::capitalCenter) return unit.capitalCenter;
  // Every type not listed above ends here, so callers should test the kind first, as
  // UpdateKVKBuildingReinforce does.
  return unit.kvkThrone;
}

void UpdateKVKBuildingReinforce(std::int64_t unitId, bool destroy) {
  const Ref<SLGUnitData> unit = GetSLGUnitById(unitId);
  if (!unit || !IsKvkBuilding(*unit)) return;
  const Ref<SLGBuilding> building = GetSLGKVKBuildingData(*unit);
  // Changes the shared record in place, so the next lookup of the unit shows it. Shelling stops at
  // 0.
  if (building) building->strengthen = destroy ? std::max(0, building->strengthen - 1) : building->strengthen + 1;
}

// ---- Battles ----

void UpdateSLGBattleEvent(const SLGBattleEvent& event) {
  constexpr std::size_t kMostHurts = 1000;
  const auto isKnown = [](std::int64_t id) { return GetSLGUnitById(id) || GetSLGMarchById(id); };
  for (SLGBattleObj entry : event.obj) {
    if (!isKnown(entry.objId)) continue;
    entry.tgtUnitId = event.tgtUnitId;
    gSLGData.battleObj.push_back(entry);
  }
  for (SLGBattleHurt entry : event.hurt) {
    if (!isKnown(entry.objId)) continue;
    // In the simple mode only hurts of the player's own marches pass; an object that isn't a march
    // is dropped too.
    if (gSLGData.easyMode) {
      const Ref<SLGMarchData> march = GetSLGMarchById(entry.objId);
      if (!march || !march->player || march->senderId != DataPlayer.GetPlayerID()) continue;
    }
    entry.tgtUnitId = event.tgtUnitId;
    gSLGData.battleHurt.push_back(entry);
  }
  // They wait until the player comes near enough to see them.
  while (gSLGData.battleHurt.size() > kMostHurts) gSLGData.battleHurt.pop_front();
}

// Holds a single result: a newer one replaces one that hasn't been taken yet.
void UpdateSLGBattleResult(const SLGBattleResult& result) { gSLGData.battleResult = result; }

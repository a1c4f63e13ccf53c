// News of units, and those that wait to be shown.
#include "game/slg/windows/map/units.h"

#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/slg/enums.h"
#include "game/slg/unit_kinds.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/data/player.h"

namespace {

bool IsContested(const SLGUnitData& unit) { return unit.kvkAlliBase || IsWarBuilding(unit); }

// Whether its looks change with time: a shield only disappears.
bool IsTimed(const SLGUnitData& unit) {
  if (unit.city) return unit.city->protecting && unit.city->protecting->EndSecond() < ServerSeconds();
  const Ref<SLGMonster> monster = GetSLGUnitKind(unit).monster;
  return monster && monster->lifetime;
}

// Whether the record of the unit's player has been replaced.
bool HasOtherOwner(const MapObject& object) {
  const std::int64_t ownerId = GetSLGUnitOwnerId(*object.unit);
  if (ownerId == 0) return false;
  const auto owner = gSLGData.player.find(ownerId);
  return owner != gSLGData.player.end() && owner->second != object.owner;
}

// The server needn't send the player himself. What is shown of him then comes from his profile, which changes silently.
bool IsOfUnsentPlayer(const SLGUnitData& unit) {
  const std::int64_t ownerId = GetSLGUnitOwnerId(unit);
  return ownerId != 0 && ownerId == DataPlayer.GetPlayerID() && !gSLGData.player.contains(ownerId);
}

// Whether the unit may look different by now. Every view checks this for all visible units, though few have changed.
bool IsStale(const MapObject& object, const SLGUnitData& unit) {
  return object.unit.get() != &unit || IsContested(unit) || IsTimed(unit) || HasOtherOwner(object) ||
         IsOfUnsentPlayer(unit);
}

void SetPlace(const Ref<Node>& node, const Point& place, int down) {
  node->setPosition(place);
  if (down != 0) node->setLocalZOrder(node->getLocalZOrder() + down);
}

}  // namespace

// ---- News ----

void MapUnits::RemoveUnitsPosCache(const std::vector<Ref<SLGUnitData>>& removePosUnits) {
  for (const Ref<SLGUnitData>& unit : removePosUnits) {
    if (unitMap.contains(unit->id) || preUnitMap.contains(unit->id)) DeleteOneObjTilePos(*unit);
  }
}

void MapUnits::UpdatePartUnits(const std::vector<Ref<SLGUnitData>>& updateUnits) {
  for (const Ref<SLGUnitData>& unit : updateUnits) AddPreObject(unit);
}

void MapUnits::CheckCurUnits() {
  std::vector<std::int64_t> shown;
  shown.reserve(unitMap.size());
  for (const auto& [id, object] : unitMap) shown.push_back(id);
  // After a change of alliance everything looks different, as at another level.
  const bool isOtherCorps = std::exchange(shownCorpsId, gCorpsData.corpsId) != gCorpsData.corpsId;
  for (const std::int64_t id : shown) {
    if (!gSLGData.checkCurUnitIdMap.contains(id)) {
      RemoveUnitByUnitId(id);
      continue;
    }
    const auto unit = gSLGData.unitMapCache.find(id);
    const auto object = unitMap.find(id);
    if (unit == gSLGData.unitMapCache.end() || object == unitMap.end()) continue;
    if (isOtherCorps || IsStale(object->second, *unit->second) || LacksPlate(*unit->second) ||
        !KeepsItsLook(object->second)) {
      UpdateOneUnit2(unit->second);
      continue;
    }
    if (!spawnPoolObjTile.HoldsAll(object->second.claim)) {  // other units have taken its tiles meanwhile
      object->second.claim = UpdateOneObjTilePos(unit->second);
    }
    // Its attacker may have come since.
    if (unit->second->battling && !marches.HasUnitBattleHead(object->second)) marches.AddUnitBattleHead(*unit->second);
  }
  if (isOtherCorps) {
    hiddenUnits.clear();
    marches.ForgetLooks();  // who is an ally decides how a march looks, and from where it shows
    marches.ForgetTips();
  }
  for (const std::int64_t id : gSLGData.checkCurUnitIdMap) {  // some were hidden, and aren't sent again
    if (unitMap.contains(id) || preUnitMap.contains(id)) continue;
    int& triedAt = hiddenUnits[id];  // once per level, because a damaged record would fail in each view
    if (std::exchange(triedAt, stage.GetLevel()) != stage.GetLevel()) AddPreObject(GetSLGUnitById(id));
  }
}

void MapUnits::UpdatePlayers() {
  std::vector<Ref<SLGUnitData>> changed;
  for (const auto& [unitId, object] : unitMap) {
    if (HasOtherOwner(object) && !preUnitMap.contains(unitId))
      changed.push_back(object.unit);  // otherwise a newer record is waiting
  }
  UpdatePartUnits(changed);
}

// Any of them may have a radar task's mark.
void MapUnits::UpdateRadarMarks() {
  for (const auto& [unitId, object] : unitMap) AddPreObject(GetSLGUnitById(unitId));
}

void MapUnits::RemoveUnitIds() {
  for (const std::int64_t id : std::vector(gSLGData.removedUnitIds)) RemoveUnitByUnitId(id);
}

const MapObject* MapUnits::Find(std::int64_t unitId) const {
  const auto found = unitMap.find(unitId);
  return found == unitMap.end() ? nullptr : &found->second;
}

// ---- Those that wait ----

void MapUnits::ShowPendingUnits() {
  constexpr std::int64_t kBudget = 1000;  // µs, but at least one unit
  const std::int64_t start = preUnitMap.empty() ? 0 : host::clocks.ProcessorTime();
  while (!preUnitMap.empty()) {
    const Ref<SLGUnitData> unit = preUnitMap.begin()->second;
    // A unit that fails leaves the queue, too; otherwise those after it would never be shown.
    host::Guarded("a unit of the map", [&] { UpdateOneUnit2(unit); });
    const auto pending = preUnitMap.find(unit->id);
    if (pending != preUnitMap.end()) DeletePreObject(Ref<SLGUnitData>(pending->second));
    if (host::clocks.ProcessorTime() - start >= kBudget) return;
  }
}

// ---- One unit ----

void MapUnits::UpdateOneUnit2(Ref<SLGUnitData> unit) {
  if (!unit || unit->type.empty()) return;
  if (const auto found = unitMap.find(unit->id); found != unitMap.end()) {
    const bool isOtherOwner = HasOtherOwner(found->second);
    found->second.objType = unit->type;
    UpdateOneUnit(unit);
    marches.AddUnitBattleHead(*unit);
    const auto updated = unitMap.find(unit->id);
    if (isOtherOwner && updated != unitMap.end()) UpdateOwnersLook(updated->second);
  } else {
    CreateOrUpdateOneObject(unit);
  }
  // The march's target has appeared, or was redrawn.
  if (unit->battling) marches.UpdateMarchBattle({unit->battling->objId});
  if (const auto found = unitMap.find(unit->id); found != unitMap.end()) {
    found->second.owner = GetSLGPlayerById(GetSLGUnitOwnerId(*unit));
  }
}

void MapUnits::UpdateOneUnit(const Ref<SLGUnitData>& unit) {
  const auto found = unitMap.find(unit->id);
  if (found == unitMap.end()) return;
  MapObject& object = found->second;
  const int down = object.unit ? unit->point.y - object.unit->point.y : 0;  // units further down cover the others
  object.unit = unit;
  DeleteOneObjTilePos(*unit);
  const Point place = UnitToMapPos(*unit);
  SetPlace(object.node, place, down);

  const bool isMoving = gSLGData.isSelfMoveCity && GetSLGUnitOwnerId(*unit) == DataPlayer.GetPlayerID();
  const bool isOwnMove = isMoving && unit->type == SLGObjectType::city;
  if (isOwnMove) object.node->playAnimation("ui_build_down");
  if (unit->type == SLGObjectType::shadowCity) {
    if (isMoving) {
      object.node->playAnimation("placeholder");
    } else {
      object.node->playLoop("placeholder");
    }
  }
  if (const Ref<Node> plate = overlays.FindOverlay(Overlay::unitMapName, unit->id)) SetPlace(plate, place, down);
  object.claim = UpdateOneObjTilePos(unit);

  if (!IsSLGUnitBattling(*unit)) marches.ClearBattleHead(unit->id);
  CreateOrUpdateOneObject(unit, isOwnMove || IsForceUpdateSLGUnit(unit->id));  // `object` may be gone now
  if (isOwnMove) gSLGData.isSelfMoveCity = false;
}

Point MapUnits::UnitToMapPos(const SLGUnitData& unit) const {
  constexpr std::string_view kLower[] = {
      SLGObjectType::assembleMonster, SLGObjectType::kvkAlliBase,   SLGObjectType::kvkFlag, SLGObjectType::kvkFront,
      SLGObjectType::capitalBuilding, SLGObjectType::capitalCenter, SLGObjectType::front,   SLGObjectType::alliFront};
  auto [position, block] = stage.TileToMapPos(unit.point);
  if (Holds(kLower, unit.type)) position.y -= block.height / 20;  // half a tile
  return position;
}

// Bars took the place of its plate, and it isn't under attack any more.
bool MapUnits::LacksPlate(const SLGUnitData& unit) const {
  if (!marches.FindBattleHead(unit.id)) return false;  // cheaper than its plate, and most units have none
  if (unit.battling && marches.Find({unit.battling->objId})) return false;
  const Ref<Node> plate = overlays.FindOverlay(Overlay::unitMapName, unit.id);
  return plate && !plate->isVisible();
}

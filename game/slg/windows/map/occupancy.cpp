// Who stands on which tile, units that are waiting to be shown, and units that leave.
#include "game/slg/enums.h"
#include "game/slg/windows/map/units.h"

// ---- Tiles ----

TileClaim MapUnits::UpdateOneObjTilePos(const Ref<SLGUnitData>& unit) {
  return spawnPoolObjTile.Claim(DataSLGCreateUnit::GetObjAllTilePos(*unit), {.unit = unit});
}

void MapUnits::DeleteOneObjTilePos(const SLGUnitData& unit) {
  spawnPoolObjTile.Free(DataSLGCreateUnit::GetObjAllTilePos(unit));
}

void MapUnits::DeleteOneObjTilePosByUnitId(std::int64_t unitId) {
  if (const Ref<SLGUnitData> unit = GetSLGUnitById(unitId)) DeleteOneObjTilePos(*unit);
}

Ref<SLGUnitData> MapUnits::FindAt(const TilePoint& tile) const {
  const SLGTileHolder* holder = spawnPoolObjTile.At(tile.x, tile.y);
  return holder ? holder->unit : nullptr;
}

// ---- Units that wait ----

void MapUnits::AddPreObject(const Ref<SLGUnitData>& unit) {
  // The map's own decorations are those of its layout; the server's are never shown.
  if (!unit || unit->type == SLGObjectType::decoration) return;
  preUnitMap[unit->id] = unit;
  UpdateOneObjTilePos(unit);
}

void MapUnits::DeletePreObject(const Ref<SLGUnitData>& unit) {
  if (!unit || unit->type == SLGObjectType::decoration) return;
  const std::int64_t unitId = unit->id;
  preUnitMap.erase(unitId);
  if (!unitMap.contains(unitId)) DeleteOneObjTilePosByUnitId(unitId);  // otherwise the tiles belong to its object now
}

// ---- Units that go ----

void MapUnits::RemoveUnitByUnitId(std::int64_t unitId) {
  if (const auto pending = preUnitMap.find(unitId); pending != preUnitMap.end()) {
    DeletePreObject(Ref<SLGUnitData>(pending->second));
  }
  overlays.RemoveOverlays(unitId);
  marches.ClearBattleHead(unitId);
  DeleteOneObjTilePosByUnitId(unitId);
  RemoveUnitObjByUnitId(unitId);
  hiddenUnits.erase(unitId);
}

void MapUnits::RemoveUnitObjByUnitId(std::int64_t unitId) {
  const auto found = unitMap.find(unitId);
  if (found == unitMap.end()) return;
  stage.RemoveAnim(found->second.node);
  unitMap.erase(found);
}

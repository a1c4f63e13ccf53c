// The units on the map, as objects. An object is made when its unit comes into view, and refreshed if it may look
// different.
//
//   units.cpp      news of units, and those that wait to be shown
//   occupancy.cpp  who stands on which tile; units that leave
//   objects.cpp    what a unit looks like at each detail level
#pragma once

#include <cstdint>
#include <vector>

#include "game/slg/windows/map/map_object.h"
#include "game/slg/windows/map/marches.h"
#include "game/slg/windows/map/overlays.h"
#include "game/slg/windows/map/stage.h"

class MapUnits {
 public:
  MapUnits(MapStage& stage, MapTiles& tiles, MapById<MapObject>& unitMap, MapOverlays& overlays, MapMarches& marches)
      : stage(stage), spawnPoolObjTile(tiles), unitMap(unitMap), overlays(overlays), marches(marches) {}

  // ---- News ----

  void UpdatePartUnits(const std::vector<Ref<SLGUnitData>>& updateUnits);  // they show within the next frames
  void RemoveUnitsPosCache(const std::vector<Ref<SLGUnitData>>& removePosUnits);
  void RemoveUnitIds();
  void CheckCurUnits();  // with each view
  void UpdatePlayers();  // of units whose owner has changed
  void UpdateRadarMarks();
  void UpdateSelfCastleSkin();

  void ShowPendingUnits();   // each frame
  void UpdateObjectScale();  // with the zoom

  const MapObject* Find(std::int64_t unitId) const;      // null: it waits, is hidden, or isn't there
  Ref<SLGUnitData> FindAt(const TilePoint& tile) const;  // also one that waits

 private:
  void UpdateOneUnit2(Ref<SLGUnitData> unit);  // makes or refreshes its object
  void UpdateOneUnit(const Ref<SLGUnitData>& unit);
  Point UnitToMapPos(const SLGUnitData& unit) const;  // where its object stands
  bool LacksPlate(const SLGUnitData& unit) const;

  // occupancy.cpp
  TileClaim UpdateOneObjTilePos(const Ref<SLGUnitData>& unit);  // claims its footprint
  void DeleteOneObjTilePos(const SLGUnitData& unit);
  void DeleteOneObjTilePosByUnitId(std::int64_t unitId);
  void AddPreObject(const Ref<SLGUnitData>& unit);
  void DeletePreObject(const Ref<SLGUnitData>& unit);
  void RemoveUnitByUnitId(std::int64_t unitId);  // with all that is drawn for it
  void RemoveUnitObjByUnitId(std::int64_t unitId);

  // objects.cpp
  // Shows a unit at the present detail level, unless that hides it, or brings its object up to date.
  void CreateOrUpdateOneObject(const Ref<SLGUnitData>& unit, bool isForceUpdate = false);
  void RefreshObject(const MapObject& object);
  bool KeepsItsLook(MapObject& object) const;      // at the present detail level, if its unit hasn't changed
  void UpdateOwnersLook(const MapObject& object);  // of a city, when a newer record of its owner has come
  void UpdateKVKBuildingSkin(const MapObject& object);

  MapStage& stage;
  MapTiles& spawnPoolObjTile;
  MapById<MapObject>& unitMap;
  MapOverlays& overlays;
  MapMarches& marches;
  MapById<Ref<SLGUnitData>> preUnitMap;  // units waiting to be shown; they already have their tiles
  MapById<int> hiddenUnits;              // units without an object, with the detail level tried last
  std::int64_t shownCorpsId = 0;         // the player's alliance when all units were last brought up to date
  double scaledZoom = 0;                 // that objects are scaled for
};

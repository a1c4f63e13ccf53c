/*
 * Builds the map window and feeds it units through gSLGData, as the game's data would. The
 * constructor sets up the player, his alliance and two others, one inside it and one outside.
 * OpenMap has to run before Show, Remove or UnitAt, which all work on the window.
 */
#include "tests/game/slg/map_window_fixture.h"

#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "host/data/player.h"

MapWindowTest::MapWindowTest() {
  ClearSLGData();
  DataPlayer.id = gPlayerData.playerInfo.playerId = kOwn;
  gCorpsData.corpsId = kCorps;
  gSLGData.player = {{kFriend, MakeRef(PlayerSimpleRecord{.playerId = kFriend, .alliId = kCorps})},
                     {kStranger, MakeRef(PlayerSimpleRecord{.playerId = kStranger, .alliId = 6})}};
}

void MapWindowTest::OpenMap(int scene) {
  EnterScene(scene);
  const bool isCapital = scene == SCENE_TYPE::SCENE_SLG_CAPITAL;
  gSLGData.isCapital = isCapital;
  window = MakeRef<WindowSLGUnionMap>();
  window->InitUI();
  window->OnOpenWindow({});
}

Ref<SLGUnitData> MapWindowTest::City(std::int64_t id, std::int64_t owner, TilePoint point) {
  const auto unit = Unit(id, SLGObjectType::city, point);
  unit->city = MakeRef(SLGCity{.pid = owner});
  return unit;
}

Ref<SLGUnitData> MapWindowTest::Resource(std::int64_t id, TilePoint point, std::int64_t gatherer) {
  const auto unit = Unit(id, SLGObjectType::resource, point);
  unit->resource = MakeRef(SLGDeposit{.cfgId = 1});
  // Without a gatherer the occupier stays unset, which differs from one with pid 0.
  if (gatherer != 0) unit->resource->occupier = SLGOccupier{.pid = gatherer};
  return unit;
}

// The unit enters the cache, then the queue, and gets its object only from ShowPendingUnits, so
// the result is complete on return.
const MapObject* MapWindowTest::Show(const Ref<SLGUnitData>& unit) {
  gSLGData.unitMapCache[unit->id] = unit;
  window->units.UpdatePartUnits({unit});
  window->units.ShowPendingUnits();
  return window->units.Find(unit->id);
}

void MapWindowTest::Remove(std::int64_t unitId) {
  // The list is replaced, so only this unit goes.
  gSLGData.removedUnitIds = {unitId};
  window->units.RemoveUnitIds();
}

std::int64_t MapWindowTest::UnitAt(int x, int y) const {
  const Ref<SLGUnitData> unit = window->units.FindAt({x, y});
  return unit ? unit->id : 0;
}

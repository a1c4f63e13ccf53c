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
  gSLGData.player = {{kFriend, MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = kFriend, .alliId = kCorps})},
                     {kStranger, MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = kStranger, .alliId = 6})}};
}

void MapWindowTest::OpenMap(int scene) {
  EnterScene(scene);
  const bool isCapital = scene == SCENE_TYPE::SCENE_SLG_CAPITAL;
  gSLGData.isCapital = isCapital;
  window = MakeRef<WindowSLGUnionMap>();
  window->TileNum = isCapital ? 410 : 110;
  window->map = TiledMap::create(isCapital ? "map_basetile_capital_2.tmx" : "map_basetile_union.tmx");
  window->GetUILayer()->addChild(window->map);
  window->lineNode = Node::create();
  window->marchNode = Node::create();
  for (const Ref<Node>& layer : {window->lineNode, window->marchNode}) window->map->addChild(layer);
  window->mapViewCfg = TD.getTable("ct_slg_hv_setting").row(1);
  window->InitDecorationData();
}

Ref<SLGUnitData> MapWindowTest::Unit(std::int64_t id, std::string_view type, TilePoint point) {
  const auto unit = MakeRef<SLGUnitData>();
  unit->id = id;
  unit->type = type;
  unit->point = point;
  return unit;
}

Ref<SLGUnitData> MapWindowTest::City(std::int64_t id, std::int64_t owner, TilePoint point) {
  const auto unit = Unit(id, SLGObjectType::city, point);
  unit->city = MakeRef<SLGCity>(SLGCity{.pid = owner});
  return unit;
}

Ref<SLGUnitData> MapWindowTest::Resource(std::int64_t id, TilePoint point, std::int64_t gatherer) {
  const auto unit = Unit(id, SLGObjectType::resource, point);
  unit->resource = MakeRef<SLGDeposit>(SLGDeposit{.cfgId = 1});
  if (gatherer != 0) unit->resource->occupier = SLGOccupier{.pid = gatherer};
  return unit;
}

MapObject& MapWindowTest::Show(const Ref<SLGUnitData>& unit, const std::string& viewParam) {
  gSLGData.unitMapCache[unit->id] = unit;
  MapObject& object = window->unitMap[unit->id];
  object = {.node = window->GetAnimByName("slg_map_thing.ani"),
            .objType = unit->type,
            .mapViewIdx = window->mapViewIdx,
            .viewParam = viewParam,
            .claim = window->UpdateOneObjTilePos(unit),
            .unit = unit};
  object.node->setPosition(window->UnitToMapPos(*unit));
  window->map->addChild(object.node, 10000 + unit->point.y);
  return object;
}

std::int64_t MapWindowTest::UnitAt(int x, int y) const {
  const SLGTileHolder* holder = window->spawnPoolObjTile.At(x, y);
  return holder && holder->unit ? holder->unit->id : 0;
}

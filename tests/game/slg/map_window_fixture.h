// The map's window by itself, for tests of what it does with units and decorations.
#pragma once

#include <cstdint>
#include <string_view>

#include "game/slg/windows/map/slg_map.h"
#include "tests/game/slg/map_fixture.h"

class MapWindowTest : public GameTest {
 protected:
  static constexpr std::int64_t kOwn = 7, kFriend = 8, kStranger = 9, kCorps = 5;

  MapWindowTest();
  // Builds the window for a kind of map.
  void OpenMap(int scene = SCENE_TYPE::SCENE_SLG_UNION);

  static Ref<SLGUnitData> City(std::int64_t id, std::int64_t owner, TilePoint point);
  static Ref<SLGUnitData> Resource(std::int64_t id, TilePoint point, std::int64_t gatherer = 0);
  // Tells the map of a unit, and lets its object appear or change. Null: none shows it.
  const MapObject* Show(const Ref<SLGUnitData>& unit);
  void Remove(std::int64_t unitId);
  // The unit on a tile; 0: none.
  std::int64_t UnitAt(int x, int y) const;

  Ref<WindowSLGUnionMap> window;
};

// The map's window by itself, for tests of what it does with units and decorations.
#pragma once

#include <cstdint>
#include <string>

#include "game/slg/windows/map/slg_map.h"
#include "tests/fixture.h"

class MapWindowTest : public GameTest {
 protected:
  static constexpr std::int64_t kOwn = 7, kFriend = 8, kStranger = 9, kCorps = 5;

  MapWindowTest();
  // Builds the window for a kind of map.
  void OpenMap(int scene = SCENE_TYPE::SCENE_SLG_UNION);

  static Ref<SLGUnitData> Unit(std::int64_t id, std::string_view type, TilePoint point);
  static Ref<SLGUnitData> City(std::int64_t id, std::int64_t owner, TilePoint point);
  static Ref<SLGUnitData> Resource(std::int64_t id, TilePoint point, std::int64_t gatherer = 0);
  // An object for a unit, as if it had been dressed at this level.
  MapObject& Show(const Ref<SLGUnitData>& unit, const std::string& viewParam = "default");
  // The unit on a tile; 0: none.
  std::int64_t UnitAt(int x, int y) const;

  Ref<WindowSLGUnionMap> window;
};

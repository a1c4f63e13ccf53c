/*
 * Checks the arithmetic that turns tiles into places on the map, and screen points back into
 * tiles. The fixture prepares one union map window with InitUI, and the cases call that window and
 * its stage directly. The camera is moved by posting an event and letting the window follow it,
 * before any screen point is read.
 */
#include <cmath>
#include <limits>

#include "game/common/events.h"
#include "game/slg/march_way.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/commands.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

class MapCoordinatesTest : public GameTest {
 protected:
  MapCoordinatesTest() {
    EnterScene(SCENE_TYPE::SCENE_SLG_UNION);
    window->InitUI();
  }
  Ref<WindowSLGUnionMap> window = MakeRef<WindowSLGUnionMap>();
};

TEST_F(MapCoordinatesTest, ATileStandsInTheMiddleOfItsDiamond) {
  constexpr double kWidth = 340, kHeight = 240;  // of a block
  struct Case {
    double x, y;
    bool isFloat;
    Point expected;
  };
  const Point top{1700, 2400};  // the corner of block (0, 0)
  // The middle of tile (0, 0) is 1700 + 170 = 1870 and 2400 + 228 = 2628. From there each step of
  // x - y adds 17 across and each step of x + y takes 12 off the height. Without isFloat, (12.7,
  // 3.2) counts as (12, 3), so 9 and 15 steps; with it, 9.5 and 15.9.
  const Case cases[] = {
      {0, 0, false, {top.x + 0.5 * kWidth, top.y + 0.95 * kHeight}},
      {12.7, 3.2, false, {1870 + 0.05 * kWidth * 9, 2628 - 0.05 * kHeight * 15}},
      {12.7, 3.2, true, {1870 + 0.05 * kWidth * 9.5, 2628 - 0.05 * kHeight * 15.9}},
      {-1, 0, false, {1870 - 0.05 * kWidth, 2628 + 0.05 * kHeight}},
      {10, 0, false, {1870 + 0.05 * kWidth * 10, 2628 - 0.05 * kHeight * 10}},
      {9, 0, false, {1870 + 0.05 * kWidth * 9, 2628 - 0.05 * kHeight * 9}},
  };
  for (const Case& item : cases) {
    const TilePlace place = window->stage.TileToMapPos(item.x, item.y, item.isFloat);
    EXPECT_NEAR(place.position.x, item.expected.x, 1e-6) << item.x << " " << item.y;
    EXPECT_NEAR(place.position.y, item.expected.y, 1e-6) << item.x << " " << item.y;
    EXPECT_EQ(place.block, (Size{kWidth, kHeight}));
  }
}

TEST_F(MapCoordinatesTest, TheScreenLeadsBackToTheTile) {
  event_scene_camera camera;
  camera.m_bInSLG = true;
  camera.m_nModifyFlag = 3;
  camera.m_fCameraZoom = 0.4;
  camera.m_posBase = {0, -12};  // centres tile (54, 54)
  PostEvent(camera.Make());
  window->FollowCamera();  // it isn't open
  const Point middle = window->GetScreenCenter();
  EXPECT_EQ(window->stage.ScreenToTilePos(middle), (TilePoint{54, 54}));
  EXPECT_NEAR(window->stage.ScreenToTilePosFloat(middle).x, 54.5, 1e-9);
  // (-4, 130) lies off the map and still comes back unchanged, so this conversion must not clamp.
  for (const TilePoint& tile : {TilePoint{54, 54}, {12, 3}, {109, 0}, {-4, 130}}) {
    const Point screen = window->TileToScreen({static_cast<double>(tile.x), static_cast<double>(tile.y)});
    EXPECT_EQ(window->stage.ScreenToTilePos(screen), tile);
  }
}

TEST_F(MapCoordinatesTest, TilesAreKeptOnTheMap) {
  // With 1 as second argument, x is held between 1 and 108.
  EXPECT_EQ(window->stage.CheckTileXValid(0, 1), 1);
  EXPECT_EQ(window->stage.CheckTileXValid(200, 1), 108);
  EXPECT_EQ(window->stage.CheckTileYValid(-3), 0);
}

// The server may send a march or the camera anywhere.
TEST_F(MapCoordinatesTest, TilesFarBeyondTheMapAreNoTrouble) {
  const TilePoint first{std::numeric_limits<int>::min(), 0}, last{std::numeric_limits<int>::max(), 0};
  // The difference is 2^32 - 1, more than an int holds, so it must not be taken in int.
  EXPECT_DOUBLE_EQ(GetTileDistance(first, last), 4'294'967'295);
  const Point middle = window->GetScreenCenter();
  for (const TilePoint& tile : {first, last}) {
    const Point place = window->stage.TileToMapPos(tile).position;
    EXPECT_TRUE(std::isfinite(place.x));
    EXPECT_TRUE(std::isfinite(place.y));
    const Point screen = window->TileToScreen({static_cast<double>(tile.x), static_cast<double>(tile.y)});
    EXPECT_EQ(window->stage.ScreenToTilePos(screen).x < window->stage.ScreenToTilePos(middle).x, tile == first);
  }
}

}  // namespace

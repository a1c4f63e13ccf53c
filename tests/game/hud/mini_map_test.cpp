/*
 * Checks when the mini-map is visible and how it translates between tiles and its own units.
 * Zoom() sets the camera's scale and lets the HUD notice it. Below the threshold the mini-map
 * takes the place of the resources bar. Marks go from tiles to points when an event is posted, and
 * a touch goes from a point back to a tile, which is left in gSLGData for the camera.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/guide/scenes.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/slg/data_slg.h"
#include "host/host.h"
#include "host/scene.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

class MiniMapTest : public HudTest {
 protected:
  MiniMapTest() {
    // The threshold is in ten-thousandths: 2500 means a scale of 0.25.
    Config("ct_battle_config", "id,value\n290,2500");
    gSLGData.mapId = 1;
  }

  void Zoom(double scale) {
    GetCurGame()->SetCamera({}, scale, 0);
    Step(2);
  }
  Ref<Node> Map(const char* part) const { return Part("mini_map_anim")->At(std::string("map/") + part); }
};

TEST_F(MiniMapTest, ItShowsWhileTheCameraIsFar) {
  Show(SCENE_TYPE::SCENE_SLG_KVK);
  // The limit itself still counts as near; the camera has to be below it.
  Zoom(0.25);  // at the threshold
  EXPECT_FALSE(Part("mini_map_anim")->isVisible());
  EXPECT_TRUE(GetResourcesBar()->isVisible());
  Zoom(0.2499);
  EXPECT_TRUE(Part("mini_map_anim")->isVisible());
  EXPECT_FALSE(GetResourcesBar()->isVisible());
  EXPECT_EQ(Part("mini_map_anim")->getSkin(), "kvk");
  EXPECT_EQ(hud->root->getCurrentAnimation(), "kvk1");
  EXPECT_DOUBLE_EQ(Map("view")->getScaleX(), 0.8);
  Open("pay_mall");
  Open(ResourceBarParam{.frontWindowId = 930});  // a window that sells something shows what the player has
  EXPECT_TRUE(GetResourcesBar()->isVisible());
  // The camera is still far, so the bar hides again as soon as the shop no longer needs it.
  Close("pay_mall");
  EXPECT_FALSE(GetResourcesBar()->isVisible());
  Zoom(0.15);
  EXPECT_DOUBLE_EQ(Map("view")->getScaleX(), 0.85);
  Zoom(0.3);
  EXPECT_FALSE(Part("mini_map_anim")->isVisible());
  EXPECT_TRUE(GetResourcesBar()->isVisible());
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  // Far below the threshold, but this kind of map has no mini-map.
  Zoom(0.1);
  EXPECT_FALSE(Part("mini_map_anim")->isVisible());
}

TEST_F(MiniMapTest, ItTellsPlacesAndTakesThem) {
  Show(SCENE_TYPE::SCENE_SLG_KVK);
  const struct {
    TilePoint tile;
    // A tile takes 98 / 350 units, and y runs the other way. Tile 0 gives x = 0 - 49 = -49 and y =
    // 49 - 0 = 49, tile 175 the middle.
    Point point;
  } places[] = {{{175, 175}, {0, 0}}, {{0, 0}, {-49, 49}}, {{350, 350}, {49, -49}}};
  for (const auto& [tile, point] : places) {
    gSLGData.mapDesc[1].coord = tile;
    gSLGData.centerTile = tile;
    gSLGData.memberPos[7] = tile;
    PostEvent(e_event_type_slg_update_mini_map);
    PostEvent(e_event_type_slg_update_mini_map_member);
    for (const Ref<Node>& mark : {Map("city"), Map("view"), Map("members")->getChildren()[0]}) {
      EXPECT_NEAR(mark->getPosition().x, point.x, 1e-9);
      EXPECT_NEAR(mark->getPosition().y, point.y, 1e-9);
    }
  }
  // The same member was placed three times, so its mark has to be moved and not added again.
  EXPECT_EQ(Map("members")->getChildren().size(), 1u);

  std::optional<JumpTileParam> jump;
  EventManager.Listen(e_event_type_slg_move_camera_to_tile, [&](const Event&) { jump = gSLGData.jumpTileParam; });
  // The mini-map must be visible to be touched.
  Zoom(0.1);
  const struct {
    // Touches count from the lower left corner of the button. For {1, 97}, x is 1 * 350 / 98 =
    // 3.57 and y is (98 - 97) * 350 / 98 = 3.57.
    Point touch;
    double x, y;
  } touches[] = {{{1, 97}, 3.57, 3.57}, {{49, 49}, 175, 175}, {{97, 1}, 346.43, 346.43}};
  for (const auto& [touch, x, y] : touches) {
    // Emptied each time, so that an earlier jump can't pass for the answer to this touch.
    jump.reset();
    EXPECT_EQ(host::TouchPoint(Map("xiaotu_button")->convertToWorldSpace(touch)), 200);
    ASSERT_TRUE(jump);
    EXPECT_NEAR(jump->tileX, x, 0.01);
    EXPECT_NEAR(jump->tileY, y, 0.01);
    EXPECT_FALSE(jump->scale);
  }
}

}  // namespace

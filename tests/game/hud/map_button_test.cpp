/*
 * Checks the button that leads from the city to the map and back. In the city its look depends on
 * whether the map is unlocked, on a map on whether the own city is in view. The tests change
 * DataPlayer or gSLGData, post the event that makes the HUD read them, and then look at the skin
 * or tap.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/slg/data_slg.h"
#include "game/slg/map_messages.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

TEST_F(HudTest, TheMapButtonLeadsThereAndHome) {
  // The map opens at player level 20, so 19 and 20 are the two sides of the limit.
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n30,1,1,20");
  Show();
  EXPECT_EQ(Part("slg_anim")->getSkin(), "slg_enter_off");
  DataPlayer.level = 20;
  LookAnew();
  EXPECT_EQ(Part("slg_anim")->getSkin(), "slg_enter");
  DataPlayer.level = 19;
  Show();
  EXPECT_FALSE(Part("situation_anim")->isVisible());
  DataPlayer.level = 20;
  // The unlock event has to refresh the button just as the level event above does.
  PostEvent(e_event_type_function_unlock_update);
  EXPECT_EQ(Part("slg_anim")->getSkin(), "slg_enter");
  EXPECT_TRUE(Part("situation_anim")->isVisible());

  Text("loc_slg_distance_km", "{0} km");
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  EXPECT_EQ(Part("slg_anim")->getSkin(), "return_city");
  EXPECT_EQ(Part("slg_anim/name_label")->getString(), "loc_corps_war_button_1");
  gSLGData.selfCityIsInScreen = false;
  // The distance is cut and not rounded: 12.9 reads "12 km".
  gSLGData.selfCityDistance = 12.9;
  gSLGData.selfCityAngle = -30;
  PostEvent(e_event_type_slg_update_self_city_distance);
  EXPECT_EQ(Part("slg_anim")->getSkin(), "slg_coordinate");
  EXPECT_EQ(Part("slg_anim/number_label")->getString(), "12 km");
  EXPECT_EQ(Part("slg_anim/name_label")->getString(), "");
  EXPECT_EQ(Part("slg_anim")->At("arrow")->getRotation(), -30);
}

TEST_F(HudTest, OnAMapTheWayHomeLeadsOverTheOwnCity) {
  // Scales stand in the config as ten-thousandths, so 15000 becomes the 1.5 of the jump.
  Config("ct_battle_config", "id,value\n275,15000");
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  gSLGData.mapId = 1;
  gSLGData.mapDesc[1].coord = {12, 34};
  gSLGData.selfCityIsInScreen = false;
  std::optional<JumpTileParam> jump;
  EventManager.Listen(e_event_type_slg_move_camera_to_tile, [&](const Event&) { jump = gSLGData.jumpTileParam; });
  // With the city out of sight the tap only moves the camera to the tile of the own map's entry;
  // the scene stays. Once the city is on the screen, the same tap leaves the map.
  Tap("slg");
  ASSERT_TRUE(jump);
  EXPECT_EQ(jump->tileX, 12);
  EXPECT_EQ(jump->tileY, 34);
  EXPECT_EQ(jump->moveTime, 0.8);
  EXPECT_EQ(jump->scale, 1.5);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_SLG_UNION);
  gSLGData.selfCityIsInScreen = true;
  Tap("slg");
  Settle();
  EXPECT_EQ(CountPosted(e_event_type_slg_quit), 1);
}

TEST_F(HudTest, AClosedMapTellsWhy) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n30,1,1,20");
  Show();
  Tap("slg");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_function_unlock_player_level"});
  // The refusal comes from the client alone; nothing is sent.
  EXPECT_EQ(server.CountSent<SLGEnterRequest>(), 0);
}

}  // namespace

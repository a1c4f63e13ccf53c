// The campaign map: its points, its plants, and the way home.
#include "host/ui/campaign_map.h"

#include <utility>

#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

namespace {

// Area 1 asks for radar level 1 and area 2 for level 5, so the level 3 radar built here reaches
// the first area but not the second.
class CampaignMapTest : public GameTest {
 protected:
  CampaignMapTest() {
    Config("ct_worldmap_area", "id,area_id,radar_level\n7,1,1\n8,2,5");
    Config("ct_worldmap_point", "id,map_entity_id,x,y\n11,111,100,50\n12,112,300,50\n21,121,900,400");
    Config("ct_map_entity", "id,level_name,show_item\n111,Outpost,\n112,Depot,\"11,5\"\n121,Harbour,");
    // Point 11 is held, 12 is free and within reach, and 21 is free but lies in area 2. That
    // leaves 12 as the one point that can be attacked.
    DataWorldMap.m_pLevel_Data = {
        {.areaId = 1, .type = 1, .ctCloudId = 11, .isOccupied = true},
        {.areaId = 1, .type = 1, .ctCloudId = 12},
        {.areaId = 2, .type = 1, .ctCloudId = 21}};
    Radar(3);
    // Keeps the point that is selected at the moment of the attack; attacked_ stays 0 until then.
    GameScriptHandler.callbackOnPVEBattle = [this] { attacked_ = DataWorldMap.getSelectLevel().ctCloudId; };
  }

  // Replaces the whole list of buildings, so a second call changes the radar's level instead of
  // adding another radar.
  static void Radar(int level) {
    GameScriptDataCenter.buildings = {
        TRBBuilding{.id = 1, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar, .level = level}};
  }
  // False both when the point has no such button and when the button is there but hidden.
  bool CanAttack(const std::string& point) {
    const auto button = host::FindButton(Window(host::kCampaignMap), "jingong", point);
    return button && button->IsShown();
  }

  std::int64_t attacked_ = 0;
};

TEST_F(CampaignMapTest, TheSelectedPointWithinTheRadarsReachIsAttacked) {
  // The scene is entered without points and gets them back afterwards, so the map has to build
  // them when the event arrives.
  const auto points = std::exchange(DataWorldMap.m_pLevel_Data, {});
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  DataWorldMap.m_pLevel_Data = points;  // they may come later
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_fetch_worldmap_done);
  for (const char* point : {"11", "21"}) {  // held already, and too far
    Tap("dian", point);
    EXPECT_FALSE(CanAttack(point));
    EXPECT_FALSE(IsOpen("world_map_point_bubble"));
  }
  // The second round taps a point that is selected already, and its bubble must open again all the
  // same.
  for (const char* time : {"at first", "after something else has closed it"}) {
    Tap("dian", "12");
    EXPECT_TRUE(IsOpen("world_map_point_bubble")) << time;  // its reward
    Close("world_map_point_bubble");
  }
  Tap("jingong", "12");
  EXPECT_EQ(attacked_, 12);
  EXPECT_TRUE(IsOpen("world_map_bubble"));  // what the open area brings, and the way to a higher radar
  EXPECT_FALSE(IsOpen(241));
  EXPECT_TRUE(IsOpen("world_map_area_btn"));
}

TEST_F(CampaignMapTest, TheBackKeyAndAButtonLeadHome) {
  for (const bool isKey : {true, false}) {
    EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
    if (isKey) {
      EXPECT_TRUE(WindowManager.PressBack());
    } else {
      Tap("huicheng");
    }
    Run(2);
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

TEST_F(CampaignMapTest, GuidesLeadToPointsAndAreas) {
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  const auto game = SceneManager.GetCurScene()->GetGame();
  event_trigger_action_move_world_map_to_point_by_levelId move;
  // Point 21 at 900,400 is the only one whose areaId is 2, and the camera must end there.
  move.m_levelId = 2;
  EventManager.PushEvent_Immiditly(move.Make());
  EXPECT_EQ(game->GetCameraCentre(), (Point{900, 400}));
  // The event below carries no point, so the selection has to be set before it is pushed.
  DataWorldMap.SetSelectLevelKey(12);
  EventManager.PushEvent_Immiditly(event_map_move_level{}.Make());
  EXPECT_EQ(game->GetCameraCentre(), (Point{300, 50}));
  EXPECT_TRUE(CanAttack("12"));
}

TEST_F(CampaignMapTest, AHigherRadarOpensAreasThatCountUntilTheyWereSeen) {
  // Level 3 counts as seen, so only area 2, which needs 5, is new after the upgrade. Entering the
  // map marks it as seen.
  DataWorldMap.seenRadarLevel = 3;
  Radar(5);
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_building_upgrade_complete);
  EXPECT_EQ(DataWorldMap.GetNewAreaNum(), 1);
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_EQ(DataWorldMap.GetNewAreaNum(), 0);
}

}  // namespace

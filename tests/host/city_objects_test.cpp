/*
 * Checks how building records become objects in a scene, and how taps, guides, visits and level
 * files act on them. The fixture writes the same three buildings to the client's data centre and
 * to the test's server; entering a scene then makes objects of them, which the tests look up by
 * building id. Taps and menu choices go in as events that are delivered at once, so their effect
 * can be read in the next line. What needs an answer or a change of scene is followed by Settle.
 * The last two tests enter no scene and ask the data classes directly.
 */
#include <zlib.h>

#include <cmath>

#include "host/battle.h"
#include "host/city_orders.h"
#include "host/commands.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/files.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

using namespace ENUM_BUILDING_MODEL_ID;
using namespace ENUM_OBJECT_TYPE;

// Building 1 is a barracks, 2 an obstacle by its row in ct_country_model, and 3 an army group.
// They stand 100 apart on one line, so that a tap can mean just one of them.
class CityObjectsTest : public GameTest {
 protected:
  CityObjectsTest() {
    Config("ct_country_model", "id,type,object_type,usa_data_id\n1010,2,10,101001\n1027,2,11,0\n103,2,0,0\n");
    Config("ct_new_buildings", "id,namekey,sub_type\n101001,Boulder,2");
    DataPlayer.nation = 1;
    GameScriptDataCenter.buildings = server.buildings = {
        TRBBuilding{.id = 1, .modelId = BUILDING_MODEL_ID_AttackArmy, .level = 1, .state = 0, .x = 100.0, .y = 100.0},
        TRBBuilding{.id = 2, .modelId = 1010, .level = 1, .state = 0, .x = 200.0, .y = 100.0},
        TRBBuilding{.id = 3, .modelId = BUILDING_MODEL_ID_ArmyGroup, .level = 1, .state = 0, .x = 300.0, .y = 100.0}};
    GameScriptDataCenter.buildings[2].jsonExtData = R"({"armyGroupBuildingState": 1})";
  }

  Ref<SceneGame> Game() { return SceneManager.GetCurScene()->GetGame(); }
  // The Ref is empty when the scene has no such building. Look the object up again after a change
  // of scene instead of keeping it.
  Ref<SceneObject> Object(std::int64_t id) { return Game()->GetBuildingByGid(1, id); }
  static void Click(const Point& point) {
    event_scene_clicked clicked;
    clicked.m_posClick = point;
    EventManager.PushEvent_Immiditly(clicked.Make());
  }
};

TEST_F(CityObjectsTest, AnObjectIsWhatItsModelAndRecordSay) {
  EnterScene();
  EXPECT_EQ(Object(1)->GetObjectType(), OBJECT_ATTACK_BARRACKS);
  EXPECT_EQ(Object(2)->GetObjectCustomType(), OBJECT_OBSTACLE);
  EXPECT_TRUE(Object(1)->IsCanBeMove());
  EXPECT_FALSE(Object(2)->IsCanBeMove());
  EXPECT_EQ(Object(3)->GetCurArmyGroupState(), 1);
  EXPECT_EQ(Object(1)->GetCurArmyGroupState(), 0);
  // Text that can't be parsed gives state 2 and doesn't throw. Object 1, which has no such text,
  // gave 0 above.
  GameScriptDataCenter.buildings[2].jsonExtData = "damaged {";
  EXPECT_EQ(Object(3)->GetCurArmyGroupState(), 2);
  EXPECT_EQ(Game()->GetObjectByObjType(OBJECT_OBSTACLE), Object(2));
  EXPECT_FALSE(Game()->GetObjectByObjType(OBJECT_CARRIER_PLANE));
  EXPECT_EQ(Game()->GetObjIdByBuildId(2), Object(2)->GetObjID());
  EXPECT_EQ(Game()->GetObjIdByBuildId(9), 0);

  // Moved in the layout editor: the record stays until the layout is used.
  Object(1)->SetOrigin({50, 60});
  EXPECT_EQ(Object(1)->GetObjectShow()->getPosition(), (Point{50, 60}));
  EXPECT_EQ(GameScriptDataCenter.buildings[0].x, 100);

  // The last minutes of an upgrade are free.
  host::orders::Upgrade(1, 250, {}, [] {});
  // 250 seconds are left, more than the 240 that are free, so there is no icon yet. Taking off 20
  // seconds leaves 230, and the icon appears.
  EXPECT_EQ(Object(1)->GetIconState(), 0);
  *GameScriptDataCenter.buildings[0].completeTime -= 20'000;
  EXPECT_EQ(Object(1)->GetIconState(), 1);
}

TEST_F(CityObjectsTest, ATapSelectsWhatItMeets) {
  EnterScene();
  Forget();
  // 10 beside and 5 off the building's origin: a tap needn't meet the exact point.
  Click({110, 95});
  EXPECT_EQ(Game()->selected, Object(1)->GetObjID());
  GameScriptHandler.setLockBuildingMenu(true);
  Click({200, 100});
  EXPECT_EQ(Game()->selected, Object(1)->GetObjID());
  GameScriptHandler.setLockBuildingMenu(false);
  Click({200, 100});
  // Empty ground. The selection goes back to 0, but the event tells it as -1, as the list below
  // expects.
  Click({400, 300});
  EXPECT_EQ(Game()->selected, 0);
  std::vector<std::int64_t> told;
  for (const Event& event : EventManager.posted) {
    if (const auto* selected = event.As<event_select_build>()) told.push_back(selected->m_nBuildID);
  }
  // Three events for four taps: the one under the lock neither selects nor tells anything.
  EXPECT_EQ(told, (std::vector<std::int64_t>{Object(1)->GetObjID(), Object(2)->GetObjID(), -1}));
}

TEST_F(CityObjectsTest, ATapOnTheGroundMovesWhatIsPlaced) {
  EnterScene();
  const auto originOf = [&](std::int64_t id) { return Object(id)->GetOrigin(); };
  DataBuilding.AddPlayerBuilding(BUILDING_MODEL_ID_AttackArmy, 1, 1);
  // AddPlayerBuilding leaves the new building selected, and that is how the test learns its id.
  const std::int64_t placed = Game()->GetObjectByObjID(Game()->selected)->GetBuildingId();
  // The place is found without the player, so it has to keep a distance of 50 from the buildings
  // that already stand there.
  for (const std::int64_t other : {1, 2, 3}) {
    EXPECT_GE(std::hypot(originOf(placed).x - originOf(other).x, originOf(placed).y - originOf(other).y), 50);
  }
  // While a building is being placed, a tap on free ground moves it, where in the test above such
  // a tap ended the selection.
  Click({450, 40});
  EXPECT_EQ(originOf(placed), (Point{450, 40}));

  // In the layout editor the city's own buildings, too; and it takes them out.
  EnterScene(SCENE_TYPE::SCENE_CITY_LAYOUT);
  // The first tap selects building 1 and the second carries it to the new place. Its record keeps
  // x = 100, as the layout isn't used yet.
  Click({100, 100});
  Click({150, 250});
  EXPECT_EQ(originOf(1), (Point{150, 250}));
  EXPECT_EQ(GameScriptDataCenter.buildings[0].x, 100);
  event_building_operation_back putBack;
  putBack.m_pSender = Object(1);
  putBack.m_iOperationId = BUILDING_MENU_OPERATION::kBuildingOperation_superWeapon_putBack;
  // Counted before the order, since putting a building back takes its object out of the scene at
  // once.
  const auto count = Game()->GetObjectList(1).size();
  EventManager.PushEvent_Immiditly(putBack.Make());
  EXPECT_EQ(Game()->GetObjectList(1).size(), count - 1);
}

TEST_F(CityObjectsTest, TheBubbleOverAJobEndsItWhenThatIsFree) {
  EnterScene();
  // The bubble hangs 60 above the building's origin. With 300 seconds left a tap on it changes
  // nothing; once 60 seconds are taken off, the remaining 240 are free and the same tap ends the
  // upgrade.
  host::orders::Upgrade(1, 300, {}, [] {});
  Click({100, 160});
  EXPECT_EQ(GameScriptDataCenter.buildings[0].level, 1);
  *GameScriptDataCenter.buildings[0].completeTime -= 60'000;
  Click({100, 160});
  EXPECT_EQ(GameScriptDataCenter.buildings[0].level, 2);
}

TEST_F(CityObjectsTest, GuidesLeadToABuilding) {
  EnterScene();
  event_trigger_action_move_and_select_building move;
  move.m_buildingModelId = BUILDING_MODEL_ID_ArmyGroup;
  move.m_speed = 100;
  EventManager.PushEvent_Immiditly(move.Make());
  // The building is selected within the event, whereas the camera needs time to get there, hence
  // the Run before its centre is read.
  EXPECT_EQ(Game()->selected, Object(3)->GetObjID());
  Run(1.1);
  EXPECT_EQ(Game()->GetCameraCentre(), (Point{300, 100}));

  // In a battle there is nothing to lead to.
  EnterScene(SCENE_TYPE::SCENE_BATTLE);
  EventManager.PushEvent_Immiditly(move.Make());
  EXPECT_EQ(Game()->selected, 0);
}

TEST_F(CityObjectsTest, AVisitShowsTheOthersCity) {
  server.cities[7] = {TRBBuilding{.id = 90, .modelId = BUILDING_MODEL_ID_Base, .level = 12}};
  DataEnemyCity.VisitPlayerCityById(7);
  // The visit needs the server's answer and a new scene, so nothing of it can be checked before
  // Settle.
  Settle();
  EXPECT_TRUE(IsOpen(WINDOW_TYPE::WINDOW_CITY_VISIT));
  EXPECT_TRUE(Game()->IsPeaceGame());
  ASSERT_EQ(Game()->GetObjectList(1).size(), 1u);
  EXPECT_EQ(Object(90)->GetModelID(), BUILDING_MODEL_ID_Base);
  EXPECT_FALSE(Object(1));
  // The visited base has level 12, and the player's own list has no base at all: 0 shows that the
  // two lists aren't mixed up.
  EXPECT_EQ(DataBuilding.GetPlayerHQLevel(), 0);  // the player's own city is still asked for its levels
  Tap("fanhui");
  Settle();
  EXPECT_TRUE(Object(1));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_visit_back_open_window), 1);
  DataEnemyCity.VisitPlayerCityById(7);
  Settle();
  EXPECT_TRUE(WindowManager.PressBack());  // leads home, too
  Settle();
  EXPECT_TRUE(Object(1));
  EnterScene(SCENE_TYPE::SCENE_BATTLE);
  EXPECT_TRUE(Object(1)) << "whoever was visited has nothing to do with this battle";
  EXPECT_FALSE(Object(90));
}

TEST_F(CityObjectsTest, ALevelFileBringsItsBuildings) {
  // groupID becomes the building's model, gid its id, and posx and posy its origin. The level is
  // found by the file's name without its ending.
  LevelLoader.levels["war_map"] = R"({"level": {"buildings": [
      {"levelObject": {"posx": 30, "posy": 40, "gid": 5}, "groupID": 1010, "unitLevel": 3}]}})";
  GameScriptDataCenter.enemyBuildings = {TRBBuilding{.id = 1}};
  DataEnemyCity.setVisitCityBattleData();
  DataEnemyCity.loadLocalFileVisit("war_map.ld");
  GameScriptDataCenter.EnemyAddBuilding(MessageCodec::Encode(TRBBuilding{.id = 6, .modelId = 101}));
  // Building 5 from the file and building 6 from the message. Building 1, which was in the list
  // before, must be gone.
  ASSERT_EQ(GameScriptDataCenter.enemyBuildings.size(), 2u);
  EnterScene(SCENE_TYPE::SCENE_REPLAY);
  EXPECT_FALSE(Game()->IsPeaceGame());
  EXPECT_EQ(Object(5)->GetOrigin(), (Point{30, 40}));
  EXPECT_EQ(Object(5)->GetObjectType(), OBJECT_OBSTACLE);
}

TEST_F(CityObjectsTest, APictureOfTheCityIsAPng) {
  EnterScene();
  SceneManager.GetCurScene()->TakeScreenshot("city.png", {188, 132});
  const std::string png = host::ReadFile(host::WritablePath() / "city.png");
  ASSERT_GT(png.size(), 60u);
  EXPECT_EQ(png.substr(1, 3), "PNG");
  // A plain char may be signed, and 188 would then read as a negative number.
  const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(png[at]); };
  // A PNG begins with 8 bytes of signature, then 4 of length and 4 with the name IHDR. Width and
  // height follow at 16 and 20, the highest byte first, so sizes under 256 are in bytes 19 and 23.
  EXPECT_EQ(byte(19), 188);
  EXPECT_EQ(byte(23), 132);
  // The checksum covers the chunk's name and its 13 bytes of data, 17 in all from byte 12, and
  // stands right behind them at 29.
  const uLong checksum = crc32(0, reinterpret_cast<const Bytef*>(png.data()) + 12, 17);
  EXPECT_EQ(byte(29) << 24 | byte(30) << 16 | byte(31) << 8 | byte(32), static_cast<int>(checksum));
  EXPECT_THROW(SceneManager.GetCurScene()->TakeScreenshot("../city.png", {188, 132}), std::runtime_error);
}

TEST_F(CityObjectsTest, TheLineUpSaysWhetherTroopsCanAttack) {
  TRBBuilding& barracks = GameScriptDataCenter.buildings[0];
  EXPECT_FALSE(DataBuilding.hasArmyAvailableAttack());
  barracks.armyCount = 12;
  EXPECT_TRUE(DataBuilding.hasArmyAvailableAttack());
  // A line-up that exists but is empty differs from none: without one any troops in the barracks
  // count, with an empty one none do.
  DataBuilding.lineUp.emplace();
  EXPECT_FALSE(DataBuilding.hasArmyAvailableAttack());
  DataBuilding.lineUp->emplace(1, 5);
  EXPECT_TRUE(DataBuilding.hasArmyAvailableAttack());
  // All 12 are out, so the line-up's 5 can't be taken from this barracks.
  barracks.outArmyCount = 12;
  EXPECT_FALSE(DataBuilding.hasArmyAvailableAttack());
}

TEST_F(CityObjectsTest, TheMapSaysWhatCanBeAttacked) {
  Config("ct_worldmap_area", "id,radar_level\n1,2\n2,5");
  DataWorldMap.m_pLevel_Data = {
      {.areaId = 1, .ctCloudId = 11, .isOccupied = true},
      {.areaId = 1, .ctCloudId = 12, .levelName = "bridge"},
      {.areaId = 2, .ctCloudId = 21}};
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 1, .modelId = BUILDING_MODEL_ID_Radar, .level = 3}};
  // The radar has level 3. Point 11 is refused because it is occupied, and 21 because its area
  // needs level 5; 12 is free and its area needs 2. The check of area 2 by itself still says yes.
  EXPECT_FALSE(DataWorldMap.checkPointCanAttack(1, 11));
  EXPECT_TRUE(DataWorldMap.checkPointCanAttack(1, 12));
  EXPECT_FALSE(DataWorldMap.checkPointCanAttack(2, 21));
  EXPECT_TRUE(DataWorldMap.checkAreaCanAttack(2));
  DataWorldMap.SetSelectLevelKey(12);
  EXPECT_EQ(DataWorldMap.getSelectLevel().levelName, "bridge");
  // The key is a ctCloudId. No level has 0, so an empty record comes back.
  DataWorldMap.SetSelectLevelKey(0);
  EXPECT_EQ(DataWorldMap.getSelectLevel().ctCloudId, 0);
}

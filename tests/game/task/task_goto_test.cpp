// The ways to where tasks are done.
#include "game/common/enums.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/guide/guide.h"
#include "game/gve/gve_messages.h"
#include "game/heroes/hero_camp.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/task/data_task.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "tests/fixture.h"

namespace {

using namespace ENUM_BUILDING_MODEL_ID;
using namespace BUILDING_STATE;

// Row IDs of ct_country_model, used both as the model of a building and as para1 of a task.
constexpr std::int64_t kMill = 7, kPlane = 8;

// Sets up a small city and boils the effects of a go-to down to one short text, so that the tests
// can list cases in tables.
class TaskGoToTest : public GameTest {
 protected:
  TaskGoToTest() {
    DataPlayer.nation = 1;
    Config("ct_country_model", "id,type,object_type,usa_data_id\n7,2,,701\n8,2,7,801\n113,2,,11301");
    Config("ct_new_buildings", "id\n701\n702\n11301\n11302\n11303\n11304\n11305");
    // Resource 1 comes from model 7, which is how a task about a resource finds its building.
    Config("ct_prop", "id,from\n1,7");
    Config("ct_item", "id,item_type\n5,build_speedup");
    EnterScene();
  }

  // Starts a case afresh: the posted events and the unforced guide of the case before would
  // otherwise show up in Guided. The selected object is not reset here.
  void Build(std::vector<TRBBuilding> buildings) {
    GameScriptDataCenter.buildings = std::move(buildings);
    Forget();
    ClearUnforcedGuideData();
  }
  // Server time in milliseconds, so In(60) lies 3,600,000 after now.
  static std::int64_t In(int minutes) { return host::clocks.serverTime + minutes * 60'000; }
  static std::int64_t ObjectOf(std::int64_t buildingId) {
    return SceneManager.GetCurScene()->GetGame()->GetObjIdByBuildId(buildingId);
  }

  // Returns a copy of the first command of its type, or nothing if none was posted.
  template <class Command> std::optional<Command> Posted() const {
    for (const Event& event : EventManager.posted) {
      if (const Command* command = event.As<Command>()) return *command;
    }
    return {};
  }

  // What the player sees next, in a word.
  std::string Guided() const {
    // The first match wins. Events are looked at before the selection, because a selected object
    // may be left from an earlier step, while events are cleared by Build.
    if (CountPosted(EVENT_TYPE::e_event_type_task_focus_building_list_button) > 0) {
      return "new " + std::to_string(GetUnforcedGuideBuildingModelId().value_or(0));
    }
    if (CountPosted(EVENT_TYPE::e_event_type_task_focus_arraying_button) > 0) return "formation";
    // The event carries an object ID; it is turned back into a building ID, as the cases name
    // buildings.
    if (const auto bubble = Posted<event_trigger_move_and_select_building_bubble>()) {
      return "bubble " +
             std::to_string(SceneManager.GetCurScene()->GetGame()->GetObjectByObjID(bubble->m_objId)->GetBuildingId());
    }
    if (const auto model = Posted<event_trigger_action_move_and_select_building>()) {
      return "model " + std::to_string(model->m_buildingModelId);
    }
    // The game knows the selected object only, so each building is translated to its object and
    // compared. The operation is added if the guide points to an entry of the menu: "menu 2" alone
    // means that none is set.
    const std::int64_t selected = SceneManager.GetCurScene()->GetGame()->selected;
    for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
      if (ObjectOf(*building.id) != selected) continue;
      const auto operation = GetUnforcedGuideBuildingOperationType();
      return "menu " + std::to_string(*building.id) + (operation ? " " + std::to_string(*operation) : "");
    }
    return "nothing";
  }
};

TEST_F(TaskGoToTest, BuildingsAreBuiltUpgradedOrHurried) {
  using namespace BUILDING_MENU_OPERATION;
  const std::string upgrade = " " + std::to_string(kBuildingOperation_showUpgradeUI),
                    speedUp = " " + std::to_string(kBuildingOperation_speedUpItem);
  // The last two differ in what counts for hurrying: raised has an hour left and takes an item,
  // ready has one minute and is ended through its bubble.
  const TRBBuilding idle{.id = 1, .modelId = kMill, .level = 5, .state = kBuildingState_Normal},
      low{.id = 2, .modelId = kMill, .level = 2, .state = kBuildingState_Normal},
      built{.id = 3, .modelId = kMill, .level = 9, .state = kBuildingState_Build, .completeTime = In(60)},
      raised{.id = 4, .modelId = kMill, .level = 2, .state = kBuildingState_Levelup, .completeTime = In(60)},
      ready{.id = 5, .modelId = kMill, .level = 3, .state = kBuildingState_Levelup, .completeTime = In(1)};
  // For type 1 para2 is a count, for type 2 a count and a level. "2,3" wants two of level 3: with
  // levels 5 and 2 the second is raised. "2,6" finds both too low and picks level 5, which has the
  // shortest way to go. Work under way comes before new work, and a count of zero leads nowhere.
  const struct {
    const char* what;
    std::vector<TRBBuilding> buildings;
    int type;
    const char* para2;
    bool hasItem;
    std::string guided;
  } cases[] = {
      {"one is missing", {idle}, 1, "2", false, "new 7"},
      {"all stand", {idle, low}, 1, "2", false, "nothing"},
      {"the last is being built", {idle, built}, 1, "2", false, "menu 3"},
      {"the same with an item", {idle, built}, 1, "2", true, "menu 3" + speedUp},
      {"one is missing", {idle}, 2, "2,3", false, "new 7"},
      {"the nearest level is raised", {idle, low}, 2, "2,3", false, "menu 2" + upgrade},
      {"the highest is the nearest", {idle, low}, 2, "2,6", false, "menu 1" + upgrade},
      {"its work may be ended for free", {idle, ready}, 2, "1,3", true, "bubble 5"},
      {"it is being raised", {idle, raised}, 2, "1,3", true, "menu 4" + speedUp},
      {"nobody asks for a count", {}, 2, "0,3", false, "nothing"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    // Build keeps the selection, so a case that expects "nothing" would report the building of the
    // case before.
    SceneManager.GetCurScene()->GetGame()->selected = 0;
    Build(test.buildings);
    // The flag serves as the number of items held, 0 or 1; the speed-up entry is pointed to only
    // if there is one.
    UpdatePlayerItems({MakeRef(ItemRecord{5, test.hasItem})});
    TaskGoToSpecial({.task_type = test.type, .para1 = kMill, .para2 = test.para2});
    EXPECT_EQ(Guided(), test.guided);
  }
}

TEST_F(TaskGoToTest, SoldiersAreTrainedWhereTheyAreMissing) {
  const auto barracks = [](std::int64_t id, int soldiers, int training = 0) {
    return TRBBuilding{
        .id = id,
        .modelId = BUILDING_MODEL_ID_AttackArmy,
        .level = 1,
        .state = training > 0 ? kBuildingState_Build_Busy : kBuildingState_Normal,
        .armyModelId = 9,
        .armyCount = soldiers,
        .trainingArmyCount = training};
  };
  Config("ct_country_model", "id,type,usa_data_id\n103,2,10301\n9,1,901");
  // With a population of 10 and soldiers of size 1, a barracks is full at ten.
  Config("ct_new_buildings", "id,population\n10301,10");
  Config("ct_new_army", "id,size\n901,1");
  // An empty barracks goes before a partly filled one, and the first of two empty ones wins.
  // Without an empty one the first that is idle and has room is taken, so 5 soldiers in the second
  // go before 4 in the third. If all are full or busy, or none exists, the way leads to the model
  // instead.
  const struct {
    std::vector<TRBBuilding> buildings;
    std::string guided;
  } cases[] = {
      {{barracks(1, 4), barracks(2, 0)}, "menu 2"},
      {{barracks(1, 0), barracks(2, 0)}, "menu 1"},
      {{barracks(1, 4, 2), barracks(2, 5), barracks(3, 4)}, "menu 2"},  // the first one trains
      {{barracks(1, 10), barracks(2, 4, 2)}, "model 103"},
      {{}, "model 103"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(&test - cases);
    Build(test.buildings);
    TaskGoToSpecial({.task_type = 3});
    EXPECT_EQ(Guided(), test.guided);
    const auto focus = Posted<event_trigger_action_focus_ui_node>();
    // The button is pointed to only when a menu has been opened for it.
    EXPECT_EQ(focus ? focus->m_nodePathName : "", test.guided.starts_with("menu") ? "button3" : "");
  }
}

TEST_F(TaskGoToTest, ResourcesResearchAndHeroes) {
  Build({});
  TaskGoToSpecial({.task_type = 5, .para1 = 1});
  EXPECT_EQ(Guided(), "new 7");
  Build({{.id = 1, .modelId = kMill}});
  // The new go-to has to clear this flag even though it only moves to a building and starts no
  // guide of its own.
  SetIsUnforcedGuide(true);  // an earlier task's, which the player hasn't followed
  TaskGoToSpecial({.task_type = 4, .para1 = 1});
  EXPECT_EQ(Guided(), "model 7");
  EXPECT_FALSE(GetIsInUnforcedGuide());

  Build({});
  TaskGoToSpecial({.task_type = 6, .para1 = 9});
  EXPECT_EQ(Guided(), "new 115");
  const TRBBuilding centre{.id = 1, .modelId = BUILDING_MODEL_ID_SoldierCenter, .state = kBuildingState_Build_Busy};
  Build({centre});
  TaskGoToSpecial({.task_type = 33, .para1 = 9});
  // While the centre is busy its list stays shut, and the way leads to speeding up the work
  // instead.
  EXPECT_EQ(Guided(), "menu 1 " + std::to_string(BUILDING_MENU_OPERATION::kBuildingOperation_speedUpItem));
  EXPECT_FALSE(IsOpen("soldier_upgrade_list"));
  Build({centre});
  GameScriptDataCenter.buildings[0].state = kBuildingState_Normal;
  TaskGoToSpecial({.task_type = 6, .para1 = 9});
  EXPECT_TRUE(IsOpen("soldier_upgrade_list"));

  Build({});
  TaskGoToSpecial({.task_type = 16});
  EXPECT_EQ(Guided(), "new 111");
  for (const std::int64_t id : {4, 5}) {
    // Two camps, of which the first has a hero and the second none; the empty one is what the
    // button below must point to.
    gPlayerData.campDataList.push_back({.buildId = id});
    gPlayerData.garrisonListCache[id] = MakeRef(HeroCampRecord{.bid = id, .attackHeroId = id == 4 ? 1 : 0});
  }
  for (const int type : {16, 93}) {
    // The window of the round before would satisfy the check for an open one.
    Close("playerInfo_embattle");
    Build({});
    TaskGoToSpecial({.task_type = type});
    EXPECT_EQ(Guided(), "formation");
    ASSERT_TRUE(IsOpen("playerInfo_embattle"));
    EXPECT_EQ(Posted<event_trigger_layer_focus_button>()->m_pButtonNode,
              Window("playerInfo_embattle")->root->At("camp2"));
    // The mark for type 93 is used up by the go-to; left set, it would affect a later opening of
    // the window.
    EXPECT_FALSE(GetJumpTaskType93());
  }

  // In state 3 the object is not moved to; the same building in state 4 is.
  Build({{.id = 1, .modelId = kPlane, .state = 3}});
  TaskGoToSpecial({.task_type = 19});
  EXPECT_FALSE(Posted<event_trigger_move_and_select_object>());
  GameScriptDataCenter.buildings[0].state = 4;
  TaskGoToSpecial({.task_type = 19});
  EXPECT_TRUE(Posted<event_trigger_move_and_select_object>());
}

TEST_F(TaskGoToTest, TheAlliancesTasksOpenItsWindows) {
  Text("loc_guild_create_tip_level_not_enough", "level {0}");
  // The level asked of the base is read from this row, so the message for a base of level 3 says
  // "level 4".
  Config("ct_corps_config", "id,value\n" + std::to_string(CORPS_CONST_KEY::rebuild_base_level) + ",4");
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n6,1,1,10");
  server.Reply<CorpsInfoRequest>({.alliance = MakeRef(AllianceRecord{.id = 5})});
  // The names are joined in this order, not in that of opening. The lambda's copy refers to the
  // same underlying array, which lives as long as this variable, so go must not outlive the test.
  const auto windows = {"corps_join_or_create", "corps_main", "corps_help", "corps_donate", "corps_gve_team_list"};
  const auto go = [this, windows](int type) {
    for (const char* window : windows) Close(window);
    Forget();
    TaskGoToSpecial({.task_type = type});
    // The windows may depend on the alliance's reply, so they are read only after it has arrived.
    Settle();
    std::string open;
    for (const char* window : windows) open += IsOpen(window) ? std::string(window) + " " : "";
    return open;
  };
  Build({{.id = 1, .modelId = BUILDING_MODEL_ID_Base, .level = 3}});
  EXPECT_EQ(go(18), "");
  EXPECT_EQ(Messages(), std::vector<std::string>{"level 4"});
  GameScriptDataCenter.buildings[0].level = 4;
  EXPECT_EQ(go(18), "");  // the headquarters are missing

  // The checks run in order: level of the base, headquarters present, headquarters rebuilt,
  // membership. Status 1 in the extra data leads to the rebuilding entry, status 2 lets the go-to
  // pass on to the alliance.
  GameScriptDataCenter.buildings.push_back(
      {.id = 2,
       .modelId = BUILDING_MODEL_ID_ArmyGroup,
       .state = kBuildingState_Normal,
       .jsonExtData = "{\"armyGroupBuildingState\": 1}"});
  EXPECT_EQ(go(17), "");
  EXPECT_EQ(Guided(), "menu 2 " + std::to_string(BUILDING_MENU_OPERATION::kBuildingOperation_rebuilding));
  GameScriptDataCenter.buildings[1].jsonExtData = "{\"armyGroupBuildingState\": 2}";
  gCorpsData.corpsId = 0;
  EXPECT_EQ(go(21), "corps_join_or_create ");

  gCorpsData.corpsId = 5;
  // A member with rebuilt headquarters has nothing left to do for type 17, so no window opens.
  EXPECT_EQ(go(17), "");
  EXPECT_EQ(go(18), "corps_main corps_donate ");
  EXPECT_EQ(go(21), "corps_main corps_help ");
  EXPECT_EQ(go(36), "corps_main ");
  // Function 6 asks for level 10, so the level is raised before the task that leads to the team
  // list.
  DataPlayer.level = 10;
  EXPECT_EQ(go(39), "corps_main corps_gve_team_list ");
  EXPECT_EQ(server.CountSent<RallyListRequest>(), 1);
}

TEST_F(TaskGoToTest, AGoToGoesOnOnceTheCityShows) {
  Build({{.id = 1, .modelId = kMill}});
  EnterScene(SCENE_TYPE::SCENE_SLG_UNION);
  Forget();
  TaskGoToSpecial({.task_type = 1, .para1 = kMill, .para2 = "2"});
  // Outside the city the go-to is only stored while the scene changes; the guide starts when the
  // city is there, and the stored data is dropped so that it runs once.
  EXPECT_TRUE(gTaskData.taskJumpData);
  EXPECT_EQ(Guided(), "nothing");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_EQ(Guided(), "new 7");
  EXPECT_FALSE(gTaskData.taskJumpData);

  // Another session doesn't inherit it.
  EnterScene(SCENE_TYPE::SCENE_SLG_UNION);
  Forget();
  TaskGoToSpecial({.task_type = 1, .para1 = kMill, .para2 = "2"});
  // The change of scene goes on, but the stored go-to is gone before the city shows, so nothing is
  // pointed to.
  ClearTaskData();
  Settle();
  EXPECT_EQ(Guided(), "nothing");
}

TEST_F(TaskGoToTest, ARowTellsTheWay) {
  Config("ct_jump", "id,function_id,activity_id,scene_id,ui_id\n3,-1,-1,-1,700");
  // Row 1 has no way at all. Row 2 goes through jump 3 to window 700, row 3 goes by its task type
  // and para1 to a missing building. Row 4 has a jump_type that nothing handles, and row 5 names
  // no jump, so both end without effect.
  Config(
      "ct_sample_task",
      "id,jump_type,jump_para,task_type,para1,para2\n1,-1,3,1,7,2\n2,1,3,1,7,2\n3,2,,1,7,2\n4,5,3,1,7,2\n5,1,,1,7,2");
  const char* const guided[] = {"nothing", "nothing", "new 7", "nothing", "nothing"};
  for (int id = 1; id <= 5; ++id) {
    SCOPED_TRACE(id);
    const auto row = TD.getTable("ct_sample_task").row(id);
    Close("corps_join_or_create");
    Build({});
    // Whether a way is offered depends on jump_type alone: only -1 hides it, even if the others
    // lead nowhere.
    EXPECT_EQ(TaskIsShowGoToFunction(row), id != 1);
    TaskGoToFunction(row);
    EXPECT_EQ(IsOpen("corps_join_or_create"), id == 2);
    EXPECT_EQ(Guided(), guided[id - 1]);
  }
}

TEST_F(TaskGoToTest, TheCampaignShowsWhatCanBeAttacked) {
  Config("ct_worldmap_area", "id,area_id,radar_level\n1,1,0\n2,2,2\n3,3,3\n4,4,3\n5,5,4\n6,6,6");
  const auto point = [](std::int64_t id, std::int64_t area, int type, bool isOccupied = false) {
    return WorldMapLevel{.areaId = area, .type = type, .ctCloudId = id, .isOccupied = isOccupied};
  };
  // In the first case point 4 is the last but its type 5 is passed over, and 3 is occupied, so 2
  // is selected. If no point can be attacked yet, an area that a better radar would open is shown:
  // with radar 1 those of level 2 come first, then level 3. Level 4 is too far, and so is level 6
  // for a radar of 5.
  const struct {
    const char* what;
    std::vector<WorldMapLevel> points;
    int radar;
    std::int64_t selected, area;  // 0: none
  } cases[] = {
      {"the last free one", {point(1, 1, 1), point(2, 1, 6), point(3, 1, 2, true), point(4, 1, 5)}, 1, 2, 0},
      {"an area", {point(1, 1, 1), point(2, 5, 12)}, 1, 2, 0},
      {"the next level of the radar", {point(1, 2, 1), point(2, 3, 1)}, 1, 0, 2},
      {"the one after it", {point(1, 4, 1)}, 1, 0, 4},
      {"too far", {point(1, 5, 1)}, 1, 0, 0},
      {"behind the highest level", {point(1, 6, 1)}, 5, 0, 0},
  };
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    DataWorldMap.m_pLevel_Data = test.points;
    // Without this the selection of the case before could pass for the result.
    DataWorldMap.SetSelectLevelKey(0);
    // During the guide the go-to must leave the map alone; the second round shows that the same
    // setup does move it otherwise.
    for (const bool inGuide : {true, false}) {
      DataPlayer.inGuide = inGuide;
      Build({{.id = 1, .modelId = BUILDING_MODEL_ID_Radar, .level = test.radar}});
      TaskGoToSpecial({.task_type = 7});
      EXPECT_EQ(DataWorldMap.selected.ctCloudId, inGuide ? 0 : test.selected);
      // A selected point and a shown area exclude each other: this event belongs to the point, the
      // one below to the area.
      EXPECT_EQ(Posted<event_map_move_level>().has_value(), !inGuide && test.selected != 0);
      const auto move = Posted<event_trigger_action_move_world_map_to_point_by_levelId>();
      EXPECT_EQ(move ? move->m_levelId : 0, inGuide ? 0 : test.area);
    }
  }
  // From both scenes the way leads to the world map, once the change of scene has settled.
  for (const int from : {SCENE_TYPE::SCENE_MAIN_CITY, SCENE_TYPE::SCENE_SLG_UNION}) {
    EnterScene(from);
    TaskGoToSpecial({.task_type = 25});
    Settle();
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
  }
}

}  // namespace

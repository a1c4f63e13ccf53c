/*
 * Checks jumps, which lead from a row of ct_jump to a window, if need be by way of another scene
 * or a request to the server. JumpToManager keeps the row's id in gJumpData while it waits and
 * sets it back to -1 at the end, so a test can tell a pending jump from a finished one. The
 * fixture adds a window of its own that notes the parameter it was opened with. Later tests cover
 * what borders on jumps: missing buildings, sources of items, the clouds between scenes and the
 * offer of diamonds for a short resource.
 */
#include "game/guide/jump_func.h"

#include "game/common/enums.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/items/resource_check.h"
#include "game/slg/map_messages.h"
#include "game/startup/window_factory.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/describe_record.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

// The field is found by its name, which is the word before the comma in ui_para.
struct JumpTestParam {
  int pageIdx = 0;
};
DESCRIBE_RECORD(JumpTestParam, (), (pageIdx))

namespace {

constexpr int kPagedWindow = 9002;

class PagedWindow : public WindowBase {
 public:
  void InitUI() override {
    root = Node::createNodeFromFile("paged.ani");
    addChild(root);
  }
  void OnOpenWindow(const WindowParam& param) override { page = ReadParam<JumpTestParam>(param)->pageIdx; }
  // Static, so that a test can read it without holding the window; the fixture sets it back to 0
  // for each test.
  static inline int page = 0;
};

class JumpTest : public GameTest {
 protected:
  JumpTest() {
    // Other ids go on to the real factory, since the tests also open windows of the game.
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [](int id) {
      return id == kPagedWindow ? Ref<WindowBase>(MakeRef<PagedWindow>()) : CreateWindowById(id);
    };
    PagedWindow::page = 0;
    Layout(R"({"paged.ani": {"nodes": {"btn": {"button": "go"}}}})");
    // A -1 sets no condition. Rows 3 and 4 hang on activities that aren't open, rows 2, 5, 9, 11
    // and 12 on a scene; rows 11 and 12 share theirs and differ in the page.
    Config(
        "ct_jump",
        "id,function_id,activity_id,scene_id,ui_id,ui_para,obj_name,arrow_direction,name\n"
        "1,-1,-1,-1,9002,\"pageIdx,2\",btn,3,One\n"
        "2,-1,-1,2,9002,\"pageIdx,3\",,0,Two\n"
        "3,-1,0,-1,9002,,,0,Closed\n"
        "4,-1,77,-1,9002,,,0,Unknown\n"
        "5,-1,-1,5,9002,,,0,World map\n"
        "6,-1,-1,-1,523,,,0,Elite army\n"
        "7,-1,-1,-1,411,,,0,Hero\n"
        "8,-1,-1,-1,9002,pageIdx,,0,Without a value\n"
        "9,-1,-1,4,9002,,,0,Battle\n"
        "10,-1,-1,-1,301,,,0,Speed-up\n"
        "11,-1,-1," +
            std::to_string(SCENE_TYPE::SCENE_SLG_UNION) + ",9002,,,0,Shared map\n12,-1,-1," +
            std::to_string(SCENE_TYPE::SCENE_SLG_UNION) + ",9002,\"pageIdx,5\",,0,Shared map");
    EnterScene();
  }
};

TEST_F(JumpTest, AJumpOpensItsWindowAndPointsAtTheButton) {
  JumpToManager(1);
  ASSERT_TRUE(IsOpen(kPagedWindow));
  EXPECT_EQ(PagedWindow::page, 2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_layer_focus_button), 1);
  EXPECT_EQ(gJumpData.jumpId, -1);
  // The page was 2 from the jump before, so 0 shows that a name without a value leaves the field
  // at its default.
  JumpToManager(8);
  EXPECT_EQ(PagedWindow::page, 0);
}

TEST_F(JumpTest, AJumpIntoTheCityGoesOnWhenItStands) {
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  JumpToManager(2);
  EXPECT_FALSE(IsOpen(kPagedWindow));
  // Settle finishes the change of scene; the jump then goes on shortly after the city stands,
  // which Run allows for.
  Settle();
  Run(0.1);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_TRUE(IsOpen(kPagedWindow));
  EXPECT_EQ(PagedWindow::page, 3);
  EXPECT_EQ(gJumpData.jumpId, -1);
}

TEST_F(JumpTest, ADroppedJumpDoesntComeBack) {
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  JumpToManager(2);
  // An id of -1 drops the pending jump, though the change of scene it began is already under way.
  JumpToManager(-1);
  Settle();
  Run(0.1);
  EXPECT_FALSE(IsOpen(kPagedWindow));
}

TEST_F(JumpTest, AJumpEndsWhenTheSharedMapStaysClosed) {
  const std::function<void()> answers[] = {
      [] { server.Refuse<SLGEnterRequest>(); }, [] { server.Lose<SLGEnterRequest>(); },
      [] { server.Garble<SLGEnterRequest>(); }};
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n30,1,1,1");
  DataPlayer.level = 1;
  int asked = 0;
  // A refused, a lost and a garbled answer must each end the jump. Run(40) is long enough for the
  // lost one to be given up, and the growing count shows that an earlier failure doesn't block the
  // next request.
  for (const auto& answer : answers) {
    answer();
    JumpToManager(11);
    Run(40);
    EXPECT_EQ(gJumpData.jumpId, -1);
    EXPECT_FALSE(IsOpen(kPagedWindow));
    EXPECT_EQ(std::ssize(server.Sent<SLGEnterRequest>()), ++asked);  // each time anew
  }
}

TEST_F(JumpTest, OnTheSharedMapTheLatestJumpGoesOn) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n30,1,1,1");
  DataPlayer.level = 1;
  server.Reply<SLGEnterRequest>({});
  JumpToManager(11);
  // Row 12 replaces row 11 while the map is being entered, so page 5 has to appear.
  JumpToManager(12);
  Settle();
  Run(0.1);
  EXPECT_TRUE(IsOpen(kPagedWindow));
  EXPECT_EQ(PagedWindow::page, 5);
  EXPECT_EQ(gJumpData.jumpId, -1);

  // A player who is elsewhere when the map answers has given it up.
  EnterScene();
  server.Hold<SLGEnterRequest>();
  JumpToManager(11);
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  // The answer comes after the player has moved to the world map, so it must end the jump without
  // opening the window.
  server.Release<SLGEnterRequest>();
  Settle();
  EXPECT_EQ(gJumpData.jumpId, -1);
  EXPECT_FALSE(IsOpen(kPagedWindow));
}

TEST_F(JumpTest, AnotherPlayerDoesntInheritAJump) {
  JumpToManager(9);  // waits for a scene that nobody enters
  ASSERT_EQ(gJumpData.jumpId, 9);
  Login();
  // Without an id the call resumes a pending jump. Login has to have cleared row 9, or it would
  // still be there to go on with.
  JumpToManager();
  EXPECT_FALSE(IsOpen(kPagedWindow));
}

TEST_F(JumpTest, AClosedActivityEndsTheJump) {
  Text("loc_activity_not_open", "not open");
  JumpToManager(3);
  JumpToManager(4);
  // No row has this id: the jump ends without a message, hence two messages for three calls.
  JumpToManager(12345);
  EXPECT_EQ(Messages(), (std::vector<std::string>{"not open", "not open"}));
  EXPECT_FALSE(IsOpen(kPagedWindow));
  EXPECT_EQ(gJumpData.jumpId, -1);
}

TEST_F(JumpTest, TheWorldMapHasNoWindowStageAfterAChange) {
  // From the city this jump changes the scene and ends there. The second call starts on the world
  // map, needs no change and opens the window; the event is posted once over both.
  JumpToManager(5);
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_FALSE(IsOpen(kPagedWindow));
  JumpToManager(5);
  EXPECT_TRUE(IsOpen(kPagedWindow));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_jump_world_map_scene_but_not_jump), 1);
}

// The way out of a lost battle loads the player's data on the change of scene that it makes, and on no later one.
TEST_F(JumpTest, ABattleIsLeftWithThePlayersNewData) {
  Config("ct_stronger", "id,jumpid\n1,3\n2,1\n3,2");  // closed, in any scene, in the city
  Layout(R"({"icon_stronger_battle_settle_accounts_btn.ani": {"nodes": {"b": {"button": "icon"}}}})");
  constexpr int kLoaded = EVENT_TYPE::e_event_fetch_player_data_done;
  for (const int way : {0, 1, 2}) {
    EnterScene(SCENE_TYPE::SCENE_BATTLE);
    // Counts start afresh for each way out. Way 2 leads to row 2, the one that changes to the
    // city, so it alone loads the data; the world map entered afterwards must not add to the
    // count.
    Forget();
    const Ref<Node> area = Node::create();
    area->setContentSize({300, 80});
    Tap(StrongJump(area)->ShowRow(way)->At("b"));
    Run(2);
    EXPECT_EQ(CountPosted(kLoaded), way == 2) << way;
    EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
    Settle();
    EXPECT_EQ(CountPosted(kLoaded), way == 2) << way;
  }
}

TEST_F(JumpTest, AMissingBuildingIsPointedAt) {
  JumpToManager(6);
  EXPECT_FALSE(IsOpen("elite_army_equip"));
  // Without the building its window can't open, so the guide is pointed at the model instead.
  EXPECT_EQ(GetUnforcedGuideBuildingModelId(), ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY);
  TRBBuilding building;
  building.id = 1;
  building.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY;
  GameScriptDataCenter.buildings = {building};
  JumpToManager(6);
  EXPECT_TRUE(IsOpen("elite_army_equip"));

  Text("loc_no_commander_tips", "no heroes");
  JumpToManager(7);
  EXPECT_EQ(Messages(), std::vector<std::string>{"no heroes"});
}

TEST_F(JumpTest, ASpeedUpLeadsToTheResearch) {
  constexpr std::int64_t kResearch = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter;
  GameScriptDataCenter.buildings = {
      {.id = 1, .modelId = kResearch, .level = 1, .state = BUILDING_STATE::kBuildingState_Normal},
      {.id = 2, .modelId = kResearch, .level = 5, .state = BUILDING_STATE::kBuildingState_Build_Busy}};
  JumpToManager(10);
  EXPECT_FALSE(IsOpen(WINDOW_TYPE::WINDOW_BUILDING_LIST));
  const auto game = SceneManager.GetCurScene()->GetGame();
  // Both centres have the same model, and the second is chosen because it is busy, not because of
  // its place in the list.
  EXPECT_EQ(game->selected, game->GetBuildingByGid(1, 2)->GetObjID());
  EXPECT_EQ(GetUnforcedGuideBuildingObjId(), game->selected);

  GameScriptDataCenter.buildings.pop_back();  // nothing is being worked on
  JumpToManager(10);
  EXPECT_TRUE(IsOpen(WINDOW_TYPE::WINDOW_BUILDING_LIST));
}

TEST_F(JumpTest, SourcesFollowThePlayersLevel) {
  Config("ct_item",
         "id,access,apear_level,recommend\n"
         "1,1|1|2,30|1|1,0|1|0\n2,-1,,\n3,1,99,0");
  DataPlayer.level = 10;
  // The columns are parallel lists split at the bars. At level 10 the first entry drops out, as it
  // appears at 30; what stays is target 1, recommended, and target 2, not recommended.
  const auto entries = GetJumpRebuildByType(SourceCfgType::item, 1);
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].gotoType, 1);
  EXPECT_EQ(entries[0].recommendType, 1);
  EXPECT_EQ(entries[1].gotoType, 2);
  // Item 2 has no source, item 3 appears at level 99, and item 4 isn't in the table, so no view
  // opens.
  for (const int id : {2, 3, 4}) EXPECT_FALSE(OpenSourceJumpView(SourceCfgType::item, id));
  Text("loc_task_button_goto", "Go");
  EXPECT_TRUE(OpenSourceJumpView(SourceCfgType::item, 1));
  const Ref<Node> row = ListIn(Window("source_jump")->root->At("slider"))->ShowRow(0);
  EXPECT_EQ(row->At("goto_button/btn_label")->getString(), "Go");
  Tap("goto");
  EXPECT_FALSE(IsOpen("source_jump"));
  EXPECT_TRUE(IsOpen(kPagedWindow));
}

TEST_F(JumpTest, TheCloudsCallBackOnce) {
  int called = 0;
  const SwitchSceneCloudParam param{.callBack = [&] { ++called; }};
  Open(param);
  EXPECT_EQ(called, 0);
  Run(1);
  EXPECT_EQ(called, 1);
  EXPECT_FALSE(IsOpen("switch_scene_cloud"));
  Open(param);
  // Closing the clouds early doesn't swallow the callback: whoever waits for them still goes on,
  // and once only.
  Close("switch_scene_cloud");
  Run(1);
  EXPECT_EQ(called, 2);

  // A callback that throws must not keep the clouds from closing.
  Open(SwitchSceneCloudParam{.callBack = [] { throw std::runtime_error("no way"); }});
  Run(1);
  ExpectFailure("no way");
  EXPECT_FALSE(IsOpen("switch_scene_cloud"));  // it takes all touches

  Open(param);
  DataLibrary.GameReload(true);  // nobody waits in the next session
  Settle();
  EXPECT_EQ(called, 2);
}

TEST_F(JumpTest, AShortResourceIsOfferedForDiamonds) {
  Config("ct_battle_config", "id,value\n222,100\n225,100");
  DataPlayer.gold = 200;
  DataPlayer.iron = 1000;
  std::optional<double> asked;
  GameScriptHandler.checkResourceMaxLimit = [&](auto, auto, auto, std::optional<double> iron) {
    asked = iron;
    // An amount that isn't given counts as 0, so costs in other resources stay within this limit.
    return iron.value_or(0) <= 2000;
  };
  const auto enough = CheckResourceEnough({.costResType = 1, .costResNum = 200});
  EXPECT_TRUE(enough.enough);
  EXPECT_FALSE(IsOpen("resource_not_enough"));

  const auto overCap = CheckResourceEnough({.costResType = 4, .costResNum = 3000});
  EXPECT_TRUE(overCap.overCap);
  EXPECT_FALSE(overCap.enough);
  // 3000 - 1000 = 2000 iron are missing, which at 100 per diamond makes 20. The price is worked
  // out even over the cap, but no purchase is offered.
  EXPECT_EQ(overCap.diamonds, 20);
  EXPECT_FALSE(IsOpen("resource_not_enough"));

  const auto shortOfGold = CheckResourceEnough({.costResType = 1, .costResNum = 500});
  EXPECT_FALSE(shortOfGold.enough);
  EXPECT_FALSE(shortOfGold.overCap);
  // 500 - 200 = 300 gold are missing, so 3 diamonds; this time the window offers them.
  EXPECT_EQ(shortOfGold.diamonds, 3);
  EXPECT_TRUE(IsOpen("resource_not_enough"));
}

}  // namespace

/*
 * Checks which construction queue a building may use, which one is offered when more are wanted,
 * and what the server's reports change. Queue records live in gBuildTasks, keyed by queue, and
 * hold the building at work and the time the queue ends. Login data, pushes and purchases are
 * merged into them, so a queue that a report leaves out keeps its record. The building picked for
 * construction lies beside them and decides whether a rented queue lasts long enough. Other pushes
 * change the buildings themselves, along with resources and troops.
 */
#include "game/building/data_build_task.h"

#include "game/building/building_messages.h"
#include "game/building/windows/window_946_build_task.h"
#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

using namespace BUILD_TASK;

// The upgrade times stand in seconds and are looked up by the level to be reached: row 701 is the
// first level, 702 the second.
struct BuildTaskTest : GameTest {
  BuildTaskTest() {
    // The mill's levels take 20, 1 and 30 minutes.
    Config("ct_country_model", "id,type,usa_data_id\n7,2,701");
    Config("ct_new_buildings", "id,levelup_time\n701,1200\n702,60\n703,1800");
    DataPlayer.nation = 1;
  }

  // End times are points on the server's clock, so minutes are turned into its unit before they
  // are added.
  static std::int64_t In(int minutes) { return host::clocks.serverTime + minutes * kMinute * kMs; }
  // The selection is part of gBuildTasks, so it must be made after a reset of that record, which
  // would drop it.
  static void Select(std::int64_t id, int level) {
    gBuildTasks.buildingData = MakeRef(TRBBuilding{.id = id, .modelId = 7, .level = level});
  }
};

TEST_F(BuildTaskTest, WhichQueueAConstructionMayUse) {
  const struct {
    std::vector<BuildTaskRecord> queues;
    std::int64_t selected;  // 0: none
    int level, idle, usable;
  } cases[] = {
      {{}, 0, 0, 0, 0},
      {{{BUILD_QUEUE_FREE, 0, 0}, {BUILD_QUEUE_DIAMOND, 0, -1}}, 0, 0, 1, 2},
      {{{BUILD_QUEUE_FREE, 5, 0}, {BUILD_QUEUE_DIAMOND, 0, -1}}, 0, 0, 2, 2},
      {{{BUILD_QUEUE_DIAMOND, 0, In(10)}}, 0, 0, 2, 1},
      {{{BUILD_QUEUE_DIAMOND, 0, In(10)}}, 9, 2, 0, 0},         // the third level takes too long
      {{{BUILD_QUEUE_DIAMOND, 0, In(10)}}, 9, 1, 2, 1},         // the second doesn't
      {{{BUILD_QUEUE_DIAMOND, 0, In(10)}}, -100'000, 1, 0, 0},  // not built yet: the first level
      {{{BUILD_QUEUE_DIAMOND, 0, In(10)}}, 9, 3, 2, 1},         // there is no further level
      {{{BUILD_QUEUE_CHARGE, 0, -1}}, 0, 0, 3, 0},
      {{{BUILD_QUEUE_CHARGE, 0, In(10)}}, 9, 2, 0, 1},
      {{{BUILD_QUEUE_CHARGE, 5, 1}}, 0, 0, 0, 1},
  };
  for (const auto& [queues, selected, level, idle, usable] : cases) {
    SCOPED_TRACE(&queues - &cases[0].queues);
    Forget();
    gBuildTasks = {};
    UpdateBuildTaskData(queues);
    if (selected != 0) Select(selected, level);
    EXPECT_EQ(GameScriptHandler.callbackMaxBuildTask(), usable);
    EXPECT_EQ(GameScriptHandler.getBuildIdleQueue(), idle);
    // Finding no idle queue tells the player so, once. Asking for the number of usable ones adds
    // no message.
    EXPECT_EQ(Messages().size(), idle == 0 ? 1u : 0u);
  }
  // These read what the last case left: building 5 at work in the charge queue, and no record of a
  // free one.
  EXPECT_EQ(GameScriptHandler.getBuildingState(5), 3);
  EXPECT_EQ(GetWorkingBuildId(), 5);
  EXPECT_FALSE(IsBuildingIdle());
  EXPECT_FALSE(GetBuildQueueState(BUILD_QUEUE_FREE));
}

TEST_F(BuildTaskTest, TheNextQueueIsOffered) {
  // A local class can't use the automatic variables of the function around it, so the result has
  // to be static.
  static int offered;
  struct Probe : WindowBase {
    void OnOpenWindow(const WindowParam& param) override {
      const auto offer = TakeTableFromAddress<BuildTaskParam>(param.tableAddress);
      EXPECT_EQ(offer->buildingId, 40);
      EXPECT_EQ(offer->eventType, 2);
      offered = offer->buildTaskType;
    }
  };
  SceneManager.GetWindowFactory().callbackOnCreateWindow = [](int) { return MakeRef<Probe>(); };
  // A queue with a record is taken. The diamond queue is offered first, even while the free one is
  // missing as well.
  const struct {
    std::vector<int> busy;
    int offered;
  } cases[] = {{{}, BUILD_QUEUE_DIAMOND},
               {{BUILD_QUEUE_FREE}, BUILD_QUEUE_DIAMOND},
               {{BUILD_QUEUE_FREE, BUILD_QUEUE_DIAMOND}, BUILD_QUEUE_CHARGE},
               {{BUILD_QUEUE_DIAMOND, BUILD_QUEUE_CHARGE}, BUILD_QUEUE_FREE},
               {{BUILD_QUEUE_FREE, BUILD_QUEUE_DIAMOND, BUILD_QUEUE_CHARGE}, 0}};
  for (const auto& [busy, expected] : cases) {
    // Checked at the start of each round, this shows that the earlier cases gave no message. The
    // last case, with nothing left to offer, gives the one expected after the loop.
    EXPECT_TRUE(Messages().empty());
    gBuildTasks = {};
    for (const int queue : busy) gBuildTasks.buildTasks[queue] = {queue, 5, -1};
    // Without this, a window that failed to open would leave the last case's answer to be read.
    offered = 0;
    GameScriptHandler.callbackBuildTask(40, 2);
    EXPECT_EQ(offered, expected);
  }
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_queue_full"});
}

TEST_F(BuildTaskTest, TheServerReportsQueues) {
  constexpr int kUpdate = EVENT_TYPE::e_event_type_build_queue_update;
  PlatformHelper.platform = "ios";
  BuildQueueLoginPush login{{{BUILD_QUEUE_FREE, 0, -1}, {BUILD_QUEUE_DIAMOND, 0, 1}}};
  DispatchPush(11101, 1, MessageCodec::Encode(login), 0);
  const TRBBuilding building{.id = 4, .modelId = 7, .level = 2, .nation = 1};
  // The push names the building too, and its id, model, level and nation are noted for crash
  // reports.
  server.Push(BuildQueuePush{{{BUILD_QUEUE_FREE, 4, -1}}, building});
  Settle();
  EXPECT_EQ(GetWorkingBuildId(), 4);
  EXPECT_TRUE(GetBuildIsWorking(4));
  EXPECT_EQ(CountPosted(kUpdate), 2);
  EXPECT_EQ(CrashReporter.userValues["last_build_data"], "4,7,2,1");
  // Sent with a 1, the push is dropped: it would have freed the queue, but building 4 stays at
  // work and no event is posted.
  server.Push(BuildQueueUpdatePush{{{BUILD_QUEUE_FREE, 0, -1}}}, 1);  // an unusual one
  Settle();
  EXPECT_EQ(GetWorkingBuildId(), 4);
  // An empty list posts no event either.
  server.Push(BuildQueueUpdatePush{});
  Settle();
  EXPECT_EQ(CountPosted(kUpdate), 2);

  server.Reply<BuyBuildTaskRequest>({{{BUILD_QUEUE_CHARGE, 0, -1}}});
  RequestBuyBuildTask({.queue = BUILD_QUEUE_CHARGE});
  Settle();
  EXPECT_EQ(CountPosted(kUpdate), 3);
  // The idle ones are the diamond queue, whose end has passed, and the charge queue just bought.
  // The free one is at work.
  EXPECT_EQ(GetBuildQueueRedNum(), 2);  // an expired one counts, too
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 1, .modelId = 115, .state = 0}};
  // A building of model 115 in state 0 adds one.
  EXPECT_EQ(GetBuildQueueRedNum(), 3);
  SendMutations(BuildQueuePush{{{BUILD_QUEUE_FREE, 4, -1}}, building});
}

TEST_F(BuildTaskTest, TheServerChangesBuildings) {
  EnterScene();
  GameScriptDataCenter.buildings = {
      TRBBuilding{.id = 4, .modelId = 7, .level = 1}, TRBBuilding{.id = 5, .modelId = 7, .level = 1}};
  // Entering the scene may post events of its own, so the count starts after it.
  Forget();
  const BuildingUpdatePush update{
      .building = {{.id = 4, .level = 2}, {.id = 5, .level = 3, .flag = 1}}, .resources = {{1, 700}, {3, 50}}};
  server.Push(update);
  Settle();
  EXPECT_EQ(GameScriptDataCenter.buildings[1].level, 3);
  // One event for each building in the push.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_army_group_change_shape_success), 2);
  EXPECT_EQ(DataPlayer.gold, 700);
  const auto game = SceneManager.GetCurScene()->GetGame();
  // Building 4 shows a change effect. Building 5 came with flag 1 and shows none, though its level
  // rose too.
  EXPECT_EQ(game->GetBuildingByGid(1, 4)->changeEffects, std::vector<int>{7});
  EXPECT_TRUE(game->GetBuildingByGid(1, 5)->changeEffects.empty());

  gPlayerData.dispatchTroops = {{4, 1}, {6, 2}};
  // Troops are merged by key: 4 is replaced, and 6, which the push leaves out, stays.
  server.Push(TroopCardPush{.armyBuildings = {{.id = 4, .armyCount = 9}}, .dispatchTroops = {{4, 8}}});
  Settle();
  EXPECT_EQ(GameScriptDataCenter.buildings[0].armyCount, 9);
  EXPECT_EQ(gPlayerData.dispatchTroops, (std::map<std::int64_t, std::int64_t>{{4, 8}, {6, 2}}));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_attack_barracks_full_ok), 1);
  SendMutations(update, 100);
}

TEST_F(BuildTaskTest, CloudsHideTheWayBackToTheCity) {
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  GameScriptHandler.callbackMainSceneOpenCloud();
  // The clouds are up before the scene changes, and the change itself needs the time that Run lets
  // pass.
  EXPECT_TRUE(IsOpen("switch_scene_cloud"));
  Run(10);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_up_history_num), 1);
}

}  // namespace

/*
 * Tests the ore war's data in gOreData, from the replies and pushes that fill it to the battle for
 * a mine. The fixture unlocks the feature, sets the limits and logs in as player 77, whose id
 * decides which mine counts as the own one. Most tests script a reply, call a Request function,
 * let it settle and then read gOreData. Some of them also depend on an open window, because point
 * pushes are dropped while the board is closed.
 */
#include "game/maze/data_ore.h"

#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/common/timeutils.h"
#include "game/items/award.h"
#include "game/maze/ore_messages.h"
#include "game/task/data_task.h"
#include "host/bytes.h"
#include "host/clock.h"
#include "host/platform.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

struct MineWarTest : GameTest {
  static constexpr std::int64_t kMe = 77;

  MineWarTest() {
    Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::ore) + ",1,1");
    // The values 10 and 30 return in TheEntryShowsTheGroupsOnceAWeek as the refresh limit and as
    // an interval of 30 minutes, 1,800,000 milliseconds.
    Config("ct_battle_config", "id,value\n249,10\n250,30\n251,3\n252,60\n254,5");
    Config("ct_mine_task", "id\n1\n2\n3");
    server.player.id = kMe;
    Login();
  }
  // A holder of 0 leaves the occupier unset, which means a mine that nobody holds.
  static Ref<OrePointRecord> Point(int type, std::int64_t id, std::int64_t holder = 0) {
    OrePointRecord point{.type = type, .id = id};
    if (holder) {
      point.occupier = OreOccupier{{MakeRef(PlayerSimpleRecord{.playerId = holder}), {}}};
    }
    return MakeRef<OrePointRecord>(std::move(point));
  }
  static Ref<TRBMineRecord> Report(std::int64_t id, std::int64_t at, int type) {
    return MakeRef(TRBMineRecord{.recordId = id, .recordAt = at, .type = type});
  }
};

TEST_F(MineWarTest, TheOwnMineFollowsItsHolder) {
  UpdateOrePointList(Point(2, 8, kMe));
  ASSERT_TRUE(gOreData.ownPointData);
  // An update without an occupier doesn't take the mine away, nor does another player's hold on
  // mine 9. Only a different holder of the own mine, 2 and 8, clears ownPointData.
  UpdateOrePointList(Point(2, 8));  // nobody's for the moment
  EXPECT_TRUE(gOreData.ownPointData);
  UpdateOrePointList(Point(2, 9, 5));
  EXPECT_TRUE(gOreData.ownPointData);
  UpdateOrePointList(Point(2, 8, 5));  // lost
  EXPECT_FALSE(gOreData.ownPointData);
  UpdateOrePointList(Point(3, 0, kMe));
  EXPECT_EQ(gOreData.ownPointData->type, 3);
  EXPECT_EQ(GetOrePointData(2, 9)->occupier->player.player->playerId, 5);
  // The mine with id 0 became the own one, yet a lookup by id 0 yields a point without an
  // occupier. An unknown type also gives an empty point and not null.
  EXPECT_FALSE(GetOrePointData(3, 0)->occupier);
  EXPECT_EQ(GetOrePointData(7, {})->id, 0);
}

TEST_F(MineWarTest, TheEntryShowsTheGroupsOnceAWeek) {
  // Reports whether this entry showed the groups, and closes them again so that the next call
  // starts without them.
  const auto enter = [&] {
    OpenOreMainWindow();
    Settle();
    const bool shown = IsOpen("ore_group");
    Close("ore_group");
    return shown;
  };
  // A negative count from the server is raised to 0, and the maximum comes from the config's 10.
  server.Reply<OreMainRequest>({.refreshCount = OreCountRecord{-2, 5}, .atkCount = OreCountRecord{2, 9}});
  EXPECT_TRUE(enter());
  EXPECT_TRUE(IsOpen("ore_main"));
  EXPECT_EQ(gOreData.refresh.remain, 0);
  EXPECT_EQ(gOreData.refresh.max, 10);
  EXPECT_EQ(gOreData.refresh.interval, 1'800'000);
  EXPECT_EQ(gOreData.challenge.remain, 2);
  EXPECT_EQ(gOreData.gather.remain, 0);
  EXPECT_FALSE(enter());
  // The helper works in seconds and the clock in milliseconds, hence the division and the
  // multiplication. The extra second puts the clock beyond the change of week.
  host::clocks.serverTime += (timeutils::GetNextMondayTimeStamp(host::clocks.serverTime / 1000) + 1) * 1000;
  EXPECT_TRUE(enter());
}

TEST_F(MineWarTest, PushesReachTheOpenBoardAlone) {
  server.Push(OrePointPush{Point(2, 8, 5)});
  Settle();
  EXPECT_TRUE(gOreData.orePointDataList.empty());
  Open("ore_main");
  Forget();
  server.Push(OrePointPush{Point(2, 8, 5)});
  Settle();
  EXPECT_EQ(GetOrePointData(2, 8)->id, 8);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_ore_point_refresh), 1);
  server.Reply<OreEnterRequest>({.point = {Point(4, 1)}, .currCrazePage = 3});
  RequestEnterOreData({.type = 4});
  Settle();
  // Entering replaces the points on the board, so the mine of type 2 from the push is gone. The
  // page after 3 is 1, as the pages go round.
  EXPECT_FALSE(gOreData.orePointDataList.contains(2));
  EXPECT_EQ(gOreData.curDoublePage, 3);
  EXPECT_EQ(gOreData.nextDoublePage, 1);
  Forget();
  // Nothing settles between the calls, so the second refresh meets the first one still unanswered
  // and is dropped. The two plain requests both go out, which makes three.
  for (const bool refresh : {true, true, false, false}) RequestEnterOreData({.refresh = refresh});
  EXPECT_EQ(server.CountSent<OreEnterRequest>(), 3) << "a second tap spends no second refresh";
}

TEST_F(MineWarTest, ReportsAreSortedAndStandOnce) {
  gOreData.reportIdList = {1};
  // Two reports share the time 100, so the id has to decide between them: the later time comes
  // first, then the lower id, giving 4, 3, 5. Type 0 goes to the attack list, types 1 and 2 to the
  // gather list.
  server.Reply<OreReportsRequest>({{Report(5, 100, 1), Report(3, 100, 2), Report(4, 200, 1), Report(6, 50, 0)}});
  RequestOreIntelligence(0);
  // The second request gets the same four reports again, and none of them may be stored twice.
  RequestOreIntelligence(6);
  Settle();
  std::vector<std::int64_t> ids;
  for (const auto& report : gOreData.gatherLogList) ids.push_back(report->recordId);
  EXPECT_EQ(ids, (std::vector<std::int64_t>{4, 3, 5}));
  EXPECT_EQ(gOreData.attackLogList.size(), 1u);
  EXPECT_EQ(gOreData.allLogList.size(), 4u);
  EXPECT_TRUE(gOreData.reportIdList.empty());
}

TEST_F(MineWarTest, RewardsAreClaimedAndTheRedPointGoes) {
  const auto task = [](std::int64_t id, int state) { return MakeRef(TaskRecord{id, state}); };
  // Of the three states 0, 1 and 2 only the task with 1 can be claimed, so the count is 1.
  server.Reply<OreTasksRequest>({{task(1, 0), task(2, 1), task(3, 2)}});
  RequestOreTaskList();
  server.Push(OreNewsPush{.taskId = {{2, 9}}});
  Settle();
  EXPECT_EQ(GetOreTaskRewardNum(), 1);
  EXPECT_TRUE(IsShowOreRedPoint());
  server.Reply<OreTaskRewardRequest>({MakeRef(Award{.resources = {{TRBResourceType::DIAMOND, 5}}})});
  // Claiming task 2 removes only that id from the pushed list and leaves 9. The id 0 then empties
  // the list, but leaves a task that isn't reached as it was.
  RequestOreTaskReward(2);
  Settle();
  EXPECT_EQ(gOreData.reciveTaskIdList, std::vector<std::int64_t>{9});
  EXPECT_TRUE(IsOpen("custom_reward"));
  RequestOreTaskReward(0);
  Settle();
  EXPECT_TRUE(gOreData.reciveTaskIdList.empty());
  EXPECT_EQ(GetOreTaskRewardNum(), 0);
  EXPECT_EQ(gOreData.taskList.at(1).state, ClaimState::Unreached);
}

TEST_F(MineWarTest, AMineIsAttacked) {
  // The battle file is served under the same path and with the same content that the start reply
  // names by its battleBinPath and MD5 below.
  ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = "data";
  server.Reply<OreFormationRequest>({{{21, 4001}}, {}});
  server.Reply<OreStartRequest>({});  // no battle comes
  // Goes from the request through the formation to the start button. It returns null if no battle
  // of this type is running afterwards.
  const auto attack = [&] {
    RequestOreBattleStartFight(2, 8, true);
    Settle();
    Tap("kaishi");
    Settle();
    return RefCast<GameBattle>(host::GetBattle());
  };
  EXPECT_FALSE(attack());
  const auto start = MakeRef<BattleStartReply>();
  start->battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5("data")};
  server.Reply<OreStartRequest>({start});
  const auto battle = attack();
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "zhucheng_pvp_1");
  server.Reply<OreFinishRequest>({OreBattleResult{.errorCode = "loc_taken"}});
  // The server refuses the result with an error code. The player sees it as a message, and
  // confirming that posts the event for the ore main window.
  battle->End({.starNum = 1});
  Settle();
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_taken"});
  Tap("queren");
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_ore_main_window), 1);
}

}  // namespace

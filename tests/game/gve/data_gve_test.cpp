/*
 * Checks the rally data behind the windows: what each push from the server changes in gGVEData,
 * and which messages and events it causes. Most tests push a rally's detail twice and look at the
 * difference, since being kicked, starting and failing are all read from the step between the
 * known state and the new one. The fixture logs in and then forgets what that caused, so counts
 * begin at zero and add up through a test. Settle has to follow a push or a request before its
 * effects can be checked.
 */
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/gve/gve_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

struct RallyTest : GameTest {
  RallyTest() {
    Config("ct_corps_config", "id,value\n37,2");
    Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::corpsAssemble) + ",1,1");
    // The id is set before Login because Detail later reads it back through DataPlayer to make the
    // player a member.
    server.player.id = 5;
    Login();
    gGVEData.todayRewardRemain = 1;
    Forget();
  }

  static Ref<RallyDetail> Detail(std::int64_t rallyId, int state, bool withPlayer) {
    RallyDetail detail{.rally = MakeRef(RallyRecord{.rallyId = rallyId, .state = state})};
    // With the player there are two members, a blank one and him in the last place; without him
    // there is one, the stranger 77.
    detail.member.resize(withPlayer ? 2 : 1);
    detail.member.back().player.playerId = withPlayer ? DataPlayer.GetPlayerID().value() : 77;
    return MakeRef<RallyDetail>(detail);
  }
  void Change(std::int64_t rallyId, int state, bool withPlayer) {
    server.Push(RallyChangedPush{.rally = Detail(rallyId, state, withPlayer)});
    Settle();
  }
  // Counts since the last Forget, so the numbers within a test only grow.
  int Kicks() const { return CountPosted(EVENT_TYPE::e_event_type_gve_rally_be_kick_out); }
};

TEST_F(RallyTest, ANewRallyIsMarkedWhileItRewardsAndCanBeJoined) {
  Change(1, 0, false);
  EXPECT_EQ(GetCorpsRallyRedPointNum(), 1);
  Change(1, 0, false);  // known by now
  EXPECT_EQ(GetCorpsRallyRedPointNum(), 1);
  // Two joined rallies leave no room for another, so rally 2 enters the list unmarked.
  UpdateMyJoinRallyId({8, 9});
  Change(2, 0, false);
  // Now there is room again but no reward left, so rally 3 stays unmarked as well. The mark still
  // counts rally 1 alone, while the list and the event count all three.
  gGVEData.todayRewardRemain = 0;
  UpdateMyJoinRallyId({});
  Change(3, 0, false);
  EXPECT_EQ(GetCorpsRallyRedPointNum(), 1);
  EXPECT_EQ(gGVEData.rallyList.size(), 3u);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_gve_rally_add_new_rally), 3);
}

TEST_F(RallyTest, WhoLeavesIsntToldThatHeWasKicked) {
  Change(1, 0, true);
  Change(2, 0, true);
  Change(1, 0, false);
  EXPECT_EQ(Kicks(), 1);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_gve_tips_kicked_out"});

  // The push may come before the answer.
  server.Hold<RallyLeaveRequest>();
  RequestLeaveRallyTeam(2);
  Change(2, 0, false);
  server.Release<RallyLeaveRequest>();
  Settle();
  EXPECT_EQ(Kicks(), 1);

  // A player who couldn't leave, or who leaves another rally, is told.
  Change(3, 0, true);
  Change(4, 0, true);
  // A refused leave has to be forgotten again; otherwise a later kick from rally 3 would pass in
  // silence.
  server.Refuse<RallyLeaveRequest>();
  RequestLeaveRallyTeam(3);
  Settle();
  Change(3, 0, false);
  EXPECT_EQ(Kicks(), 2);
  server.Reply<RallyLeaveRequest>({});
  // The leave is remembered for rally 5 only, so vanishing from rally 4 still counts as a kick.
  RequestLeaveRallyTeam(5);
  Settle();
  Change(4, 0, false);
  EXPECT_EQ(Kicks(), 3);

  // So is one who has left and come back.
  RequestLeaveRallyTeam(6);
  Settle();
  // Joining again cancels the remembered leave of rally 6.
  RequestJoinRallyTeam(6);
  Settle();
  Change(6, 0, true);
  Change(6, 0, false);
  EXPECT_EQ(Kicks(), 4);

  // Who has left the alliance and come back isn't told that its rallies go on without him.
  Change(7, 0, true);
  // Clearing the alliance also drops what was known of rally 7, so the next detail has no earlier
  // membership to be compared with.
  ClearCorpsInfo();
  Change(7, 0, false);
  EXPECT_EQ(Kicks(), 4);
}

TEST_F(RallyTest, ABattleLeadsBackToARunningRally) {
  gGVEData.rallyMapData.rallyId = 1;
  const auto detail = Detail(1, 1, true);
  detail->rally->gve.endAt = ServerSeconds() + 60;
  server.Push(RallyChangedPush{.rally = detail});
  Settle();
  // The detail does list the player, but the ids of his joined rallies decide, and they are still
  // empty.
  EXPECT_FALSE(CheckBattleRallyIsExist());  // not the player's
  UpdateMyJoinRallyId({1});
  EXPECT_TRUE(CheckBattleRallyIsExist());
  // The clock counts milliseconds and endAt seconds. 60'000 brings it exactly to the end, which
  // already counts as over.
  host::clocks.serverTime += 60'000;
  EXPECT_FALSE(CheckBattleRallyIsExist());
}

TEST_F(RallyTest, WhoIsThrownOutAfterALoginIsNoMember) {
  UpdateMyJoinRallyId({1, 2});  // no details have come since
  // There is no earlier detail to compare with, so the joined ids must be corrected from this one
  // alone.
  Change(1, 0, false);
  EXPECT_EQ(GetMyJoinRallys(), std::vector<std::int64_t>{2});
}

TEST_F(RallyTest, HowARallyEnds) {
  UpdateMyJoinRallyId({1, 2});
  // The player is in rallies 1 and 2 but not in 3.
  for (const std::int64_t id : {1, 2, 3}) Change(id, 0, id != 3);
  Change(2, 1, true);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_gve_tips_team_succ"});
  Forget();
  // Rally 1 was still gathering, so it brings the message; rally 2 had started and ends without
  // one. Both belong to the player and post the failure event, while rally 3 posts the plain
  // deletion.
  for (const std::int64_t id : {1, 2, 3}) server.Push(RallyChangedPush{.deletedRallyId = id});
  Settle();
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_gve_tips_team_failed"});  // the one that never started
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_gve_rally_team_fail), 2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_gve_rally_delete_rally), 1);
  EXPECT_TRUE(gGVEData.rallyList.empty());
  EXPECT_TRUE(GetMyJoinRallys().empty());
}

TEST_F(RallyTest, TheMapFollowsItsBuildingsAndBattles) {
  UpdateMyJoinRallyId({1});
  server.Reply<RallyMapRequest>({.point = {{.level = 31}, {.level = 32}}});
  EnterCorpsRallyMap(1);
  Settle();
  EXPECT_FALSE(IsOpen("corps_gve_map")) << "that is for members";
  gCorpsData.corpsId = 5;
  EnterCorpsRallyMap(1);
  Settle();
  EXPECT_TRUE(IsOpen("corps_gve_map"));
  const auto push = [&](std::int64_t rallyId) {
    // The point is found by its level: 32 is the second entry of the map, so point[1] takes the
    // new state.
    server.Push(RallyMapPush{rallyId, RallyMapPoint{.level = 32, .state = 2}, RallyBattleRecord{.attackWhat = 32}});
    Settle();
  };
  push(1);
  EXPECT_EQ(gGVEData.rallyMapData.point[1].state, 2);
  EXPECT_EQ(gGVEData.rallyMapData.record.size(), 1u);
  push(2);  // another rally, which the player isn't in
  EXPECT_EQ(gGVEData.rallyMapData.record.size(), 1u);
  EXPECT_EQ(GetNewRecordNumByRallyId(1), 1);
  EXPECT_EQ(GetNewRecordNumByRallyId(2), 0);
  ClearNewRecordNumByRallyId(1);
  EXPECT_EQ(GetNewRecordNumByRallyId(1), 0);
}

TEST_F(RallyTest, APlantIsNewUntilItIsSeen) {
  const std::int64_t now = host::clocks.serverTime / 1000;
  const auto plant = [](std::int64_t id, std::int64_t from, std::int64_t to) {
    return MakeRef(TRBGvePoint{.pointId = id, .startAt = from, .endAt = to, .rallyId = -1});
  };
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  // Plant 1 ends at this very second and is over; plant 2 starts at it and already counts. The
  // start belongs to the span and the end doesn't.
  server.Push(RallyPointsPush{.points = {{plant(1, now - 9, now), plant(2, now, now + 9)}}});
  Settle();
  ASSERT_TRUE(GetNotLookedRallyPointData());
  EXPECT_EQ(GetNotLookedRallyPointData()->pointId, 2);
  // The host announces it in the city, and only once, whatever the server answers.
  server.Refuse<RallyPointSeenRequest>();
  const auto isTold = [&] {
    ShowFoundPlant();
    return IsOpen("corps_gve_find");
  };
  gCorpsData.corpsId = 5;
  EXPECT_FALSE(isTold());
  EnterScene();
  Step(2);
  EXPECT_FALSE(IsOpen("corps_gve_find"));
  gCorpsData.corpsId = 0;
  EXPECT_FALSE(isTold()) << "nobody goes there with him";
  gCorpsData.corpsId = 5;
  GlobleFunc.AddWindowLoding();
  EXPECT_FALSE(isTold()) << "an answer may lead him elsewhere";
  GlobleFunc.RemoveWindowLoding();
  // The scene is still the city here; the pending change alone holds the window back.
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_FALSE(isTold()) << "he is leaving";
  EnterScene();
  EXPECT_TRUE(isTold());
  Settle();
  Tap("guanbi");
  EXPECT_FALSE(isTold());
  EXPECT_TRUE(GetNotLookedRallyPointData());
  server.Reply<RallyPointSeenRequest>({});
  RequestLookedRallyPoint(2);
  Settle();
  EXPECT_FALSE(GetNotLookedRallyPointData());
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_FALSE(isTold());
  // The point id is the same and only the end differs, so the id alone can't tell whether a plant
  // has been announced.
  server.Push(RallyPointsPush{.points = {{plant(2, now, now + 99)}}});  // the next one, at the same point
  Settle();
  EnterScene();
  EXPECT_TRUE(isTold());
}

}  // namespace

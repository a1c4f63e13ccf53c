// The red points of kinds that consist only of a rule, and of the passes.
#include "game/activity/page_red.h"
#include "game/common/enums.h"
#include "game/items/award.h"
#include "game/top_pvp/top_arena_records.h"
#include "host/data/player.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

using ActivityRedTest = ActivityPagesTest;

// IsRed evaluates one activity and stores the answer, while GetActivityHUDRed merely folds what is
// stored under an entry. The order of the checks matters here: asked before activity 1 was
// evaluated, the HUD stays dark although the rule of that activity would already light it.
TEST_F(ActivityRedTest, TheHudFoldsWhatItsActivitiesHaveStored) {
  Hold(1, ActivityType::vipContect);
  const auto noodles = Hold(2, ActivityType::riceNoddles);
  EXPECT_FALSE(GetActivityHUDRed(kEntry));
  EXPECT_FALSE(IsRed(2));
  EXPECT_TRUE(IsRed(1));
  // One event for each of the two evaluations above. The count keeps growing over the test, so the
  // same 2 further down proves that the unknown id 99 posted nothing.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 2);
  EXPECT_TRUE(GetActivityHUDRed(kEntry));
  EXPECT_FALSE(GetActivityHUDRed(kEntry + 1));
  SetActivityShowRed(99);  // not held
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 2);
  // Nothing but the inventory changes before the next check, so owning a single one of the item is
  // enough to turn activity 2 red.
  Config("ct_item", "ID,item_quality\n161340001,1");
  HandleRewardData(MakeRef(Award{.items = {{.itemId = Rice_Noddle_ItemId, .count = 1}}}));
  EXPECT_TRUE(IsRed(2));

  // Only the server knows about these.
  for (const int kind : {ActivityType::corpSLG, ActivityType::heroStar}) {
    // For these kinds the evaluation hands back the stored flag instead of overwriting it, so the
    // flag set by hand survives IsRed.
    const auto activity = Hold(100 + kind, kind);
    EXPECT_FALSE(IsRed(100 + kind));
    activity->showRed = true;
    EXPECT_TRUE(IsRed(100 + kind));
  }
  // The opposite of the loop above: the stored flag is true, yet evaluating an unknown kind gives
  // false.
  Hold(3, 999)->showRed = true;  // a kind without a rule
  EXPECT_FALSE(IsRed(3));
}

TEST_F(ActivityRedTest, AReachedRewardShinesUntilItIsTaken) {
  const auto bingo = Hold(1, ActivityType::bingo), community = Hold(2, ActivityType::community),
             bind = Hold(3, ActivityType::bind), tasks = Hold(4, ActivityType::loginReward),
             gifts = Hold(5, ActivityType::limitGift);
  // Activity 5 owns gift 1, which needs a recharge, and gift 2, which is free and can be bought
  // twice. Gift 3 belongs to activity 6 and must not count for 5.
  Config("ct_activity_universal_gift", "id,activity_id,recharge_id,buy_nums\n1,5,5,9\n2,5,0,2\n3,6,0,1");
  for (const int id : {1, 2, 3, 4}) EXPECT_FALSE(IsRed(id)) << id;
  EXPECT_TRUE(IsRed(5));  // a free gift, and nothing was bought

  // Scores 1 to 3 are reached and already taken, so nothing is waiting. Raising the total to 4
  // leaves index 4 reached but not taken, while 5 is still out of reach.
  bingo->bingo = MakeRef(BingoRecord{3, {1, 2, 3}});
  EXPECT_FALSE(IsRed(1));
  bingo->bingo->totalScore = 4;
  EXPECT_TRUE(IsRed(1));
  EXPECT_TRUE(GetBingoRedRewardByIdx(1, 4));
  EXPECT_FALSE(GetBingoRedRewardByIdx(1, 5));

  // Channel 1 is done and its reward taken. Channel 4 is done without a taken reward and still
  // doesn't light the point, whereas channel 3 does.
  community->community = MakeRef(CommunityRecord{{{1, true}, {4, true}}, {{1, true}}});
  EXPECT_FALSE(IsRed(2));
  community->community->channelDetails[3] = true;
  EXPECT_TRUE(IsRed(2));

  bind->bind = MakeRef(BindRecord{true, false});
  EXPECT_TRUE(IsRed(3));
  bind->bind->awarded = true;
  EXPECT_FALSE(IsRed(3));

  // The second argument is the state: one task in state 1 is enough, even beside another in state
  // 0.
  tasks->accLogin2 = MakeRef(TaskListRecord{{Task(1, 0), Task(2, 1)}});
  EXPECT_TRUE(IsRed(4));
  // Gift 2 was bought once out of two, so a free purchase is left. At two it is used up, and gift
  // 1 can't keep the point lit because it costs a recharge.
  gifts->limitGift = MakeRef(LimitGiftRecord{{{2, 1}}});
  EXPECT_TRUE(IsRed(5));
  gifts->limitGift->gifts[0].buyCount = 2;
  EXPECT_FALSE(IsRed(5));
}

// GetBattlePassLevelRed gives the level whose reward is waiting, or -1 if there is none. Level 0
// counts as a level with a reward of its own, so 0 must not be read as "nothing".
TEST_F(ActivityRedTest, ABattlePassShowsLevelsTasksAndNewGoods) {
  Config("ct_activity_battle_pass_shop", "id,activity_id,unlock_level\n1,1,3\n2,2,4");
  const auto pass = Hold(1, ActivityType::battlePass)->battlePass = MakeRef<BattlePassRecord>();
  EXPECT_EQ(GetBattlePassLevelRed(1), 0);
  EXPECT_TRUE(IsRed(1));
  pass->freeAwardId = {0, 1};
  pass->level = 1;
  EXPECT_EQ(GetBattlePassLevelRed(1), -1);
  EXPECT_FALSE(IsRed(1));
  pass->paid = true;
  // The paid track is checked separately: level 1 is taken on the free track but not on the paid
  // one, so the result is 1 while the query for the free track stays false.
  pass->paidAwardId = {0};
  EXPECT_EQ(GetBattlePassLevelRed(1), 1);
  EXPECT_FALSE(GetBattlePassLevelRedByType(1, 1, BattlePassReward::Free));
  pass->paidAwardId = {0, 1};
  EXPECT_FALSE(IsRed(1));
  pass->tasks = {Task(1, 1)};
  EXPECT_TRUE(IsRed(1));
  // Without this the open task would keep the activity red and hide what the shop flag contributes
  // below.
  pass->tasks.clear();

  // Goods are new if their level lies above the old level and not above the new one. From 3 to 5
  // the goods at 3 were there before, and those at 4 belong to activity 2. The pair that sets the
  // flag comes last, because the checks after the loop need it set.
  for (const auto& [from, to, isNew] : {std::tuple(0, 2, false), {3, 5, false}, {2, 3, true}}) {
    CheckGetBattlePassShopRed(1, from, to);
    EXPECT_EQ(GetBattlePassShopRed(1), isNew);
  }
  EXPECT_TRUE(IsRed(1));
  SetBattlePassShopRed(false);
  EXPECT_FALSE(IsRed(1));
}

TEST_F(ActivityRedTest, ABoxStandsBehindTheLevelsOfAPass) {
  // The exp values are totals, not steps: a score of 200 reaches level 2, not just level 1. The
  // row with level -1 is the box, with a threshold of 50 against its own score.
  Config("ct_activity_battle_pass_level", "id,activity_id,level,exp\n1,1,0,0\n2,1,1,100\n3,1,-1,50\n4,1,2,200");
  const auto pass = Hold(1, ActivityType::battlePassBox)->battlePassBox = MakeRef<BattlePassBoxRecord>();
  EXPECT_EQ(GetBattlePassLevelRed2(1), 0);
  pass->freeAwardId = {0};
  EXPECT_FALSE(IsRed(1));
  pass->score = 200;
  EXPECT_EQ(GetBattlePassLevelRed2(1), 1);
  pass->freeAwardId = {0, 1};
  EXPECT_EQ(GetBattlePassLevelRed2(1), 2);
  pass->boxScore = 50;
  // Here -1 names the box, unlike in GetBattlePassLevelRed, where it means that nothing waits. The
  // box is reported although the reward of level 2 is still open.
  EXPECT_EQ(GetBattlePassLevelRed2(1), -1);
  pass->targetTasks = {Task(1, 1)};
  EXPECT_TRUE(IsRed(1));
}

TEST_F(ActivityRedTest, TasksOfAPassUnlockWithALevel) {
  Config("ct_activity_battle_pass_task", "id,task_unlock\n1,\"1,5\"\n2,\"2,1\"\n3,\"3,0\"\n4,1");
  DataPlayer.level = 4;
  EXPECT_FALSE(BattlePassTaskIsUnlock(1));
  DataPlayer.level = 5;
  EXPECT_TRUE(BattlePassTaskIsUnlock(1));
  // Task 4 names a condition without a value and task 5 has no row at all; both stay locked, even
  // at the level that unlocks task 1.
  for (const int id : {2, 3, 4, 5}) EXPECT_FALSE(BattlePassTaskIsUnlock(id)) << id;  // no headquarters stand here
}

TEST_F(ActivityRedTest, ATournamentWantsItsTeams) {
  // A stage lasts 100 + 50 + 30 = 180 seconds. The start is 1000 s, so 1050 falls into the team
  // time, 1120 into the play time from 1100 to 1150, and 1200 into the team time of the next
  // stage, which begins at 1180.
  Config("ct_toparena_stage", "id,type,team_time,paly_time,over_time\n2,100,100,50,30\n3,100,100,50,30");
  Config("ct_activity", "activity_id,module_id,type,param1\n1,44,32,100");
  const auto arena = MakeRef<TopArenaRecord>();
  arena->matched = true;
  arena->stage = "GROUP_QUARTER_FINAL";
  arena->selfHighStage = "GROUP_QUARTER_FINAL";
  arena->timing.startTime = 1'000'000;
  const auto activity = MakeRef<ActivityRecord>();
  activity->activityId = 1;
  gActivityData.activities[1] = activity;
  // The activity is held but has no tournament record yet, which must simply give no red point.
  EXPECT_FALSE(IsRed(1));
  activity->topArena = arena;
  for (const auto& [second, isRed] : {std::pair(1050, true), {1120, false}, {1200, true}}) {
    host::clocks.serverTime = second * 1000;
    EXPECT_EQ(IsRed(1), isRed) << second;
  }
}

}  // namespace

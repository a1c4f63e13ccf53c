/*
 * Checks the daily cycle: its task list, the red point and its ranking. The fixture holds activity
 * 5 with a record of tasks, and the functions under test join these with the configured rows.
 * Pushed tasks go through the server fake and change the same record, so Settle has to run before
 * the result is read. The ranking window, too, opens only after its request has been answered.
 */
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity_loop.h"
#include "game/activity/windows/window_966_activity_loop_rank.h"
#include "game/common/enums.h"
#include "game/rank/data_rank.h"
#include "game/task/task_messages.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

struct DailyCycleTest : ActivityPagesTest {
  DailyCycleTest() {
    EnterScene();
    Config("ct_activity_daily_cycle", "id,activity_id\n1,5\n2,5\n3,5\n4,5\n1,6\n2,6");
    cycle = Hold(5, ActivityType::dailyLoop)->dailyCycle = MakeRef<DailyCycleRecord>();
    // The states are 0 unreached, 1 claimable and 2 claimed. Task 99 has no configured row and
    // must not show up in the list.
    cycle->tasks = {Task(4, 1, 7), Task(2, 0), Task(1, 0), Task(3, 2), Task(99, 1)};
  }
  void Push(std::int64_t activity, std::vector<Ref<TaskRecord>> tasks) {
    server.Push(TaskPush{SERVER_TASK_TYPE::dailyCycle, std::move(tasks), activity});
    Settle();
  }
  Ref<DailyCycleRecord> cycle;
};

TEST_F(DailyCycleTest, TasksAreListedAndMarked) {
  // Claimable tasks come first, then unreached and then claimed ones, by ID within a group.
  EXPECT_EQ(Describe(GetActivityLoopTask(5)), "4:claimable 1:unreached 2:unreached 3:claimed");
  EXPECT_EQ(GetActivityLoopTask(5)[0].progress, 7);
  EXPECT_EQ(GetActivityLoopTask(5)[0].cfg->intValue("activity_id"), 5);
  UpdataActivityLoopTaskState(5, 2);  // whatever it was
  EXPECT_EQ(Describe(GetActivityLoopTask(5)), "4:claimable 1:unreached 2:claimed 3:claimed");
  // Without a task ID the claimable tasks become claimed and the unreached one is left alone, so
  // nothing remains for a red point.
  UpdataActivityLoopTaskState(5);
  EXPECT_EQ(Describe(GetActivityLoopTask(5)), "1:unreached 2:claimed 3:claimed 4:claimed");
  EXPECT_FALSE(GetActivityLoopTaskRed(5));
}

TEST_F(DailyCycleTest, APushedTaskThatCanBeClaimedShowsARedPointAtOnce) {
  cycle->tasks = {Task(1, 0), Task(2, 0), Task(3, 0)};
  // Kept to see that a push replaces only the tasks it names and leaves the third object in place.
  const auto third = cycle->tasks[2];
  Forget();
  // Progress alone, in state 0, is stored but raises no red point; state 1 in the next push does.
  Push(5, {Task(2, 0, 4), Task(4, 0)});
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 0);
  EXPECT_EQ(cycle->tasks.size(), 3u);  // the fourth is none of the player's
  EXPECT_EQ(cycle->tasks[1]->progress, 4);
  EXPECT_EQ(cycle->tasks[2], third);
  Push(5, {Task(2, 1, 5)});
  EXPECT_TRUE(GetActivityByActId(5)->showRed);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 1);
  // An activity that isn't held and an empty list must both pass quietly, so the count stays at 1.
  Push(77, {Task(2, 1)});  // not held
  Push(5, {});
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 1);
}

TEST_F(DailyCycleTest, TheRankingOpensWithItsRewards) {
  Config(
      "ct_activity_daily_cycle_rank",
      "id,activity_id,rank_range,rank,rank_type\n3,5,2,\"4,10\",8\n1,5,2,\"1,1\",8\n2,5,2,\"2,3\",8\n4,5,1,\"1,9\",7");
  // Rank 3 in range 2 falls into "2,3", the same rank in range 1 into "1,9". Ranks 0 and 11 are
  // outside the bands and give null.
  EXPECT_EQ(GetActivityLoopRankCfg(5, 2, 3)->intValue("id"), 2);
  EXPECT_EQ(GetActivityLoopRankCfg(5, 1, 3)->intValue("id"), 4);
  EXPECT_FALSE(GetActivityLoopRankCfg(5, 2, 11));
  EXPECT_FALSE(GetActivityLoopRankCfg(5, 2, 0));

  server.On<ActivityRankRequest>([](const ActivityRankRequest& request) {
    RankReply reply;
    reply.self = MakeRef<RankRow>();
    reply.self->rank = request.rankType.value_or(0);
    return reply;
  });
  OpenActivityLoopRankView(5, 2, ActivityType::dailyLoop);
  EXPECT_FALSE(IsOpen("activity_loop_rank"));
  Settle();
  EXPECT_TRUE(IsOpen("activity_loop_rank"));
  const auto sent = server.Sent<ActivityRankRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].actId, 5);
  EXPECT_EQ(sent[0].rankRange, 2);
  // The caller passes only the range; the type 8 comes from the configured rows of range 2, as
  // range 1 would give 7.
  EXPECT_EQ(sent[0].rankType, 8);

  cycle->historyMaxPower = 1234;
  EXPECT_EQ(GetActivityLoopFight(5), 1234);
  Hold(3, ActivityType::dailyLoop);
  const auto running = GetActivityLoopList(ActivityType::dailyLoop);
  ASSERT_EQ(running.size(), 2u);
  // Activity 3 was added after 5 but is listed before it, as the list goes by ID.
  EXPECT_EQ(running[0]->activityId, 3);
}

}  // namespace

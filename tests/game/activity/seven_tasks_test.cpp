/*
 * Checks the seven-day tasks and the growth fund. Tasks arrive as server pushes that are merged
 * into the record held by the fixture; getters then sort them into tabs, and points or the
 * player's level unlock further rewards. The tests watch the posted events as well as the red
 * point, since a push must update both in the right order.
 */
#include "game/activity/seven_tasks.h"

#include <array>

#include "game/common/enums.h"
#include "game/task/task_messages.h"
#include "host/data/player.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

struct SevenTasksTest : ActivityPagesTest {
  SevenTasksTest() {
    EnterScene();
    // Tasks 11 to 14 have a task_order that runs against their ids, so sorting by id would show.
    // 21 is in another tab, 31 opens on day 2 and 41 belongs to another activity.
    Config("ct_activity_seven_days",
           "id,activity_id,begin_day,tab_order,task_order\n11,1,1,1,4\n12,1,1,1,3\n13,1,1,1,2\n14,1,1,1,1\n15,1,1,1,5\n"
           "21,1,1,2,1\n31,1,2,1,1\n41,2,1,1,1");
    Config("ct_activity_seven_days_score", "id,activity_id,score\n1,1,10\n2,1,20\n3,2,1");
    days = Hold(1, ActivityType::sevenHapply)->sevenDays = MakeRef<SevenDaysRecord>();
    days->currentDay = 1;
  }
  // Settle lets the pushed message be handled before the test goes on; checks right after
  // server.Push could still see the old state.
  void Push(std::vector<Ref<TaskRecord>> tasks, std::int64_t activity = 1) {
    server.Push(TaskPush{SERVER_TASK_TYPE::sevenDays, std::move(tasks), activity});
    Settle();
  }
  static std::string States(int day, int tab) {
    // The names are indexed by the task state 0, 1 or 2; at() throws on a state outside this
    // range.
    constexpr std::array kNames = {"unfinished", "claimable", "claimed"};
    std::string text;
    for (const auto& [cfg, data] : GetSevenTaskData(1, day, tab)) {
      text += cfg->strValue("id") + ":" + kNames.at(data->state) + " ";
    }
    return text;
  }
  Ref<SevenDaysRecord> days;
};

TEST_F(SevenTasksTest, PushesAreMergedBeforeTheRedPointIsWorkedOut) {
  Forget();
  Push({Task(11, 0), Task(12, 2)});
  // One task is unfinished and the other claimed, so the flag stays false and no red point event
  // is posted, while the task event comes once for the whole push.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 0);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_task_updated), 1);
  EXPECT_EQ(GetSevenTaskById(1, 12)->state, 2);
  Push({Task(11, 1)});
  EXPECT_TRUE(GetActivityByActId(1)->showRed);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 1);
  // The second push of task 11 replaced its entry instead of adding a third.
  EXPECT_EQ(days->tasks.size(), 2u);
  Push({Task(11, 1)}, 9);  // not held
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 1);

  // What opens tomorrow shows no red point today.
  Push({Task(11, 2), Task(31, 1)});
  EXPECT_FALSE(GetActivityByActId(1)->showRed);
  days->currentDay = 2;
  EXPECT_TRUE(IsRed(1));
}

TEST_F(SevenTasksTest, ATabBeginsWithWhatCanBeClaimed) {
  // Within a state task_order decides: 14 (1) before 11 (4), and 12 (3) before 15 (5).
  Push({Task(11, 1), Task(12, 0), Task(13, 2), Task(14, 1)});
  // Nothing is known of the last but one.
  EXPECT_EQ(States(1, 1), "14:claimable 11:claimable 12:unfinished 15:unfinished 13:claimed ");
  EXPECT_EQ(States(1, 3) + States(5, 1), "");
  // The list shows 15 as unfinished, but no record of it is stored.
  EXPECT_FALSE(GetSevenTaskById(1, 15));
}

TEST_F(SevenTasksTest, PointsBringRewards) {
  const auto state = [](int row) {
    return GetSevenTaskProgressRewardState(1, TD.getTable("ct_activity_seven_days_score").row(row));
  };
  // A claim without the points doesn't count: at 0 points row 2 is TooLittle. Once the total
  // reaches 20 below, the same claim makes it Claimed at once.
  UpdateSevenTaskClaimed(1, 2);
  EXPECT_EQ(state(2), SevenProgressState::TooLittle);
  EXPECT_FALSE(IsRed(1));
  AddSevenTaskTotalScore(1, 10);
  EXPECT_EQ(state(1), SevenProgressState::Claimable);
  EXPECT_TRUE(IsRed(1));
  UpdateSevenTaskClaimed(1, 1);
  AddSevenTaskTotalScore(1, 10);
  EXPECT_EQ(state(1), SevenProgressState::Claimed);
  EXPECT_EQ(state(2), SevenProgressState::Claimed);
  EXPECT_FALSE(IsRed(1));
}

TEST_F(SevenTasksTest, TheGrowthFundRewardsLevels) {
  Config("ct_recharge_growth", "id,player_lv\n1,5\n2,10");
  const auto fund = Hold(2, ActivityType::growth);
  DataPlayer.level = 4;
  EXPECT_FALSE(IsRed(2));
  DataPlayer.level = 5;
  EXPECT_TRUE(IsRed(2));  // also for those who haven't bought it
  EXPECT_FALSE(GetGrowthIsPay(2));
  fund->growth = MakeRef<GrowthRecord>();
  fund->growth->recharge = true;
  fund->growth->claimed = {1};
  // Row 1 is claimed and row 2 needs level 10, so nothing is due at level 5.
  EXPECT_FALSE(IsRed(2));
  EXPECT_TRUE(GetGrowthIsPay(2));
  // The fund stays open as long as a reward is unclaimed, even one whose level isn't reached yet.
  EXPECT_TRUE(GrowthIsOpen(2));
  fund->growth->claimed = {1, 2};
  EXPECT_FALSE(GrowthIsOpen(2));
}

}  // namespace

#include "game/activity/data_activity.h"

#include "tests/fixture.h"

namespace {

constexpr int kKind = 7;
constexpr std::int64_t kNow = 1'000'000;  // seconds

struct ActivityTest : GameTest {
  ActivityTest() {
    ClearPayActivityCommandData();
    host::clocks.serverTime = kNow * 1000;
  }

  void Hold(std::int64_t id, std::int64_t duration, double endTime) {
    gActivityData.activities[id] =
        MakeRef<ActivityRecord>(ActivityRecord{.activityId = id, .duration = duration, .endTime = endTime});
  }
};

TEST_F(ActivityTest, AnEndedActivityIsHeldButNoLongerRuns) {
  Config("ct_activity", "activity_id,module_id\n301,7\n303,7\n305,7\n307,8");
  Hold(305, 100, kNow + 0.5);
  Hold(303, -1, -1);
  Hold(301, 100, kNow);
  Hold(307, -1, -1);  // of another kind
  Hold(309, -1, -1);  // unknown to the configuration

  std::vector<std::int64_t> running;
  for (const auto& record : GetActivityListByModuleId(kKind)) running.push_back(record->activityId);
  EXPECT_EQ(running, (std::vector<std::int64_t>{303, 305}));
  EXPECT_EQ(GetActivityByModuleId(kKind)->activityId, 303);
  EXPECT_FALSE(GetActivityByModuleId(9));
  EXPECT_TRUE(GetActivityByActId(301));
  EXPECT_FALSE(GetActivityByActId(302));
}

TEST_F(ActivityTest, AFirstRechargeIsOpenWhileARewardIsLeft) {
  Config("ct_activity", "activity_id,module_id\n1001,1");
  Config("ct_recharge_first", "id,activity_id\n1,1001\n2,1001\n3,1002");
  const Ref<ConfigRow> activity = TD.getTable("ct_activity").row(1001);
  EXPECT_FALSE(GetFirstActivityIsOpen(activity));  // not held
  Hold(1001, -1, -1);
  EXPECT_FALSE(GetFirstActivityIsOpen(activity));  // its details are missing

  auto& detail = (gActivityData.activities[1001]->firstRecharge = MakeRef<FirstRechargeRecord>())->detail;
  EXPECT_TRUE(GetFirstActivityIsOpen(activity));
  detail = {{.id = 1, .claimedDay = {1, 2, 3}}, {.id = 2, .claimedDay = {1, 3}}};
  EXPECT_TRUE(GetFirstActivityIsOpen(activity));
  detail[1].claimedDay.push_back(2);
  EXPECT_FALSE(GetFirstActivityIsOpen(activity));
}

}  // namespace

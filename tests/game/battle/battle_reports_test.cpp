/*
 * Checks how a report's age is put into words and what happens when a message left with a report
 * is shown.
 */
#include "game/battle/battle_reports.h"

#include "game/common/server_timing.h"
#include "game/tips/simple_tips.h"
#include "host/clock.h"
#include "tests/fixture.h"

namespace {

class BattleReportsTest : public GameTest {};

TEST_F(BattleReportsTest, AgesAreToldInDaysHoursAndMinutes) {
  Text("loc_report_time", "{0} ago");
  Text("loc_day_long", "d");
  Text("loc_hour_long", "h");
  Text("loc_minute_long", "m");
  // Ages are in milliseconds. Less than a minute, even a negative age from a report dated ahead of
  // the clock, reads as 1m, and zero hours or minutes are kept once a larger unit stands before
  // them.
  const struct {
    std::int64_t age;
    const char* text;
  } cases[] = {{-kHour * kMs, "1m ago"},
               {20'000, "1m ago"},
               {59 * kMinute * kMs, "59m ago"},
               {2 * kHour * kMs, "2h0m ago"},
               {(3 * kDay + 5 * kMinute) * kMs, "3d0h5m ago"}};
  for (const auto& [age, text] : cases) EXPECT_EQ(GetReportAge(host::clocks.serverTime - age), text);
}

TEST_F(BattleReportsTest, ACommentIsReadOnce) {
  EnterScene();
  const auto window = Open("battle_result");
  LeaveMessageRecord message{.content = "Well fought"};
  const Ref<Node> badge = window->root->At("badge");
  // The caller's own record is marked as read, so it is checked after the call.
  ShowLeaveMessage(badge, message, 1, 7);
  EXPECT_TRUE(IsOpen("floating_window"));
  EXPECT_TRUE(message.read);
  EXPECT_EQ(badge->getSkin(), "read1");
}

}  // namespace

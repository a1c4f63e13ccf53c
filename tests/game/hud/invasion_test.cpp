/*
 * Checks the countdown to the next wave of an invasion, which the HUD builds from the last known
 * wave and the config. When the time is up the HUD asks the server for the activity again, and the
 * reply decides whether a new countdown starts, the old wave is asked about once more or the
 * display goes. Tests change record_ first, then move the clock with Reach() and let the reply in
 * with Settle().
 */
#include "game/activity/activity_messages.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/data_corps.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

// Starts each test on the map with wave 3 just begun and its details already received.
class InvasionTest : public HudTest {
 protected:
  static constexpr std::int64_t kWave = 1'700'000'000;  // seconds

  InvasionTest() {
    Text("loc_invasion_wave_countdown", "Next wave");
    Config("ct_activity", "activity_id,module_id\n9," + std::to_string(ActivityType::invade));
    Config("ct_slg_invasion_wave", "id,wait_time\n4,600\n5,60");
    record_ = {.state = "INVADING", .wave = 3, .waveTime = kWave * 1000};
    gActivityData.activities[9] = MakeRef(ActivityRecord{.activityId = 9, .duration = -1, .endTime = -1});
    // The reply is built from record_ when the request is handled, so a change made before
    // Settle() can still be part of it.
    server.On<ActivityDetailRequest>([this](const ActivityDetailRequest& request) {
      const auto activity = MakeRef(ActivityRecord{.activityId = request.activityId, .duration = -1});
      if (!record_.state.empty()) activity->slgInvasion = MakeRef<InvasionRecord>(record_);
      return ActivityDetailReply{.activities = activity};
    });
    host::clocks.serverTime = kWave * 1000;
    Show(SCENE_TYPE::SCENE_SLG_UNION);
    Settle();
  }
  // Tells a hidden countdown, "none", from a visible one without text, which is what shows while a
  // reply is awaited.
  std::string Countdown() const {
    return Part("activity_countdown")->isVisible() ? Part("activity_countdown/time_label")->getString() : "none";
  }
  void Reach(std::int64_t second) {
    host::clocks.serverTime = (kWave + second) * 1000;
    PassFrame();
  }

  InvasionRecord record_;
};

// The row of the coming wave gives the wait, and one second is added. Wave 4 comes 600 s after
// wave 3, so second 600 still shows 1 and second 601 nothing. Wave 5 comes 60 s after second 600,
// so 602 shows 661 - 602 = 59.
TEST_F(InvasionTest, EachWaveIsCountedDownTo) {
  Reach(600);
  EXPECT_EQ(Countdown(), "Next wave 00:00:01");
  record_ = {.state = "INVADING", .wave = 4, .waveTime = (kWave + 600) * 1000};
  Reach(601);
  EXPECT_EQ(Countdown(), "");
  Settle();
  Reach(602);
  EXPECT_EQ(Countdown(), "Next wave 00:00:59");
  // The config has no row 6, so there is nothing left to count down to.
  record_.wave = 5;  // the last one
  Reach(661);
  Settle();
  EXPECT_EQ(Countdown(), "none");
  record_ = {.state = "INVADING", .wave = 3, .waveTime = host::clocks.serverTime};
  PostEvent(e_event_type_activity_invade_wave_update);
  Settle();
  EXPECT_NE(Countdown(), "none");
  record_.state = "NOT_OPEN";
  PostEvent(e_event_type_activity_invade_wave_update);
  Settle();
  EXPECT_EQ(Countdown(), "none");
}

TEST_F(InvasionTest, AServerThatIsLateIsAskedOnceASecond) {
  Forget();
  Reach(601);
  for (int i = 0; i < 5; ++i) PassFrame();
  EXPECT_EQ(server.CountSent<ActivityDetailRequest>(), 1);
  Reach(602);  // the answer is still awaited
  EXPECT_EQ(server.CountSent<ActivityDetailRequest>(), 1);
  Settle();  // it tells of the same wave
  Reach(603);
  for (int i = 0; i < 5; ++i) PassFrame();
  // The second and third requests could go only after Settle() had delivered the first answer; the
  // repeated frames don't add to them.
  EXPECT_EQ(server.CountSent<ActivityDetailRequest>(), 3);
  // A refusal doesn't end it.
  Settle();
  server.troubles.push_back({LocalServer::Trouble::kRefuse, 1});
  Reach(605);
  Settle();
  // The HUD still asks after the refusal, otherwise it would not learn of this state.
  record_.state = "NOT_OPEN";
  Reach(606);
  Settle();
  EXPECT_EQ(Countdown(), "none");
}

}  // namespace

/*
 * Tests the activity icons at the top right of the HUD: which of them show, in what order, what
 * their time labels say and what a tap opens. The fixture writes the activity tables and shows the
 * HUD. A test then fills the global player and activity data, and ShowIcons writes the function
 * table and posts the update event that draws the icons anew. Data changed after that needs
 * another event, except where a passing frame or a server answer is what is being tested.
 */
#include "game/activity/activity_messages.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/player/data_player.h"
#include "game/top_pvp/top_arena_records.h"
#include "host/data/player.h"
#include "tests/game/hud/hud_fixture.h"

using namespace FUNC_UNLOCK_TYPE;

namespace {

enum { kWelfare = 1, kZeroBuy, kTournament, kSSEvent };

class ActivityIconsTest : public HudTest {
 protected:
  ActivityIconsTest() {
    const auto row = [](int id, int module, int function) {
      return "\n" + std::to_string(id) + "," + std::to_string(module) + "," + std::to_string(function);
    };
    Config("ct_activity",
           "activity_id,module_id,type" + row(kWelfare, 40, welfare) + row(kZeroBuy, ActivityType::zeroBuy, 99) +
               row(kTournament, ActivityType::topPvp, topPvp) + row(kSSEvent, 41, ssActivity));
    Config("ct_activity_module", "id\n40\n41");
    DataPlayer.level = 5;
    Show();
  }

  // Functions in the order of their icons, all of them open.
  void ShowIcons(const std::vector<int>& first, const std::vector<int>& second = {}) {
    std::string table = "ID,open,unlock,unlock_para,line,order,skin,func_name";
    for (const auto* line : {&first, &second}) {
      int order = static_cast<int>(line->size());
      for (auto id = line->rbegin(); id != line->rend(); ++id, --order) {
        const std::string number = std::to_string(*id);
        table += "\n" + number + ",1,1,1," + (line == &first ? "1," : "2,") + std::to_string(order) + ",skin" + number +
                 ",name" + number;
      }
    }
    Config("ct_function_unlock", table);
    PostEvent(EVENT_TYPE::e_event_type_update_home_activity_icon);
  }
  // The duration is in seconds and -1 means without end. The end time is kept in seconds too,
  // hence the division of the server's milliseconds by 1000.
  void Start(std::int64_t id, std::int64_t duration = -1) {
    const double end = duration == -1 ? -1 : static_cast<double>(host::clocks.serverTime / 1000 + duration);
    gActivityData.activities[id] = MakeRef(ActivityRecord{.activityId = id, .duration = duration, .endTime = end});
  }
  Ref<Node> Icon(int slot) const { return hud->root->At("right_top/activity_icons/icon_anim" + std::to_string(slot)); }
  std::vector<std::string> Shown() const {
    std::vector<std::string> names;
    // Two lines of nine make 18 places, and the second line begins at 10 only when the first is
    // full.
    for (int slot = 1; slot <= 18; ++slot) {
      if (Icon(slot)->isVisible()) names.push_back(std::to_string(slot) + " " + Icon(slot)->getSkin());
    }
    return names;
  }
};

TEST_F(ActivityIconsTest, TwoLinesOfNineAtMost) {
  // Nine of the first eleven fit, so 110 and 111 are dropped. The second line adds its two, which
  // makes 11 icons, with 201 in place 10.
  ShowIcons({101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111}, {201, 202});
  EXPECT_EQ(Shown().size(), 11u);
  EXPECT_EQ(Icon(9)->getSkin(), "skin109");
  EXPECT_EQ(Icon(10)->getSkin(), "skin201");
  EXPECT_EQ(Icon(11)->At("name_label")->getString(), "name202");
  Tap("huodong", "10");
  EXPECT_TRUE(IsOpen("activity_main2"));
  EXPECT_TRUE(Messages().empty());
}

TEST_F(ActivityIconsTest, SomeNeedMoreThanAnOpenFunction) {
  const std::vector<int> functions = {conditionGift, payRebateReceive, welfare, iosSub, zeroBuy, appointMent, topPvp};
  ShowIcons(functions);
  // All seven functions are open, yet none has the data it needs besides.
  EXPECT_EQ(Shown(), std::vector<std::string>());
  for (const int left : {95, 90}) {  // seconds
    gActivityData.facConditionGift.push_back(MakeRef(
        ConditionGiftRecord{.maxNum = 1, .endTime = static_cast<double>(host::clocks.serverTime / 1000 + left)}));
  }
  gPlayerData.isPayRebatOpen = true;
  Start(kWelfare);
  Start(kZeroBuy);
  PlatformHelper.platform = "ios";
  gPlayerData.appointMentIsShow = true;
  PostEvent(EVENT_TYPE::e_event_type_update_home_activity_icon);
  // The seventh is the tournament, which hasn't been started.
  EXPECT_EQ(Shown().size(), 6u);
  gPlayerData.commonClaimed = true;  // nothing is left to receive
  PostEvent(EVENT_TYPE::e_event_type_update_home_activity_icon);
  EXPECT_EQ(Shown().size(), 5u);

  // It counts down to the last gift that runs, and disappears with it.
  PassFrame();
  EXPECT_TRUE(Icon(1)->At("time_label")->isVisible());
  // The gift with 90 seconds left is shown first, as 00:01:30. When it is over, the other one
  // still has 95 - 90 = 5 seconds.
  EXPECT_EQ(Icon(1)->At("time_label")->getString(), "00:01:30");
  host::clocks.serverTime += 90'000;
  PassFrame();
  EXPECT_EQ(Icon(1)->At("time_label")->getString(), "00:00:05");
  // No update event is posted here: the frame itself has to notice the end and take the icon away.
  host::clocks.serverTime += 5'000;
  PassFrame();
  EXPECT_EQ(Shown().size(), 4u);
  EXPECT_FALSE(Icon(1)->At("time_label")->isVisible());
}

TEST_F(ActivityIconsTest, ANewDaysGiftShowsAtOnce) {
  // The start is read from the clock when the request is answered, so a later answer brings a gift
  // that begins on that later day.
  server.On<ConditionGiftsRequest>([](const ConditionGiftsRequest&) {
    return ConditionGiftsReply{
        {MakeRef(ConditionGiftRecord{.startAt = host::clocks.serverTime, .duration = kDay, .maxNum = 1})}};
  });
  ShowIcons({conditionGift});
  Settle();
  EXPECT_TRUE(Shown().empty());
  host::Step(kDay + 60);
  Settle();
  EXPECT_EQ(Shown().size(), 1u);
  // The answer is held back, so the new scene is drawn while yesterday's gift is over and today's
  // is still unknown.
  server.Hold<ConditionGiftsRequest>();
  host::Step(kDay + 60);
  Run(1);
  Show();  // another scene, before the answer
  EXPECT_TRUE(Shown().empty());
  server.Release<ConditionGiftsRequest>();
  Settle();
  EXPECT_EQ(Shown().size(), 1u);
}

TEST_F(ActivityIconsTest, ATournamentTellsItsStage) {
  Start(kTournament);
  const auto arena = MakeRef<TopArenaRecord>();
  ShowIcons({topPvp});
  ASSERT_EQ(Shown().size(), 1u);
  const Ref<Node> label = Icon(1)->At("time_label");
  EXPECT_FALSE(label->isVisible());
  // Before this the activity has no arena record, and the icon shows without a label. The record
  // is shared, so a new stage set on it below reaches the activity as well.
  gActivityData.activities[kTournament]->topArena = arena;
  for (const auto& [stage, text] :
       {std::pair("GROUPING", "loc_toparena_course_substage_8"),
        {"FINISHED", "loc_toparena_course_cd_4"},
        {"INVALID", ""}}) {
    arena->stage = stage;
    PostEvent(EVENT_TYPE::e_event_type_update_home_activity_icon);
    // An unknown stage leaves the label visible with an empty text.
    EXPECT_TRUE(label->isVisible());
    EXPECT_EQ(label->getString(), text);
  }
}

TEST_F(ActivityIconsTest, ARecruitmentEventOpensWhenItsDetailsHaveCome) {
  Start(kSSEvent, 100);
  ShowIcons({ssActivity});
  Tap("huodong", "1");
  EXPECT_FALSE(IsOpen("activity_ss"));
  Settle();
  EXPECT_TRUE(IsOpen("activity_ss"));
  EXPECT_EQ(GetResourcesBar()->root->getSkin(), "ss_unbox");
  Close("activity_ss");
  // It has ended since the icons were drawn.
  host::clocks.serverTime += 100'000;
  Tap("huodong", "1");
  Settle();
  EXPECT_FALSE(IsOpen("activity_ss"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_server_act_is_end"});
}

}  // namespace

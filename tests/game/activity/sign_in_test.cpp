/*
 * Checks the staged seven-day login and the daily sign-in. Both hold a record of reached and
 * claimed days, and the getters combine it with config rows into a state for each day. The daily
 * sign-in also covers missed days, fragments of a chosen hero and rewards for the number of signed
 * days, whose updates change the same record.
 */
#include "game/activity/sign_in.h"

#include "game/common/enums.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

using SignInTest = ActivityPagesTest;

TEST_F(SignInTest, TheLoginGoesOnInStagesOfSevenDays) {
  std::string rows = "id,activity_id,stage,days,res_reward\n";
  // The rows are written from last to first, so the getter has to sort them. The reward amount
  // equals the day, which shows below that the right row was read.
  for (int day = 14; day >= 1; --day) {
    rows += std::to_string(100 + day) + ",1," + std::to_string(day > 7 ? 2 : 1) + "," + std::to_string(day) + ",\"11," +
            std::to_string(day) + "\"\n";
  }
  Config("ct_activity_login", rows);
  // Stage 2 with 3 days reached: days 8, 9 and 10 are open, and 8 is claimed. Claims use the
  // running day number, not the place within the stage.
  const auto login = Hold(1, ActivityType::sevenSign)->login = MakeRef(SevenLoginRecord{2, 3, {8}});
  EXPECT_EQ(GetSevenDayLoginStage(1), 2);
  const auto days = GetSevenDayLogin(1);
  EXPECT_EQ(Describe(days),
            "108:claimed 109:claimable 110:claimable 111:unreached 112:unreached 113:unreached 114:unreached");
  EXPECT_EQ(days[1].reward->rewardData.rewardCount, 9);
  EXPECT_TRUE(IsRed(1));
  UpdateRewardOverData(1, 9);
  UpdateRewardOverData(1, 10);
  EXPECT_FALSE(IsRed(1));
}

struct DailySignTest : ActivityPagesTest {
  DailySignTest() {
    Config("ct_activity_config", "id,para\n1,\"10,20,30\"\n2,\"3006,3007\"");
    Config("ct_hero", "id,hero_id,shard_exchange_1\n3006,3006,171\n3007,3007,172");
    // Six rows make six days. Days 3 and 5 give hero fragments; the others give a resource or an
    // item.
    Config("ct_activity_register",
           "id,res_reward,item_reward,hero_piece_reward\n1,\"11,20\",,0\n2,,\"101,1\",0\n3,,,2\n4,\"11,1\",,0\n5,,,3\n"
           "6,\"11,9\",,0");
    Config("ct_activity_register_days", "id,day\n3,15\n1,3\n2,7");
    Hold(1, ActivityType::dailySign)->circleSign =
        MakeRef(DailySignRecord{{.currentDay = 5, .days = {1, 2, 5}, .revertCount = 2}});
  }
  static std::string States() {
    std::string text;
    for (const SignDayEntry& day : GetDialySignReward(1)) text += StateName(day.state) + " ";
    return text;
  }
};

TEST_F(DailySignTest, MissedDaysCanBeMadeUp) {
  // Days 3 and 4 lie before the current day 5 and were not signed, so they are missed; day 6 is
  // still ahead.
  EXPECT_EQ(States(), "signed signed missed missed signed open ");
  EXPECT_EQ(GetHaveRevertCount(1), 1);
  // Making up a day takes two updates: one signs the day, the other uses up the last remaining
  // make-up.
  UpdateDialySignReceiveDays(1, 4);
  AddDialySignRevertCount(1);
  EXPECT_EQ(States(), "signed signed missed signed signed open ");
  EXPECT_EQ(GetHaveRevertCount(1), 0);
  EXPECT_EQ(GetDialySignRevertCount(9), 0);
}

TEST_F(DailySignTest, SomeDaysGiveFragmentsOfTheChosenHero) {
  // Without a choice the first hero of the config list counts. The fragment item comes from that
  // hero's row, so 3006 gives 171 and 3007 gives 172.
  EXPECT_EQ(GetDialySignHeroId(1), 3006);
  EXPECT_EQ(GetDialySignReward(1)[2].rewardData.rewardId, 171);
  UpdateDailySignHero(1, std::string("3007"));
  EXPECT_EQ(GetDialySignHeroId(1), 3007);
  EXPECT_EQ(GetDialySignReward(1)[2].rewardData.rewardId, 172);
  UpdateDialySignIsSureModelId(1, 2);  // no fragments
  EXPECT_FALSE(GetDialySignIsSureModelId(1));
  UpdateDialySignIsSureModelId(1, 3);
  // Day 4 gives no fragments either and must not take back the confirmation from day 3.
  UpdateDialySignIsSureModelId(1, 4);
  EXPECT_TRUE(GetDialySignIsSureModelId(1));
}

TEST_F(DailySignTest, EachNumberOfDaysRewardsOnce) {
  const auto next = [] { return GetDialySignCurAccReward(1); };
  // Three signed days reach the row for 3. The table is unsorted, yet the lowest unclaimed number
  // of days comes first.
  EXPECT_EQ(next().cfg->intValue("day"), 3);
  EXPECT_TRUE(IsRed(1));
  UpdateDialySignAccId(1, 1);
  EXPECT_EQ(next().cfg->intValue("day"), 7);
  EXPECT_FALSE(next().isAllClaimed);
  EXPECT_FALSE(IsRed(1));
  UpdateDialySignAccId(1, 2);
  UpdateDialySignAccId(1, 3);
  // With nothing left to claim the last row is returned, marked by isAllClaimed, so a caller still
  // gets a row to show.
  EXPECT_EQ(next().cfg->intValue("day"), 15);
  EXPECT_TRUE(next().isAllClaimed);
  for (int day = 6; day < 30; ++day) UpdateDialySignReceiveDays(1, day);
  EXPECT_FALSE(IsRed(1));
}

}  // namespace

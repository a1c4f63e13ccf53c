/*
 * Checks when the rewards of counting activities can be claimed and when the activity gets its red
 * mark. Progress is compared with the thresholds in the tables, and the lists of claims take
 * rewards out again. IsRed recomputes the mark before reading it, so a test can change a record
 * directly and see the effect at once.
 */
#include "game/activity/progress_rewards.h"

#include "game/common/enums.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

using ProgressRewardsTest = ActivityPagesTest;

TEST_F(ProgressRewardsTest, ACounterOpensRewardsUntilTheyAreTaken) {
  Config("ct_activity_recruit_deadline", "id,activity_id,accumulate_times\n1,1,10\n2,1,30");
  Config("ct_activity_accumulated_login", "id,activity_id,days,item_reward\n1,2,1,\"101,100\"\n2,2,3,\"102,200\"");
  const auto recruit = Hold(1, ActivityType::recruitLimit), login = Hold(2, ActivityType::accLogin);
  EXPECT_FALSE(IsRed(1));
  EXPECT_FALSE(IsRed(2));
  recruit->limitRecruit = MakeRef<ProgressRecord>();
  recruit->limitRecruit->progress = 10;
  EXPECT_TRUE(IsRed(1));
  recruit->limitRecruit->claimed = {1};
  EXPECT_FALSE(IsRed(1));
  EXPECT_TRUE(GetRecruitLimitActReward(1, 1));

  // Day 2 doesn't reach the 3 days of reward 2. The reward number sums what has been claimed: 100
  // at first, and 100 + 200 = 300 after SetAccLoginReward.
  login->accLogin = MakeRef(AccLoginRecord{.claimMap = {{1, true}, {2, false}}, .loginDay = 2});
  EXPECT_FALSE(IsRed(2));
  EXPECT_EQ(GetAccLoginRewardNum(2), 100);
  login->accLogin->loginDay = 3;
  EXPECT_TRUE(IsRed(2));
  SetAccLoginReward(2, 2);
  EXPECT_FALSE(IsRed(2));
  EXPECT_EQ(GetAccLoginRewardNum(2), 300);
}

TEST_F(ProgressRewardsTest, TheHeadquartersHaveNoRecordBeforeTheFirstClaim) {
  Config("ct_activity_main_city_level", "id,activity_id,level\n1,1,0\n2,1,99");
  Hold(1, ActivityType::cityUp);
  EXPECT_TRUE(IsRed(1));
  // Hold leaves the activity without details, so the claim has to be kept even though there was no
  // record to put it in.
  SetCityUpActReward(1, 1);
  EXPECT_TRUE(GetCityUpActReward(1, 1));
  EXPECT_FALSE(IsRed(1));
}

TEST_F(ProgressRewardsTest, EachPurchasePaysOutOnce) {
  Config("ct_activity_recharge_task", "id,activity_id,buy_nums\n1,1,2\n2,1,2\n3,1,5\n4,1,5\n5,1,5");
  const auto gift = Hold(1, ActivityType::doubleSurprise)->doubleSurprise = MakeRef<DoubleSurpriseRecord>();
  EXPECT_FALSE(IsRed(1));
  // The pairs are purchases and claims. Reward 2 with {2, 1} has one claim open; reward 1 with {3,
  // 2} is finished, as its claims reach buy_nums; reward 4 with {1, 1} has nothing left to claim
  // but only 1 of 5 purchases, so it is unreached, like 3 without an entry.
  gift->tasks = {{1, {3, 2}}, {2, {2, 1}}, {4, {1, 1}}, {5, {1, 0}}};
  EXPECT_EQ(Describe(GetDoubleGift(1)), "2:claimable 5:claimable 3:unreached 4:unreached 1:claimed");
  EXPECT_EQ(GetDoubleGift(1)[0].completedTimes, 2);
  EXPECT_TRUE(IsRed(1));
}

TEST_F(ProgressRewardsTest, TheAlliancesRewardsAreForThoseWhoHavePaid) {
  Config("ct_activity_alliance_treasure",
         "id,activity_id,type,recharge_score,self_recharge_score\n2,1,1,50,10\n1,1,1,20,0\n3,1,1,90,0\n"
         "4,1,2,5,0\n5,1,2,9,0\n6,1,2,8,0");
  const auto treasure = Hold(1, ActivityType::alliancescout)->allianceTreasure = MakeRef<AllianceTreasureRecord>();
  treasure->allianceProgress = 50;
  // One point short of the 10 that reward 2 asks of the player, so it counts as unreached even
  // though it is in the claimed list.
  treasure->mineProgress = 9;
  treasure->claimed = {1, 2, 4, 5};
  EXPECT_EQ(Describe(GetAllianceRewardCfg(1, 1)),
            "1:claimed 2:unreached 3:unreached");  // the second asks for 10 of one's own
  EXPECT_EQ(Describe(GetAllianceRewardCfg(1, 2)), "6:claimable 4:claimed 5:claimed");
  EXPECT_TRUE(IsRed(1));
  treasure->claimed = {1, 4, 5, 6};
  EXPECT_FALSE(IsRed(1));
  treasure->mineProgress = 10;
  // Type 1 keeps its sequence whatever the states are, while type 2 above puts the claimable
  // reward first.
  EXPECT_EQ(Describe(GetAllianceRewardCfg(1, 1)), "1:claimed 2:claimable 3:unreached");
  EXPECT_TRUE(IsRed(1));
  EXPECT_EQ(GetAllianceCorpsReward(1).size() + GetAllianceSelfReward(1).size(), 6u);
}

}  // namespace

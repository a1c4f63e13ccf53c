/*
 * Checks how recharge activities turn recorded payments, claims and purchases into reward states,
 * red points and lists of packs. The tests write small config tables, put records into
 * gActivityData through Hold and then ask the getters. The records stay shared, so a test can
 * change a field and ask again without storing anything. The clock is set by hand, because
 * first-recharge days and recommended packs depend on it.
 */
#include "game/activity/recharge_offers.h"

#include "game/activity/activity_messages.h"
#include "tests/fixture.h"

namespace {

using Ids = std::vector<std::int64_t>;

// Noon lies half a day from either midnight, so a test can step over the day boundary exactly. The
// server clock counts milliseconds, hence the factor 1000 wherever this value meets it.
constexpr std::int64_t kNoon = 20'000 * kDay + kDay / 2;  // seconds

struct RechargeOffersTest : GameTest {
  RechargeOffersTest() {
    ClearPayActivityCommandData();
    host::clocks.serverTime = kNoon * 1000;
  }
  // Returns the very record that was stored, so later changes through the returned Ref are seen by
  // the getters. Holding an id again replaces its record.
  static Ref<ActivityRecord> Hold(std::int64_t id) {
    return gActivityData.activities[id] = MakeRef(ActivityRecord{.activityId = id, .duration = -1});
  }
};

TEST_F(RechargeOffersTest, AFirstRechargeRewardsThreeDays) {
  using enum FirstRewardState;
  Config("ct_activity", "activity_id,module_id\n1,23");
  // Both rows belong to activity 1, but only 5 gets bought below; 6 proves that one purchase
  // doesn't unlock the other.
  Config("ct_recharge_first", "id,activity_id\n5,1\n6,1");
  EXPECT_EQ(GetFirstRewardState(1, 5, 1), NotBought);
  const auto activity = Hold(1);
  EXPECT_EQ(GetFirstRewardState(1, 5, 1), NotBought);
  activity->firstRecharge = MakeRef(FirstRechargeRecord{{{.id = 5, .time = kNoon * 1000}}});
  const auto states = [] {
    return std::vector{GetFirstRewardState(1, 5, 1), GetFirstRewardState(1, 5, 2), GetFirstRewardState(1, 5, 3)};
  };
  EXPECT_EQ(states(), (std::vector{Claimable, DayAhead, DayAhead}));
  EXPECT_TRUE(UpdateActivityRed(1));
  activity->firstRecharge->detail[0].claimedDay = {1};
  EXPECT_FALSE(UpdateActivityRed(1));
  host::clocks.serverTime += kDay / 2 * 1000 - 1;  // the last millisecond of the day
  EXPECT_EQ(states(), (std::vector{Claimed, DayAhead, DayAhead}));
  // Only twelve hours have passed since the purchase at noon, yet day 2 opens: days are counted by
  // midnights, not by spans of 24 hours.
  host::clocks.serverTime += 1;
  EXPECT_EQ(states(), (std::vector{Claimed, Claimable, DayAhead}));
  EXPECT_TRUE(UpdateActivityRed(1));
  EXPECT_EQ(GetFirstRewardState(1, 6, 1), NotBought);
}

TEST_F(RechargeOffersTest, AnAmountUnlocksItsReward) {
  using enum RechargeRewardState;
  Config("ct_activity", "activity_id,module_id\n1,2\n2,16");
  Config("ct_recharge_accumulate", "id,activity_id,add_price:float\n1,1,10\n2,1,29.9");
  Config("ct_recharge_daily_first", "id,activity_id,add_price:float\n1,2,29.9");
  const auto sum = Hold(1)->accRecharge = MakeRef(RechargeSumRecord{29.9, {1}});
  const auto today = Hold(2)->dailyRecharge = MakeRef(RechargeSumRecord{29.9, {}});
  const auto state = [](int row, double paid) {
    return GetRewardState1(1, paid, TD.getTable("ct_recharge_accumulate").row(row));
  };
  // A claim outweighs the amount: row 1 needs 10 and nothing is paid here, but it is still
  // Claimed.
  EXPECT_EQ(state(1, 0), Claimed);
  EXPECT_EQ(state(2, 29.9), Claimable);
  EXPECT_EQ(state(2, 29.8), TooLittle);
  // For the red point, only whole numbers of the total count.
  EXPECT_FALSE(UpdateActivityRed(1));
  // The total of 29.9 counted as 29 and missed row 2; 30 reaches its 29.9.
  sum->addPrice = 30;
  EXPECT_TRUE(UpdateActivityRed(1));
  // The daily total isn't cut to a whole number: 29.9 reaches 29.9.
  EXPECT_TRUE(UpdateActivityRed(2));
  today->claimedId = {1};
  EXPECT_FALSE(UpdateActivityRed(2));

  // True unless the record flags the id as bought: it holds for an activity without a record, for
  // a false flag (8) and for an id not listed (9).
  EXPECT_TRUE(GetDiamondIsFisrt(3, 7));
  Hold(3)->diamondMall = MakeRef(DiamondMallRecord{{{7, true}, {8, false}}});
  EXPECT_FALSE(GetDiamondIsFisrt(3, 7));
  EXPECT_TRUE(GetDiamondIsFisrt(3, 8));
  EXPECT_TRUE(GetDiamondIsFisrt(3, 9));
}

TEST_F(RechargeOffersTest, PacksAreListedWhileTheyCanBeBought) {
  using enum RechargeRewardState;
  Config("ct_activity", "activity_id,module_id\n1,35");
  Config("ct_recharge_super",
         "id,order,recommend_order,buy_nums,recharge_id\n1,2,1,2,9\n2,1,3,1,0\n3,0,2,1,9\n4,9,0,5,9");
  Config("ct_recharge_super_score", "id,score\n1,10\n2,20\n3,30");
  // Pack 3 is sold out (1 of 1) and goes last despite its order 0; 2 and 1 follow their order.
  // Pack 4 has no entry here, so it isn't listed.
  const auto packs = Hold(1)->superGift = MakeRef(SuperGiftRecord{{{1, 1}, {2, 0}, {3, 1}, {99, 0}}, 20, {1}});
  const auto listed = [] {
    Ids ids;
    for (const GiftPack& pack : GetGiftTotalByActivityId(1)) ids.push_back(pack.data.id);
    return ids;
  };
  EXPECT_EQ(listed(), (Ids{2, 1, 3}));  // this version doesn't know 99
  // With 20 points, row 1 is claimed, row 2 (20) is just reached and row 3 (30) is not. Row 4
  // doesn't exist in the score table and counts as too little.
  EXPECT_EQ(GetPackRewardState(1, 1), Claimed);
  EXPECT_EQ(GetPackRewardState(1, 2), Claimable);
  EXPECT_EQ(GetPackRewardState(1, 3), TooLittle);
  EXPECT_EQ(GetPackRewardState(1, 4), TooLittle);
  EXPECT_EQ(GetOptionalPackRewardState(1, 1), TooLittle);

  EXPECT_TRUE(UpdateActivityRed(1));
  packs->scoreId = {1, 2};
  EXPECT_TRUE(UpdateActivityRed(1));  // one is free
  // Entry 1 is pack 2, the one with recharge_id 0. Its single purchase is now used up and both
  // reached scores are claimed, so nothing is left to show.
  packs->detail[1].buyCount = 1;
  EXPECT_FALSE(UpdateActivityRed(1));

  // Those that are recommended come from another message.
  const double end = kNoon + 1;
  const auto offered = [] {
    Ids ids;
    for (const FaceGiftEntry& gift : GetFaceSuperGifts()) ids.push_back(gift.data.id);
    return ids;
  };
  // Pack 3 is sold out, 4 ends at this very second and 99 has no config row, so 1 and 2 remain.
  // The five entries of type 1 are all stored; the filtering happens on reading. The entry of type
  // 2 is not taken over.
  UpdateFaceGiftData({{{.type = 1, .superGift = {{{1, 1, end}, {2, 0, end}, {3, 1, end}, {4, 0, kNoon}, {99, 0, end}}}},
                       {.type = 2, .superGift = {{{5, 0, end}}}}}});
  EXPECT_EQ(offered(), (Ids{1, 2}));
  EXPECT_EQ(gActivityData.faceSuperGift.size(), 5u);
  // A count of 2 meets the limit of pack 1, which leaves the offer.
  UpdateFaceSuperGift({1, 2, end});
  UpdateFaceSuperGift({5, 0, end});  // not held
  EXPECT_EQ(offered(), Ids{2});
}

}  // namespace

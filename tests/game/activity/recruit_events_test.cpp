/*
 * Checks two recruit activities, SS (id 10) and SSS (id 20), which answer through parallel
 * functions and mostly follow the same rules. The fixture holds one record of each; the tests
 * write config tables, apply updates as they would follow a claim or purchase, and compare the
 * order and state of the resulting lists as text. Red points are worked out anew through IsRed.
 * The shop and the ranking are tested for SSS alone.
 */
#include "game/activity/recruit_events.h"

#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/recruit.h"
#include "tests/fixture.h"
#include "tests/game/states.h"

namespace {

constexpr std::int64_t kSS = 10, kSSS = 20;

struct RecruitEventsTest : GameTest {
  RecruitEventsTest() {
    // The lists are quoted because a comma also separates columns. SS has its heroes in param1 and
    // SSS in param2, which is why the empty fields matter.
    Config("ct_activity", "activity_id,module_id,param1,param2\n10," + std::to_string(ActivityType::ssActivity) +
                              ",\"3,1,2\",\n20," + std::to_string(ActivityType::sssActivity) + ",,\"7,8\"");
    const auto ss = Hold(kSS), sss = Hold(kSSS);
    ss->ssGift = MakeRef<SSGiftRecord>();
    // The two rounds differ on purpose: the progress tables below have rows for other rounds that
    // must not count.
    ss->ssGift->recruit = MakeRef(SRecruitRecord{.round = 2});
    sss->sssGift = MakeRef<SSSGiftRecord>();
    sss->sssGift->recruit = MakeRef(SRecruitRecord{.round = 3});
  }
  static Ref<ActivityRecord> Hold(std::int64_t id) {
    const auto activity = MakeRef<ActivityRecord>();
    activity->activityId = id;
    gActivityData.activities[id] = activity;
    return activity;
  }
  // showRed is a stored flag, not worked out on reading. After a record is changed directly it is
  // stale until SetActivityShowRed runs.
  static bool IsRed(std::int64_t id) {
    SetActivityShowRed(id);
    return GetActivityByActId(id)->showRed;
  }
};

TEST_F(RecruitEventsTest, RewardsBeginWithWhatCanBeClaimed) {
  // Row ids run against the days, so the test can tell them apart: the claim of 1 below means day
  // 1 (row 4), not row 1 with its 5 days. Row 5 belongs to another activity.
  Config("ct_recharge_ss_login", "id,activity_id,days\n1,10,5\n2,10,3\n3,10,2\n4,10,1\n5,11,1");
  Config("ct_recharge_ss_task", "id,activity_id,activation\n1,10,100\n2,10,50\n3,10,20\n4,10,10");
  Config("ct_activity_universal_task", "id,activity_id,para2,order\n1,20,100,1\n2,20,50,3\n3,20,20,2\n4,20,,4");
  auto& login = GetActivitySSData(kSS)->ssGift->login;
  login.days = 3;
  EXPECT_TRUE(IsRed(kSS));
  UpdateActivitySSLogin(kSS, 1);
  // Claimable entries come first, then unreached ones, then claimed ones; within a state the days
  // ascend.
  EXPECT_EQ(Describe(GetActivitySSLogin(kSS), "days"), "2:claimable 3:claimable 5:unreached 1:claimed");
  login.claimed = {1, 2, 3};
  EXPECT_FALSE(IsRed(kSS));

  // All reached login days are claimed by now, so the red point below can only come from the
  // tasks.
  GetActivitySSData(kSS)->ssGift->task.value = 50;
  EXPECT_EQ(GetActivitySSTaskActivation(kSS), 50);
  EXPECT_TRUE(IsRed(kSS));
  // With a value of 50, row 1 (100) is claimed without being reached. Reach is checked before the
  // claim, so it is listed as unreached, unlike a login day or a recharge amount taken by its
  // claim alone.
  for (const int task : {1, 2, 4}) UpdateActivitySSTask(kSS, task);
  EXPECT_EQ(Describe(GetActivitySSTask(kSS)),
            "3:claimable 1:unreached 4:claimed 2:claimed");  // the first was claimed, and isn't reached

  // 60 reaches rows 2 (50) and 3 (20). Row 4 has no para2 and stays unreached rather than counting
  // as a goal of zero.
  GetActivitySSSData(kSSS)->sssGift->task.value = 60;
  EXPECT_TRUE(IsRed(kSSS));
  UpdateActivitySSSTask(kSSS, 3);
  EXPECT_EQ(Describe(GetActivitySSSTask(kSSS)), "2:claimable 1:unreached 4:unreached 3:claimed");
}

TEST_F(RecruitEventsTest, AFreeGiftShowsARedPointUntilItIsSoldOut) {
  const std::string columns = "id,activity_id,buy_type,buy_nums,order,recharge_id,price\n";
  // The same four gifts for either activity: 1 is free with a limit of 2, 2 needs a recharge and
  // has no limit, 3 costs 50, and the price of 4 lacks its amount.
  const auto gifts = [&](int activity) {
    const std::string id = std::to_string(activity);
    return columns + "1," + id + ",1,2,3,0,\"11,0\"\n2," + id + ",0,1,2,9,\"11,0\"\n3," + id +
           ",1,1,1,0,\"11,50\"\n4," + id + ",1,1,4,0,11";
  };
  Config("ct_recharge_ss_gift", gifts(kSS));
  Config("ct_activity_universal_gift", gifts(kSSS));
  for (const auto& [id, update, list] : {std::tuple(kSS, &UpdateActivitySSGift, &GetActivitySSGift),
                                         {kSSS, &UpdateActivitySSSGift, &GetActivitySSSGift}}) {
    EXPECT_TRUE(IsRed(id));
    update(id, 1, 1);
    update(id, 2, 50);  // without a limit
    EXPECT_TRUE(IsRed(id));
    EXPECT_EQ(Describe(list(id)), "3:open 2:open 1:open 4:open");
    // Purchases add up: 1 and 1 reach the limit of 2. The gift then moves behind the open ones,
    // which otherwise follow the order column.
    update(id, 1, 1);
    EXPECT_EQ(Describe(list(id)), "3:open 2:open 4:open 1:sold out");
    EXPECT_FALSE(IsRed(id));  // the others cost something, or nobody knows what
  }
}

TEST_F(RecruitEventsTest, DrawsUnlockRewardsStepByStep) {
  Config("ct_recharge_ss_progress", "id,activity_id,round,times\n3,10,2,60\n1,10,2,10\n2,10,2,30\n4,10,3,1\n5,11,2,1");
  Config("ct_activity_universal_progress",
         "id,activity_id,round,times\n3,20,\"1,3\",60\n1,20,\"1,3\",10\n2,20,\"1,3\",30\n4,20,\"4,99\",1");
  // SS rows name one round, SSS rows a pair. Both 3, the second number of "1,3", and 4, the first
  // of "4,99", match.
  EXPECT_EQ(GetActivitySSProgress(kSS, 3).size(), 1u);
  EXPECT_EQ(GetActivitySSSProgress(kSSS, 3).size(), 3u);
  EXPECT_EQ(GetActivitySSSProgress(kSSS, 4).size(), 1u);
  // Rewards need 10, 30 and 60 draws. At 29 with row 1 claimed nothing is due, at 30 row 2 is. A
  // free draw shows the red point by itself, even at 0 draws with everything claimed.
  const struct {
    int progress;
    std::vector<std::int64_t> claimed;
    bool isFree, isRed;
  } cases[] = {
      {9, {}, false, false},  {9, {}, true, true},           {10, {}, false, true},     {29, {1}, false, false},
      {30, {1}, false, true}, {99, {1, 2, 3}, false, false}, {0, {1, 2, 3}, true, true}};
  for (const auto& [progress, claimed, isFree, isRed] : cases) {
    const SRecruitRecord record{.progress = progress, .claimed = claimed, .isFree = isFree};
    auto inSS = record, inSSS = record;
    // Row 4 of either table needs a single draw but belongs to a later round. If rounds were
    // ignored, 9 draws would already show a red point.
    inSS.round = 2;
    inSSS.round = 3;
    UpdateActivitySSRecruitData(kSS, MakeRef<SRecruitRecord>(inSS));
    UpdateActivitySSSRecruitData(kSSS, MakeRef<SRecruitRecord>(inSSS));
    EXPECT_EQ(IsRed(kSS), isRed) << progress;
    EXPECT_EQ(IsRed(kSSS), isRed) << progress;
  }
}

TEST_F(RecruitEventsTest, TheShopCountsWhatWasBought) {
  Config("ct_shop_goods", "id,shop_id,limit,sell_price,shop_item_order\n1,5,-1,0,3\n2,5,2,10,1\n3,5,1,0,2\n4,6,1,0,1");
  // The shop id selects the goods: those of shop 5 are listed by shop_item_order, and row 4 of
  // shop 6 is left out.
  GetActivitySSSData(kSSS)->sssGift->shopInfo.shopId = 5;
  EXPECT_EQ(Describe(GetActivitySSSGoods(kSSS)), "2:priced 3:free 1:free");
  // Goods 2 reach their limit of 2 through two purchases of 1, and 3 through one. Goods 1 have the
  // limit -1 and never sell out. Unlike gifts, sold-out goods keep their place.
  for (const int goods : {1, 2, 2, 3}) UpdateActivitySSSGoods({.actId = kSSS, .goodsId = goods, .buyCount = 1});
  EXPECT_EQ(Describe(GetActivitySSSGoods(kSSS)), "2:sold out 3:sold out 1:free");
  EXPECT_EQ(GetActivitySSSGoods(kSSS)[0].buyCount, 2);
  EXPECT_FALSE(IsRed(kSSS));  // the shop has no say
}

TEST_F(RecruitEventsTest, TheRankingIsReplacedWhole) {
  Config("ct_activity_universal_rank", "id,activity_id,rank\n3,20,\"6,20\"\n1,20,\"1,1\"\n2,20,\"2,5\"");
  // Both ends of each pair belong to the row, so 2 and 5 give row 2. The rows are stored out of
  // order, and rank 21 lies behind the last one.
  for (const auto& [rank, row] : {std::pair(1, 1), {2, 2}, {5, 2}, {6, 3}, {20, 3}}) {
    EXPECT_EQ(GetSSSRankRewardByRank(kSSS, rank)->intValue("id"), row) << rank;
  }
  EXPECT_FALSE(GetSSSRankRewardByRank(kSSS, 21));
  EXPECT_FALSE(GetActivitySSSRankSelf(kSSS));
  const auto first = MakeRef<RankRow>(), own = MakeRef<RankRow>();
  first->rank = 1;
  own->rank = 7;
  UpdateActivitySSSRankData(kSSS, MakeRef(RankReply{{first, own}, own}));
  // An empty reply leaves the held ranking as it is. The rows are found by rank, so own is at 7
  // although only two rows came.
  UpdateActivitySSSRankData(kSSS, {});
  EXPECT_EQ(GetActivitySSSRankData(kSSS).at(7), own);
  EXPECT_EQ(GetActivitySSSRankSelf(kSSS), own);
}

TEST_F(RecruitEventsTest, ThePageListsHeroesAndAwards) {
  EXPECT_EQ(GetActivityHeroList(kSS, "param1"), (std::vector<std::int64_t>{3, 1, 2}));
  EXPECT_EQ(GetActivitySSSHero(kSSS), (std::vector<std::int64_t>{7, 8}));
  // A resource with a count of 0 gives no entry, so the list stays empty.
  EXPECT_TRUE(GetActivitySSReward({.resources = {{1, 0}}}).empty());
  const auto entries = GetActivitySSReward(
      {.items = {{.itemId = 1, .count = 2}},
       .resources = {{1, 5}},
       .heroes = {MakeRef<HeroRecord>()},
       .exp = 6,
       .actExp = 7});
  // The entries come in a fixed sequence, whatever the order of the fields. Only the two kinds of
  // experience carry their amount in expCount; for the others it stays 0.
  std::string types;
  for (const auto& entry : entries) types += entry.rewardType + " " + std::to_string(entry.expCount) + " ";
  EXPECT_EQ(types, "hero 0 item 0 res 0 exp 6 battlepass 7 ");
}

}  // namespace

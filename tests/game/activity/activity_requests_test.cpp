/*
 * Sends the requests of the activity pages to a scripted server and checks what their answers
 * change: items, records, events, pop-ups and the caller's callback. A test scripts the reply
 * first, then sends the request, and looks at the result after Settle has let the answer through.
 * A request without a scripted reply gets the server's default answer. The fixture holds activity
 * 1 for the tests, and they attach the record of a kind to it where a request needs one.
 */
#include "game/activity/activity_requests.h"

#include "game/common/enums.h"
#include "game/heroes/data_hero.h"
#include "game/items/items.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

struct ActivityRequestsTest : GameTest {
  // The activity data is global, so it is cleared before activity 1 is put in. Forget comes last,
  // so that events and messages caused by the setup don't enter the counts of a test.
  ActivityRequestsTest() {
    EnterScene();
    ClearPayActivityCommandData();
    Config("ct_activity", "activity_id,module_id\n1,35");
    Config("ct_recharge_super_score", "id,score\n1,10");
    Config("ct_item", "ID,item_quality,item_para2\n1001,1,10\n1002,1,1");
    gActivityData.activities[1] = MakeRef(ActivityRecord{.activityId = 1, .duration = -1});
    Forget();
  }
  static Ref<Award> Items(std::int64_t count) { return MakeRef(Award{.items = {{.itemId = 1001, .count = count}}}); }
};

TEST_F(ActivityRequestsTest, AClaimIsBookedAndShownOnce) {
  int claimed = 0;
  // A reply without an award adds 100 instead of 1, so a wrong answer can't pass for a missing or
  // a doubled call.
  const auto callback = [&](const ActivityAwardReply& reply) { claimed += reply.award ? 1 : 100; };
  server.Reply<ActivityTaskRewardRequest>({Items(3)});
  RequestGetReward({.actId = 1, .allClaim = true}, callback);
  Settle();
  EXPECT_EQ(GetItemNum(1001), 3);
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(claimed, 1);
  // A claim for everything is sent without an id.
  EXPECT_FALSE(server.Sent<ActivityTaskRewardRequest>().at(0).id);

  // Without a reward nothing opens, but the caller is still told.
  Close("custom_reward");
  Forget();
  // The award is there but empty: the callback still counts it as 1, and the red point event is
  // still posted.
  server.Reply<ActivityTaskRewardRequest>({MakeRef<Award>()});
  RequestGetReward({.actId = 1, .id = 7}, callback);
  Settle();
  EXPECT_FALSE(IsOpen("custom_reward"));
  EXPECT_EQ(claimed, 2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 1);

  // A reward that wasn't granted must not be marked.
  server.Garble<ActivityTaskRewardRequest>();
  RequestGetReward({.actId = 1, .id = 7}, callback);
  Settle();
  EXPECT_EQ(claimed, 2);
  EXPECT_FALSE(host::IsBusy());
}

TEST_F(ActivityRequestsTest, TheRedPointGoesWithTheLastClaim) {
  const auto packs = gActivityData.activities[1]->superGift = MakeRef<SuperGiftRecord>();
  // The config asks 10 points for reward 1. With 10 points and nothing in scoreId the reward is
  // waiting, so the activity starts out red.
  packs->score = 10;
  SetActivityShowRed(1);
  ASSERT_TRUE(gActivityData.activities[1]->showRed);
  server.Reply<SSTaskRewardRequest>({Items(1)});
  // The callback is what marks the reward as taken. The red point must therefore be evaluated
  // after it; evaluated earlier, it would still see an empty scoreId and stay lit.
  RequestActivitySSTaskReward({{.activityId = 1, .id = 1}}, [&](const auto&) { packs->scoreId = {1}; });
  Settle();
  EXPECT_FALSE(gActivityData.activities[1]->showRed);

  // Opens the reward again, so that the recruit request has to clear the red point by itself.
  packs->scoreId = {};
  SetActivityShowRed(1);
  server.Reply<SSRecruitRequest>({Items(1)});
  RequestActivitySSRecruit({.activityId = 1}, [&](const auto&) { packs->scoreId = {1}; });
  Settle();
  EXPECT_FALSE(gActivityData.activities[1]->showRed);

  // An activity that isn't held brings its reward, too.
  server.Reply<SSGiftRewardRequest>({Items(1)});
  RequestActivitySSGiftReward({{.activityId = 9, .id = 1}});
  Settle();
  EXPECT_EQ(GetItemNum(1001), 3);
}

TEST_F(ActivityRequestsTest, ProgressOfTheFirstDaysIsMarked) {
  const auto days = gActivityData.activities[1]->sevenDays = MakeRef<SevenDaysRecord>();
  // The repeated 4 is marked once. The request for activity 9, which isn't held, must leave the
  // record of activity 1 alone.
  for (const int id : {4, 5, 4}) RequestSevenTaskProgressRrward({.actId = 1, .id = id});
  RequestSevenTaskProgressRrward({.actId = 9, .id = 4});
  Settle();
  EXPECT_EQ(days->claimed, (std::vector<std::int64_t>{4, 5}));
}

TEST_F(ActivityRequestsTest, TheWishingPoolGivesItemsAlone) {
  // The messages are built from this text, so the name and the count of each item can be checked,
  // in the order of the award.
  Text("loc_wishing_pool_get_tips", "{0} x{1}");
  const double gold = DataPlayer.GetGold();
  const auto award = Items(2);
  award->items.push_back({.itemId = 1002, .count = 1});
  // The award also carries gold, which must be neither booked nor announced: the wish books its
  // items and leaves resources aside.
  award->resources = {{TRBResourceType::GOLD, 500}};
  server.Reply<WishRequest>({award, MakeRef(WishPoolRecord{.wishTimes = 4})});
  RequestActivityWishReward({.actId = 1});
  Settle();
  EXPECT_EQ(GetItemNum(1001), 2);
  EXPECT_EQ(DataPlayer.GetGold(), gold);
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_item_name_1001 x2", "loc_item_name_1002 x1"}));
  EXPECT_EQ(gActivityData.activities[1]->wishPool->wishTimes, 4);
  EXPECT_FALSE(IsOpen("custom_reward"));
}

TEST_F(ActivityRequestsTest, AnOrderIsAlwaysAnswered) {
  // No award was scripted, yet the pop-up opens. That differs from RequestGetReward, which opens
  // nothing for an empty award.
  RequestActivityExchange({.actId = 1, .orderId = "123"});  // and rewards nothing
  Settle();
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_rice_noddles_update), 1);
}

TEST_F(ActivityRequestsTest, AHeroWhomThePlayerHasBecomesFragments) {
  Config("ct_hero", "id,hero_id,quality,shard_exchange_1,init_star\n3006,3006,4,1001,1");
  const auto hero = MakeRef(HeroRecord{.heroId = 3006, .modelId = 3006});
  // The hero must be owned before the request, otherwise the reply would bring a new hero and no
  // fragments.
  UpdateOneHeroData(hero, true);
  server.Reply<RecruitRequest>({.award = MakeRef(Award{.heroes = {hero}})});
  RequestSRecruitStart({.id = 1});
  Settle();
  // The hero's exchange item is 1001, and its item_para2 of 10 gives the number of fragments. The
  // success event is posted although the hero was converted.
  EXPECT_EQ(GetItemNum(1001), 10);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_hero_recruit_success), 1);
}

TEST_F(ActivityRequestsTest, AVipWinsALevelAtOnce) {
  bool isCalled = false;
  server.Reply<VipMopRequest>({Items(5)});
  // One reply has to do three things: run the callback, open the pop-up and book the five items.
  RequestVipMop({.pveType = BattlePveType::WarLord, .passId = 3}, [&](const auto&) { isCalled = true; });
  Settle();
  EXPECT_TRUE(isCalled);
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(GetItemNum(1001), 5);
}

}  // namespace

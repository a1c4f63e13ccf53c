// The sample shop: what is bought there is credited once, and shows in the activities.
#include <gtest/gtest.h>

#include <tuple>
#include <utility>

#include "app/world/items.h"
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity_server.h"
#include "game/air_command/air_command_messages.h"
#include "game/battle/data_battle.h"
#include "game/common/enums.h"
#include "game/corps/corps_messages.h"
#include "game/gve/data_gve.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_messages.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/battle.h"
#include "host/data/player.h"
#include "host/host.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "tests/app/sample_game.h"

namespace {

// Orders goods and claims rewards, then compares balances, items and activity pages with what they
// were before. Buy sends an order itself, while the lines given to Do go through the windows as a
// player would. Requests are answered while host::Settle runs, so results are read after it.
// DataPlayer and gPlayerData are the client's side, server.player and sampleItems the server's.
constexpr std::int64_t kCards = 3201, kMall = 1901, kSum = 201;

struct SampleShopTest : SampleGameTest {
  SampleShopTest() { ClientVersion.publishVersion = 2; }
  // Buys, and looks at the activity again.
  static Ref<ActivityRecord> Buy(const MoneyPayParam& order) {
    RequestMoneyPay(order);
    host::Settle();
    host::Run(0.1);  // the store's page closes
    // The client's record of the activity is from before the purchase, so it is fetched again
    // before it is returned.
    RequestActivityById(order.activityId);
    host::Settle();
    return GetActivityByActId(order.activityId);
  }
};

TEST_F(SampleShopTest, APaidOrderIsCreditedOnce) {
  const double before = DataPlayer.GetDiamond();
  const int credited = gActivityData.paySuccess;
  const MoneyPayParam order{.activityId = kMall, .goodsId = 1};
  EXPECT_TRUE(Buy(order)->diamondMall->goods.at(0).firstRecharge);
  EXPECT_EQ(DataPlayer.GetDiamond(), before + 120);  // with the bonus of the first purchase
  ASSERT_EQ(DataLibrary.paidOrders.size(), 1u);
  // The same order comes in a second time, and paySuccess still rises by one only.
  server.onPay(DataLibrary.paidOrders[0]);  // the store tells it again
  host::Settle();
  EXPECT_EQ(gActivityData.paySuccess, credited + 1);
  // Without the bonus the same goods bring 60, which makes 120 + 60 = 180 in all.
  Buy(order);
  EXPECT_EQ(DataPlayer.GetDiamond(), before + 180);

  RequestActivityById(kSum);
  host::Settle();
  // Two purchases at 6 each; had the repeated order counted, this would be 18.
  EXPECT_EQ(GetActivityByActId(kSum)->accRecharge->addPrice, 12);
  EXPECT_TRUE(GetActivityByActId(kSum)->showRed);
}

TEST_F(SampleShopTest, TokenCoinsPayWithoutTheStore) {
  EXPECT_FALSE(IsCardIsBuy(2));
  MoneyPayParam order{.activityId = kMall, .goodsId = 2, .useToken = true};
  RequestSDKPay(order);
  host::Settle();
  // He starts with 40 coins and these goods cost 30.
  EXPECT_EQ(gPlayerData.tokenCoin, 10);
  EXPECT_TRUE(DataLibrary.paidOrders.empty());
  Buy({.activityId = kCards, .rechargeType = RECHARGE_TYPE::RECHARGE_MONTH_CARD, .goodsId = 2});
  EXPECT_TRUE(IsCardIsBuy(2));
}

TEST_F(SampleShopTest, TokenCoinsPayOnlyAsLongAsTheyLast) {
  const double before = DataPlayer.GetDiamond();
  // 40 - 30 leaves 10, and 10 - 6 leaves 4, which is too little for the last order. All three are
  // sent before host::Settle, so the limit has to hold without a pause between them.
  for (const std::int64_t goods : {2, 1, 2}) {  // 30, 6 and 30 of 40 coins
    RequestSDKPay({.activityId = kMall, .goodsId = goods, .useToken = true});
  }
  host::Settle();
  EXPECT_EQ(gPlayerData.tokenCoin, 4);
  EXPECT_EQ(DataPlayer.GetDiamond(), before + 600 + 120);
}

TEST_F(SampleShopTest, NobodyPaysForWhatWouldNotCome) {
  ClientVersion.publishVersion = 0;
  const struct {
    std::int64_t activity, goods;
    int times;           // that it is delivered
    const char* choice;  // first
  } cases[] = {
      {2401, 1, 1, ""},    // a fund
      {kCards, 5, 1, ""},  // a card for good
      {kCards, 1, 3, ""},  // another month
      {3501, 4, 1, ""},    // the only one
      {2301, 2, 1, ""},    // a first purchase
      {2001, 3, 1, ""},    // a task
      {4801, 1, 1, ""},    // paid back
      {4901, 1, 0, ""},    // nothing is chosen
      {4901, 1, 2, "page 4901 choose 1 2"}};
  // Each case buys through the windows until nothing more would be delivered, and then tries once
  // more. The month card is the exception: after three purchases it can still be bought.
  for (const auto& [activity, goods, times, choice] : cases) {
    const std::string order = "buy " + std::to_string(activity) + " " + std::to_string(goods);
    if (*choice != 0) Do(choice);
    const int before = gActivityData.paySuccess;
    for (int i = 0; i < times; ++i) {
      for (const std::string& line : {order, std::string("tap money"), std::string("home")}) Do(line);
    }
    // Where times is 0 nothing has been bought yet, and the order is refused from the start
    // because no choice was made.
    EXPECT_EQ(IsRefused(order), times < 3) << order;
    Do("home");
    const int type = activity == kCards ? RECHARGE_TYPE::RECHARGE_MONTH_CARD : 0;
    // This order goes past the window that has just refused it, so the server has to turn it down
    // as well. For the fund paySuccess rises by 1 in the loop above and must stay there.
    if (times < 3) Buy({.activityId = activity, .rechargeType = type, .goodsId = goods});
    EXPECT_EQ(gActivityData.paySuccess, before + times) << order;
  }
  // These are refused without any purchase before them.
  for (const char* order : {"buy 401 1", "buy 101 1", "buy 3201 3", "buy 3501 5"}) {
    EXPECT_TRUE(IsRefused(order)) << order;
  }
}

TEST_F(SampleShopTest, ACardForGoodPaysEveryDay) {
  Do("buy 3201 2");
  Do("tap money");
  Do("home");
  Do("buy 3201 5");
  Do("tap money");
  Do("home");
  // The month card has run out after 31 days, while card 5 still has its diamonds to claim.
  Pass(31 * 86'400);
  const std::string page = Do("page 3201");
  EXPECT_TRUE(Tells(page, "2 100 Diamonds: not bought")) << page;
  EXPECT_TRUE(Tells(page, "5 100 Diamonds: to claim today")) << page;
  const double before = DataPlayer.GetDiamond();
  Do("page 3201 claim 5");
  EXPECT_EQ(DataPlayer.GetDiamond(), before + 100);
}

TEST_F(SampleShopTest, NoMoreAttacksOnAPlantThatIsGone) {
  Do("open 731 key=201");
  Do("tap queren");
  Do("tap confirm");
  Do("wait 12");  // others join
  Do("tap queren");
  // Noted while the rally still stands, because the requests further down name it after its end.
  const std::int64_t rally = gGVEData.rallyMapData.rallyId, building = gGVEData.rallyMapData.point.back().level;
  const double diamonds = DataPlayer.GetDiamond(), gold = DataPlayer.gold;
  Pass(21'600);
  Do("tap jia");
  EXPECT_TRUE(Tells(Do("tap confirm"), "(refused: RallyBuyAttackRequest)"));
  EXPECT_EQ(gGVEData.rallyMapData.profile.boughtCount, 0);
  // The window has refused already, so a quick fight and a battle are now requested directly.
  // Neither may start a battle or cost diamonds or gold.
  RequestVipMop({.pveType = BattlePveType::GVE, .passId = building, .rallyId = rally});
  RequestPveStartBattle(PveStartParam{.pveType = BattlePveType::GVE, .passId = building, .rallyId = rally});
  host::Settle();
  EXPECT_FALSE(host::GetBattle());
  EXPECT_EQ(DataPlayer.GetDiamond(), diamonds);
  EXPECT_EQ(DataPlayer.gold, gold);
}

// Windows don't ask for these things, unless they have missed some news.
TEST_F(SampleShopTest, WhatTheServerRefusesCostsNothing) {
  // Hands the encoded request straight to the server, past any check of the client, and returns
  // copies of what the player owns there, to be compared with an earlier state.
  const auto ask = [](const auto& request) {
    const auto answer = server.Handle({request.kMessage, MessageCodec::Encode(request)});
    EXPECT_EQ(answer.kind, LocalServer::Answer::kRefused) << "the client would book it";
    return std::tuple(server.player.gold, server.player.diamond, sampleItems);
  };
  constexpr std::int64_t kHero = 4001, kNobody = 1, kStoneThatHeLacks = 140750003;
  // Set before the state is noted, so that this entry is on both sides of the comparisons.
  sampleItems[kStoneThatHeLacks] = 0;
  const auto before = std::tuple(server.player.gold, server.player.diamond, sampleItems);
  EXPECT_EQ(ask(HeroStageUpRequest{.upHeroId = kHero, .consumeItemId = kStoneThatHeLacks}), before);
  // One of the two heroes doesn't exist. The request must fail as a whole, so the one he does have
  // stays.
  RequestHeroDecompose({kHero, kNobody}, false, false, {});
  host::Settle();
  EXPECT_TRUE(GetHeroDataByHeroId(kHero));

  const auto diamonds = std::exchange(server.player.diamond, 15);  // the first donation costs 20
  // The result is not compared with the noted state, since the diamonds were lowered to 15 for
  // this request. They are put back afterwards, because the later comparisons need the old amount.
  ask(CorpsDonateRequest{.donateType = CorpsDonateRequest::kDiamond, .useDiamond = true});
  EXPECT_EQ(server.player.diamond, 15);
  server.player.diamond = diamonds;

  Do("alliance expel");
  EXPECT_EQ(ask(CorpsReplaceLeaderRequest{}), before);
  EXPECT_EQ(ask(AirPartBuildRequest{.taskId = 12}), before) << "that part stands already";
}

TEST_F(SampleShopTest, AFirstPurchaseRewardsThreeDays) {
  ClientVersion.publishVersion = 0;
  Do("buy 2301 1");
  Do("tap money");
  Do("home");
  const std::int64_t orders = GetItemNum(150240001);
  Do("page 2301 claim 1");
  EXPECT_EQ(GetItemNum(150240001), orders + 1);
  Do("home");
  EXPECT_TRUE(IsRefused("page 2301 claim 1"));
  // One claim now hands out the rewards of both days together, 5 reports and 5 speedups, and
  // leaves nothing for a second claim.
  Pass(2 * 86'400);  // both of the others have come
  const std::int64_t reports = GetItemNum(130120001), speedups = GetItemNum(120130001);
  Do("page 2301 claim 1");
  EXPECT_EQ(GetItemNum(130120001), reports + 5);
  EXPECT_EQ(GetItemNum(120130001), speedups + 5);
  EXPECT_TRUE(IsRefused("page 2301 claim 1"));
}

TEST_F(SampleShopTest, AnEndToVideosIsForGood) {
  Buy({.rechargeType = RECHARGE_TYPE::RECHARGE_AD_FREE});
  EXPECT_TRUE(gShopData.adFree);
  // A login fetches the player's state again, so the flag must be known to the server and not just
  // to the client.
  Do("login");
  EXPECT_TRUE(gShopData.adFree);
}

TEST_F(SampleShopTest, WhoClosesTheStorePaysNothing) {
  ClientVersion.publishVersion = 0;
  const double before = DataPlayer.GetDiamond();
  Do("device unpaid");
  // The store is closed unpaid in the first round only. The second round brings 120 and not 60, so
  // the abandoned order hasn't used up the bonus of the first purchase.
  for (const double bought : {0, 120}) {
    Do("buy 1901 1");
    Do("tap money");
    EXPECT_EQ(DataPlayer.GetDiamond(), before + bought);
    Do("home");
  }
}

}  // namespace

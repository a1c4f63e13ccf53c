// The sample shop: what is bought there is credited once, and shows in the activities.
#include <gtest/gtest.h>

#include "game/activity/data_activity_server.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "tests/app/sample_game.h"

namespace {

constexpr std::int64_t kCards = 3201, kMall = 1901, kSum = 201;

struct SampleShopTest : SampleGameTest {
  SampleShopTest() { ClientVersion.publishVersion = 2; }
  // Buys, and looks at the activity again.
  static Ref<ActivityRecord> Buy(const MoneyPayParam& order) {
    RequestMoneyPay(order);
    host::Settle();
    host::Run(0.1);  // the store's page closes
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
  server.onPay(DataLibrary.paidOrders[0]);  // the store tells it again
  host::Settle();
  EXPECT_EQ(gActivityData.paySuccess, credited + 1);
  Buy(order);
  EXPECT_EQ(DataPlayer.GetDiamond(), before + 180);

  RequestActivityById(kSum);
  host::Settle();
  EXPECT_EQ(GetActivityByActId(kSum)->accRecharge->addPrice, 12);
  EXPECT_TRUE(GetActivityByActId(kSum)->showRed);
}

TEST_F(SampleShopTest, TokenCoinsPayWithoutTheStore) {
  EXPECT_FALSE(IsCardIsBuy(2));
  MoneyPayParam order{.activityId = kMall, .goodsId = 2, .useToken = true};
  RequestSDKPay(order);
  host::Settle();
  EXPECT_EQ(gPlayerData.tokenCoin, 10);
  EXPECT_TRUE(DataLibrary.paidOrders.empty());
  Buy({.activityId = kCards, .rechargeType = RECHARGE_TYPE::RECHARGE_MONTH_CARD, .goodsId = 2});
  EXPECT_TRUE(IsCardIsBuy(2));
}

}  // namespace

/*
 * Checks prices, the store query and the offers of the recharge pages. A price text depends on the
 * build's settings in ClientVersion and on what the store has answered, so the tests change these
 * globals and read the same goods again. The store's price comes first where it applies, and the
 * table's price is the fallback. The other tests filter and sort offers by month, headquarters
 * level and zone day, always on small tables written as text.
 */
#include "game/activity/config/config_recharge.h"

#include "game/player/data_player.h"
#include "host/data/building.h"
#include "tests/fixture.h"

namespace {

using Ids = std::vector<std::int64_t>;

Ids GetIds(const ConfigRows& rows) {
  Ids ids;
  for (const auto& row : rows) ids.push_back(row->intValue("id"));
  return ids;
}

// An overseas Android build is the starting point. The product table has two traps: a row of
// another goods type for goods 1, whose product x must not be used, and a2 standing for both goods
// 2 and goods 3.
struct RechargeConfigTest : GameTest {
  RechargeConfigTest() {
    Config("ct_recharge_goods",
           "id,price:float,price_ru:float,price_vn:float,is_show,score\n"
           "1,6.5,449.5,120000,1,2\n2,4.99,299,90000,1,1\n3,12,0,0,0,0\n4,12,0,0,1,3");
    Config("ct_recharge_goods_product",
           "id,goods_type,goods_id,ios_product_id,and_product_id,pc_product_id\n"
           "1,other,1,x,x,x\n2,vantor,1,i1,a1,p1\n3,vantor,2,i2,a2,p2\n4,vantor,3,,a2,");
    ClientVersion.publisherName = "vantor";
    ClientVersion.isOverSeas = true;
    PlatformHelper.platform = "android";
  }
};

TEST_F(RechargeConfigTest, APriceIsInTheCurrencyOfTheBuild) {
  const struct {
    bool isOverSeas;
    const char *publisher, *channel;
    std::optional<int> version;
    const char *first, *second;  // prices of the goods 1 and 2
  } cases[] = {
      {false, "vantor", "any", 2, "￥ 6", "￥ 4"},
      {true, "vantor", "any", 2, "$ 6.5", "$ 4.99"},
      {true, "other", "fxnplor", 2, "￥ 6", "￥ 4"},
      {true, "vantor", "lumora", 2, "RUB 449.5", "RUB 299"},
      {false, "vantor_overseas", "kbqtgb", 1, "RUB 449.5", "RUB 299"},
      {true, "vantor", "dirune", 2, "VND 120000", "VND 90000"},
      {true, "vantor", "lumora", 0, "$ 6.5", "$ 4.99"},
      {false, "vantor", "lumora", {}, "￥ 6", "￥ 4"},
      {false, "other", "lumora", 2, "￥ 6", "￥ 4"},
  };
  // The yuan price is cut to a whole number, not rounded: 4.99 becomes 4. The other currencies
  // keep their decimals. The channels lumora and dirune get their own currency only with a high
  // enough publishVersion; with 0 the overseas build falls back to dollars.
  for (const auto& [isOverSeas, publisher, channel, version, first, second] : cases) {
    SCOPED_TRACE(std::string(publisher) + " " + channel);
    ClientVersion.isOverSeas = isOverSeas;
    ClientVersion.publisherName = publisher;
    ClientVersion.channelName = channel;
    ClientVersion.publishVersion = version;
    EXPECT_EQ(GetRechargeCfgPriceTxt(1), first);
    EXPECT_EQ(GetRechargeCfgPriceTxt(2), second);
  }
  // Unknown goods give an empty text, not a currency sign without a number.
  EXPECT_EQ(GetRechargeCfgPriceTxt(9), "");
}

TEST_F(RechargeConfigTest, TheStoresOwnPriceWins) {
  ClientVersion.channelName = "lumora";
  ClientVersion.publishVersion = 2;
  DataLibrary.storePrices = {{"a1", "6,49 €"}, {"p2", "4,99 €"}};
  EXPECT_EQ(GetRechargeCfgPriceTxt(1), "RUB 449.5");  // nobody has asked yet
  RequestRechargeLocalPriceAll(false);
  // Goods 2 and 3 share a2, which is asked for once, and the x of the other goods type isn't asked
  // for at all.
  EXPECT_EQ(DataLibrary.askedProducts, (std::vector<std::string>{"a1", "a2"}));
  EXPECT_EQ(GetRechargeCfgPriceTxt(1), "6,49 €");
  EXPECT_EQ(GetRechargeCfgPriceTxt(2), "RUB 299");  // sold on another system

  // Each new answer replaces the one before.
  DataLibrary.storePrices = {{"a1", ""}, {"a2", "5 €"}};
  // An empty text from the store counts as no price, so the table's price returns.
  EXPECT_EQ(GetRechargeCfgPriceTxt(1), "RUB 449.5");
  EXPECT_EQ(GetRechargeCfgPriceTxt(2), "5 €");
  // Outside an overseas build the store's 5 € is passed over, but channel and version still choose
  // roubles.
  ClientVersion.isOverSeas = false;
  EXPECT_EQ(GetRechargeCfgPriceTxt(2), "RUB 299");
}

TEST_F(RechargeConfigTest, TheStoreIsAskedOnce) {
  int asked = 0;
  DataLibrary.GameSDK_GetPayInfo = [&](const auto&) { ++asked; };
  PlatformHelper.platform = "unknown";
  RequestRechargeLocalPriceAll(false);  // it sells nothing there, so the next call tries again
  EXPECT_EQ(asked, 0);
  PlatformHelper.platform = "ios";
  // Of two plain calls only the first reaches the store; the flag true asks again even after an
  // answer.
  RequestRechargeLocalPriceAll(false);
  RequestRechargeLocalPriceAll(false);
  EXPECT_EQ(asked, 1);
  RequestRechargeLocalPriceAll(true);
  EXPECT_EQ(asked, 2);
  ClientVersion.isOverSeas = false;
  RequestRechargeLocalPriceAll(true);
  EXPECT_EQ(asked, 2);
  ClientVersion.isOverSeas = true;
  // Without the function the call must simply do nothing instead of invoking an empty
  // std::function, which would throw.
  DataLibrary.GameSDK_GetPayInfo = {};  // an old host
  RequestRechargeLocalPriceAll(true);
  // Goods 3 are not shown, and the rest follow their score: 1, 2, 3.
  EXPECT_EQ(GetIds(GetRechargeGoodsScore()), (Ids{2, 1, 4}));
}

TEST_F(RechargeConfigTest, SomeGiftsAreOfferedInOneMonth) {
  Config("ct_recharge_optional", "id,activity_id,type,para,order\n1,7,1,0,3\n2,7,2,3,2\n3,7,2,4,1\n4,8,1,0,0");
  host::clocks.serverTime = 1'711'929'599'999;  // the last millisecond of March 2024
  // Rows of type 2 have a month in para, 3 for March and 4 for April, while row 1 of type 1 is
  // there in both. One millisecond later row 3 takes the place of row 2.
  EXPECT_EQ(GetIds(GetRechargeOptional(7)), (Ids{2, 1}));
  host::clocks.serverTime += 1;
  EXPECT_EQ(GetIds(GetRechargeOptional(7)), (Ids{3, 1}));
}

TEST_F(RechargeConfigTest, RowsUnlockByHeadquartersAndServer) {
  // The table is built around the level that the player really has, so the test doesn't depend on
  // a fixed number.
  const int level = DataBuilding.GetPlayerHQLevel();
  gPlayerData.zoneDay = 5;
  const std::string reached = std::to_string(level), ahead = std::to_string(level + 1);
  const struct {
    std::string unlock, para;
    bool one, all;  // as the only condition, and as a list
  } cases[] = {
      {"0", "0", false, true}, {"", "", false, true},    {"1", reached, true, true}, {"1", ahead, false, false},
      {"2", "5", true, true},  {"2", "6", false, false}, {"3", "99", false, true},
  };
  // Condition 1 compares the headquarters level and condition 2 the zone day, here 5; reaching the
  // number is enough. No condition or an unknown one such as 3 counts as locked in the first
  // function but is no obstacle in the second.
  for (const auto& [unlock, para, one, all] : cases) {
    Config("ct_gift", "id,unlock,unlock_para\n1," + unlock + "," + para);
    EXPECT_EQ(UnlockJudgeReward(TD.getTable("ct_gift").row(1)), one) << unlock << " with " << para;
    EXPECT_EQ(UnlockJudgeReward2(TD.getTable("ct_gift").row(1)), all) << unlock << " with " << para;
    TD.Reset(false);
  }
  // The two lists are read in pairs and must hold together: row 2 has the level but needs day 6.
  Config("ct_gift", "id,unlock,unlock_para\n1,\"1,2\",\"" + reached + ",5\"\n2,\"1,2\",\"" + reached + ",6\"");
  EXPECT_TRUE(UnlockJudgeReward2(TD.getTable("ct_gift").row(1)));
  EXPECT_FALSE(UnlockJudgeReward2(TD.getTable("ct_gift").row(2)));
}

TEST_F(RechargeConfigTest, AChoiceOfDailyGiftsStandsOnce) {
  gPlayerData.zoneDay = 5;
  Config("ct_activity_buyout_price",
         "id,activity_id,choose,order,gift_order,unlock,unlock_para\n"
         "1,7,30,2,2,2,1\n2,7,30,2,1,2,1\n3,7,20,1,1,2,5\n4,7,10,0,1,2,6\n5,8,40,0,1,2,1");
  // Rows 1 and 2 both offer choice 30, which appears once. Row 4 needs day 6 and row 5 is another
  // activity's, so 20 and 30 remain, sorted by order.
  const auto choices = GetDailyPayRewardSelect(7);
  ASSERT_EQ(choices.size(), 2u);
  EXPECT_EQ(choices[0].rewardId, 20);
  EXPECT_EQ(choices[1].rewardId, 30);
  // Within one choice the gifts follow gift_order, which puts row 2 before row 1.
  EXPECT_EQ(GetIds(GetDailyPay(7, 30)), (Ids{2, 1}));
}

}  // namespace

/*
 * Checks the shop's purchase dialog and the one for items whose price depends on the purchases
 * already made. The fixture sets up goods that differ in currency, price and limit, and a player
 * with known funds. The tests change the count with the buttons, read the count and price labels,
 * and buy. The shop dialog sends a request and books the price after the answer; the other one
 * hands the count and the total to a callback. When gold is missing, the purchase pauses until an
 * event tells it to go on.
 */
#include <limits>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/shop/shop_messages.h"
#include "game/shop/windows/window_213_shop_buy.h"
#include "game/shop/windows/window_216_buy_special_item.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class BuyDialogsTest : public GameTest {
 protected:
  BuyDialogsTest() {
    Config("ct_item", "id,item_icon,rich_icon\n101,steel.png,\n102,coin.png,rich/coin.png");
    Config("ct_battle_config", "id,value\n222,10");  // gold for a diamond
    // Goods 1 to 6 differ in one respect or another: a limit of -1 or 0 means no limit, goods 3
    // costs item 102 instead of a resource, and goods 6 is free.
    Config("ct_shop_goods",
           "id,shop_id,goods,cost,cost_type,sell_price,limit\n"
           "1,1,\"101,5\",1,1,100,-1\n"
           "2,1,\"101,5\",11,1,10,10\n"
           "3,1,\"101,5\",102,2,6,0\n"
           "4,1,\"101,5\",6,1,10,5\n"
           "5,1,\"101,5\",12,1,10,5\n"
           "6,1,\"101,5\",11,1,0,5");
    Text("loc_shop_limited", "{0}/{1}");
    EnterScene();
    // buyInfo maps goods to the number bought so far. Goods 2 has 10 - 4 = 6 left, goods 4 has 2,
    // and goods 5 is sold out.
    gShopData.shopCache[1] = MakeRef(ShopRecord{.shopId = 1, .buyInfo = {{2, 4}, {4, 3}, {5, 5}}});
    DataPlayer.gold = 250;
    DataPlayer.maxGold = 1e6;
    DataPlayer.diamond = 500;
    gPlayerData.contributionNum = 100;
    gPlayerData.munitionNum = 100;
    UpdatePlayerItems({MakeRef(ItemRecord{102, 12, 0})});
    server.Reply<ShopBuyRequest>({MakeRef(Award{.items = {{101, 5}}})});
    // Drops the messages the setup has caused, so that the tests see their own.
    Forget();
  }

  Ref<WindowBase> Buy(std::int64_t goodsId, bool isExchange = false) {
    return Open(ShopBuyParam{{1, goodsId, TD.getTable("ct_shop_goods").row(goodsId)}, isExchange});
  }
  static std::string PriceOf(const Ref<WindowBase>& window) { return LabelOf(window, "mai_button/btn_label"); }
};

TEST_F(BuyDialogsTest, TheCountStopsAtTheLimitAndAtWhatThePlayerHas) {
  // The smaller of funds and limit decides. Gold allows 250 / 100 = 2 of goods 1, diamonds would
  // allow 50 of goods 2 but 6 are left, and 12 coins pay for 2 of goods 3. A price of 0 sets no
  // bound, so goods 6 stops at its limit of 5.
  const struct {
    std::int64_t goods;
    const char *limit, *tens, *most, *price;
  } cases[] = {{1, "", "2", "2", "{T=rich/btn_consume_11_gold.png}{C=#ffffff}200"},
               {2, "4/10", "6", "6", "{T=rich/btn_consume_11_diamond.png}{C=#ffffff}60"},
               {3, "", "2", "2", "{T=rich/coin.png}{C=#ffffff}12"},
               {4, "3/5", "2", "2", "{T=rich/btn_consume_12_contribution.png}{C=#ffffff}20"},
               {6, "0/5", "5", "5", "{T=rich/btn_consume_11_diamond.png}{C=#ffffff}0"}};
  for (const auto& [goods, limit, tens, most, price] : cases) {
    const auto window = Buy(goods);
    EXPECT_EQ(LabelOf(window, "number_label"), "1");
    EXPECT_EQ(window->root->At("limit_label")->isVisible() ? LabelOf(window, "limit_label") : "", limit);
    Tap("jia10");
    EXPECT_EQ(LabelOf(window, "number_label"), tens);
    Tap("jian10");
    EXPECT_EQ(LabelOf(window, "number_label"), "1");
    Tap("zuida");
    EXPECT_EQ(LabelOf(window, "number_label"), most);
    EXPECT_EQ(PriceOf(window), price);
  }
  DataPlayer.gold = 50;  // for none
  const auto window = Buy(1);
  // The count stays at 1 even if that is too expensive; the red price tells it.
  EXPECT_EQ(LabelOf(window, "number_label"), "1");
  EXPECT_EQ(PriceOf(window), "{T=rich/btn_consume_11_gold.png}{C=#ec5555}100");

  DataPlayer.gold = 1e6;
  Buy(1);
  Tap("zuida");
  // The gold would pay for 10,000 and there is no limit, so the dialog's own maximum of 99
  // applies. The earlier reference still works because the open window was reused.
  EXPECT_EQ(LabelOf(window, "number_label"), "99");

  Buy(5);  // there is none left
  Tap("mai");
  Settle();
  EXPECT_EQ(server.CountSent<ShopBuyRequest>(), 0);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_growth_fund_button_already_buy"});
}

TEST_F(BuyDialogsTest, ThePriceIsBookedOnceTheServerHasSold) {
  // The balances add up over the cases. Two pieces are bought in each: 2 * 10 diamonds, 2 * 10
  // contribution, then 2 * 6 coins.
  const struct {
    std::int64_t goods;
    double diamond, contribution, coins;
  } cases[] = {{2, 480, 100, 12}, {4, 480, 80, 12}, {3, 480, 80, 0}};
  for (const auto& [goods, diamond, contribution, coins] : cases) {
    Buy(goods);
    Tap("jia");
    Tap("mai");
    Settle();
    EXPECT_FALSE(IsOpen("shop_buy"));
    EXPECT_EQ(DataPlayer.diamond, diamond);
    EXPECT_EQ(gPlayerData.contributionNum, contribution);
    EXPECT_EQ(GetItemNum(102), coins);
  }
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_shop_resource_update), 3);

  server.Refuse<ShopBuyRequest>();
  Buy(2);
  Tap("mai");
  Settle();
  EXPECT_TRUE(IsOpen("shop_buy"));
  // After a refusal nothing has been paid and the dialog is still open, which the next purchase
  // relies on.
  EXPECT_EQ(DataPlayer.diamond, 480);

  // It is paid also when the player has left the dialog.
  server.Reply<ShopBuyRequest>({MakeRef(Award{.items = {{101, 5}}})});
  server.Hold<ShopBuyRequest>();
  Tap("mai");
  Close("shop_buy");
  server.Release<ShopBuyRequest>();
  Settle();
  // One piece at 10 was bought, so booking can't depend on the dialog being open when the answer
  // comes.
  EXPECT_EQ(DataPlayer.diamond, 470);
}

TEST_F(BuyDialogsTest, DiamondsPayForMissingGold) {
  DataPlayer.gold = 60;
  Buy(1);
  Tap("mai");
  // The dialog first asked for (100 - 60) / 10 = 4 diamonds. With 40 gold it would take 6, so the
  // tap must not buy at the old price; it shows the dialog again and sends nothing.
  DataPlayer.gold = 40;  // plundered meanwhile
  Tap("zuanshi");
  EXPECT_TRUE(IsOpen("resource_not_enough"));  // with the new price
  EXPECT_EQ(server.CountSent<ShopBuyRequest>(), 0);
  PostEvent(EVENT_TYPE::e_event_type_use_diamond_continue_shop_buy);
  Settle();
  const auto sent = server.Sent<ShopBuyRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].useDiamondForRes, 1);
  EXPECT_EQ(DataPlayer.gold, 0);
  // 500 less the 6 diamonds for 60 missing gold. The gold that was there is used up as well.
  EXPECT_EQ(DataPlayer.diamond, 494);

  Buy(1);
  Tap("mai");
  DataPlayer.gold = 130;  // from items
  PostEvent(EVENT_TYPE::e_event_type_use_item_continue_shop_buy);
  Settle();
  // The gold now covers the price, so no diamonds are touched and 130 - 100 = 30 is left.
  EXPECT_EQ(server.Sent<ShopBuyRequest>().back().useDiamondForRes, 0);
  EXPECT_EQ(DataPlayer.gold, 30);
  EXPECT_EQ(DataPlayer.diamond, 494);

  Buy(1);
  Tap("mai");
  DataPlayer.gold = 70;  // an item has covered a part
  PostEvent(EVENT_TYPE::e_event_type_use_diamond_continue_shop_buy);
  Settle();
  EXPECT_EQ(DataPlayer.gold, 0);
  // What is missing is worked out when the purchase goes on: 100 - 70 = 30 gold, or 3 diamonds,
  // and not the 7 from when the dialog opened.
  EXPECT_EQ(DataPlayer.diamond, 491);
}

TEST_F(BuyDialogsTest, TheExchangeTellsWhatIsNeededAndHeld) {
  const auto window = Buy(3, true);
  Tap("zuida");
  // Two pieces need 6 coins each and 12 are held. In this mode the button says "confirm" instead
  // of the price.
  EXPECT_EQ(LabelOf(window, "exchange_anim/number_label"), "12/12");
  EXPECT_EQ(PriceOf(window), "loc_confirm");
  EXPECT_FALSE(Buy(3)->root->At("exchange_anim")->isVisible());
}

TEST_F(BuyDialogsTest, EachPurchaseOfTheDayHasItsPrice) {
  std::vector<std::int64_t> chosen;
  // Two purchases are made, so the next one costs the third price. One piece is 40, two are 40 +
  // 80 = 120, and the three that are left are 280.
  BuySpecialItemParam param{.itemId = 101, .hasBuyNum = 2, .maxBuyNum = 5, .buyCostRes = {10, 20, 40, 80, 160}};
  param.callback = [&](int count, std::int64_t diamonds) { chosen = {count, diamonds}; };
  const auto window = Open(param);
  const auto expect = [&](const char* count, const std::string& price) {
    EXPECT_EQ(LabelOf(window, "number_label"), count);
    EXPECT_EQ(PriceOf(window), "{T=rich/btn_consume_11_diamond.png}" + price);
  };
  expect("1", "{C=#ffffff}40");
  EXPECT_EQ(LabelOf(window, "bought_label"), "loc_corps_war_battle_buy_act_tips2/5");
  EXPECT_EQ(window->root->At("jian_button")->getSkin(), "reduce_grey1");
  Tap("jia");
  expect("2", "{C=#ffffff}120");
  Tap("jia10");
  expect("3", "{C=#ffffff}280");
  EXPECT_EQ(window->root->At("jia_button")->getSkin(), "plus_grey1");
  DataPlayer.diamond = 100;
  // 280 is more than the 100 diamonds held: the player is asked to buy some, the callback isn't
  // called and the dialog stays open for a smaller count.
  Tap("mai");
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  Tap("jian10");
  Tap("mai");
  EXPECT_EQ(chosen, (std::vector<std::int64_t>{1, 40}));
  EXPECT_FALSE(IsOpen("buy_special_item"));

  param.buyCostRes = {50};  // one price for all
  const auto again = Open(param);
  Tap("jia10");
  // A single entry applies to the remaining purchases too, 3 * 50, and is shown in red against 100
  // diamonds.
  EXPECT_EQ(PriceOf(again), "{T=rich/btn_consume_11_diamond.png}{C=#ec5555}150");

  // Subtracting this from maxBuyNum would overflow an int. It has to count as nothing bought,
  // which leaves 5.
  param.hasBuyNum = std::numeric_limits<int>::min();
  Open(param);
  Tap("jia10");
  EXPECT_EQ(LabelOf(again, "number_label"), "5");

  // With nothing left the count is 0 instead of the usual minimum of 1. The two taps bring one
  // message between them, and the dialog stays open.
  param.hasBuyNum = 5;
  Open(param);
  EXPECT_EQ(LabelOf(again, "number_label"), "0");
  Tap("jia");
  Tap("mai");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_diamond_not_enough", "loc_corps_war_battle_buy_max_tips"}));
  EXPECT_TRUE(IsOpen("buy_special_item"));
}

}  // namespace

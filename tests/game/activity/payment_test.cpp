/*
 * Drives purchases from the request to the credit against a scripted server. RequestMoneyPay asks
 * for an order, which goes to the store and is then recorded in paidOrders, or leads to a web
 * page. On iOS the store comes first and the page is offered when no PaymentPush arrives in time;
 * on Android the player picks between them in pay_dialog. Answers arrive later than the call, so a
 * test has to Settle or Run before it looks at the outcome.
 */
#include "game/activity/activity_messages.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/windows/window_975_activity_token_pay.h"
#include "game/common/enums.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/data_player.h"
#include "tests/fixture.h"

namespace {

constexpr MoneyPayParam kCard{.activityId = 1, .rechargeType = RECHARGE_TYPE::RECHARGE_MONTH_CARD, .goodsId = 3};

struct PaymentTest : GameTest {
  PaymentTest() {
    EnterScene();
    // Row 294 is how long a purchase may stay without credit before the page is offered: after
    // Run(29) there is no dialog, after Run(2) more there is.
    Config("ct_battle_config", "id,value\n294,30");
    Config("ct_recharge_goods", "id,price:float,token\n5,30,30\n6,30,0");
    ClientVersion.publishVersion = 2;
    PlatformHelper.platform = "ios";
    Forget();
  }
  // The first field is the order handed to the store, the second the address of the page; with an
  // empty one the order goes straight to the store.
  void AnswerOrders(const std::string& url) { server.Reply<StorePayRequest>({R"({"order":1})", url}); }
  void Credit() {
    server.Push(PaymentPush{});
    Settle();
  }
};

TEST_F(PaymentTest, ADevelopmentBuildPaysNothing) {
  ClientVersion.publishVersion = 0;
  // The 5 is the row of ct_recharge_goods that gives the price; the goodsId that is sent stays the
  // 3 of kCard.
  RequestMoneyPay(kCard, 5);
  Settle();
  ASSERT_EQ(server.Sent<DebugPayRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<DebugPayRequest>()[0].goodsId, 3);
  EXPECT_TRUE(DataLibrary.paidOrders.empty());
  ClientVersion.publishVersion.reset();  // a build that doesn't tell is a released one
  RequestMoneyPay(kCard);
  Settle();
  EXPECT_EQ(server.Sent<StorePayRequest>().size(), 1u);
}

TEST_F(PaymentTest, APlayerWithTokenCoinsChoosesHowToPay) {
  AnswerOrders("");
  gPlayerData.tokenCoin = 30;
  RequestMoneyPay(kCard);  // nobody knows what that would cost
  Settle();
  EXPECT_FALSE(IsOpen("activity_token_pay"));
  Forget();

  // Goods 5 cost 30 coins, just what the player has, so he is asked. No order is requested before
  // he chooses, and closing the window drops the purchase.
  RequestMoneyPay(kCard, 5);
  Settle();
  ASSERT_TRUE(IsOpen("activity_token_pay"));
  EXPECT_EQ(LabelOf(Window("activity_token_pay"), "money_btn/btn_label"), "￥ 30");
  Tap("guanbi");
  EXPECT_TRUE(server.requests.empty());

  RequestMoneyPay(kCard, 5);
  Tap("token");
  Settle();
  EXPECT_TRUE(server.Sent<StorePayRequest>().at(0).useToken);
  EXPECT_EQ(DataLibrary.paidOrders.size(), 1u);  // the first one's
  RequestMoneyPay(kCard, 5);
  Tap("money");
  Settle();
  EXPECT_FALSE(server.Sent<StorePayRequest>().at(1).useToken);
  EXPECT_EQ(DataLibrary.paidOrders.size(), 2u);

  // The window still opens but hides the coin button: 29 coins are one short of the 30 for goods
  // 5, and a token price of 0 for goods 6 means they can't be had for coins.
  for (const auto& [coins, goods] : {std::pair(29, 5), {30, 6}}) {
    gPlayerData.tokenCoin = coins;
    RequestMoneyPay(kCard, goods);
    EXPECT_FALSE(Window("activity_token_pay")->root->At("token_btn")->isVisible());
  }
}

TEST_F(GameTest, CoinsBuyGoodsWhosePriceInCoinsOnlyTheServerKnows) {
  // Without a token column the price is unknown, which differs from a price of 0: the button
  // stays.
  Config("ct_recharge_goods", "id,price:float\n5,30");
  EnterScene();
  for (const std::int64_t goods : {5, 6}) {  // the second isn't in the table
    EXPECT_TRUE(Open(TokenPayParam{.rechargeId = goods})->root->At("token_btn")->isVisible());
  }
}

TEST_F(PaymentTest, TheStoreGetsTheOrder) {
  server.Reply<StorePayRequest>({});  // nothing is to be paid
  RequestMoneyPay(kCard);
  Settle();
  EXPECT_TRUE(DataLibrary.paidOrders.empty());

  AnswerOrders("");
  RequestMoneyPay(kCard);
  Settle();
  EXPECT_TRUE(DataShop.buyItemGoBackground);  // the store's page is open
  Step();
  EXPECT_FALSE(DataShop.buyItemGoBackground);
  EXPECT_EQ(DataLibrary.paidOrders, std::vector<std::string>{R"({"order":1})"});
}

TEST_F(PaymentTest, APurchaseWithoutCreditOffersThePage) {
  AnswerOrders("http://pay.example/");
  const auto buy = [this] {
    RequestMoneyPay(kCard);
    Settle();
  };
  buy();
  // The purchases start at 0 and 15, so their waits of 30 would end at 30 and 45. The checks at 35
  // and 50 show that one credit ends both.
  Run(15);
  buy();  // a second one while the first is waited for
  Credit();
  Run(20);
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  Run(15);
  EXPECT_FALSE(IsOpen("confirm_dialog"));

  buy();
  Run(29);
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  Run(2);
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  // Another question takes the place of the offer in the same dialog. The offer must not push it
  // out, and returns once it is answered.
  Open(ConfirmDialogParam{.title = "Delete?", .buttons = {"Yes"}});
  Run(5);
  EXPECT_EQ(LabelOf(Window("confirm_dialog"), "title/title_label"), "Delete?");
  Tap("confirm");
  Run(2);  // then the page is offered again
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  Tap("confirm");
  EXPECT_EQ(PlatformHelper.openedUrls, std::vector<std::string>{"http://pay.example/"});
  EXPECT_EQ(DataLibrary.actions.back().name, "click_guanwang_btn");

  // It replaces no question, and goes as soon as the purchase arrives: he would pay twice.
  buy();
  Open(ConfirmDialogParam{.title = "Delete?", .buttons = {"Yes"}});
  // 35 is past the wait of 30, so the offer is due by now but holds back behind the open question.
  Run(35);
  EXPECT_EQ(LabelOf(Window("confirm_dialog"), "title/title_label"), "Delete?");
  Tap("confirm");
  Run(2);
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  Credit();
  EXPECT_FALSE(IsOpen("confirm_dialog"));
}

TEST_F(PaymentTest, ALoginBringsWhatWasBought) {
  AnswerOrders("http://pay.example/");
  RequestMoneyPay(kCard);
  Settle();
  // The credit is pushed during the login itself, so it has to end the wait that began before it;
  // Run(40) goes well past the 30.
  server.onLogin = [] { server.Push(PaymentPush{.award = MakeRef(Award{.exp = 5})}); };
  host::Relogin();
  Settle();
  Run(40);
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  EXPECT_TRUE(IsOpen("custom_reward"));
}

TEST_F(PaymentTest, ElsewhereThePlayerChoosesFirst) {
  PlatformHelper.platform = "android";
  AnswerOrders("http://pay.example/");
  RequestMoneyPay(kCard);
  Settle();
  ASSERT_TRUE(IsOpen("pay_dialog"));
  EXPECT_TRUE(DataLibrary.paidOrders.empty());
  Tap("store");
  Settle();
  EXPECT_EQ(DataLibrary.paidOrders.size(), 1u);
  // Two orders wait at once and are asked about one after the other. The web choice opens the page
  // and leaves paidOrders at 1; the second order then gets its own dialog.
  RequestMoneyPay(kCard);
  RequestMoneyPay({.activityId = 2});
  Settle();
  Tap("web");
  EXPECT_EQ(PlatformHelper.openedUrls.size(), 1u);
  EXPECT_EQ(DataLibrary.paidOrders.size(), 1u);
  Run(2);
  Tap("store");  // the other order
  Settle();
  EXPECT_EQ(DataLibrary.paidOrders.size(), 2u);

  // Wherever he is by then, and after the change of scene.
  for (const bool isOnTheWay : {false, true}) {
    SCOPED_TRACE(isOnTheWay);
    EnterScene();
    RequestMoneyPay(kCard);
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP);
    // Holding the reply makes the order arrive after the switch has ended; otherwise it can arrive
    // in the middle of it. Either way the question must appear in the new scene.
    if (!isOnTheWay) server.Hold<StorePayRequest>();
    while (SceneManager.IsSwitching()) Step();
    server.Release<StorePayRequest>();
    Run(2);
    EXPECT_TRUE(IsOpen("pay_dialog"));
  }
}

TEST_F(PaymentTest, OrdersOutlastALoginOfTheirPlayer) {
  PlatformHelper.platform = "android";
  AnswerOrders("http://pay.example/");
  for (const int next : {1, 2}) {
    server.player.id = 1;
    Login();
    RequestMoneyPay(kCard);
    RequestMoneyPay({.activityId = 2});
    Settle();
    server.player.id = next;
    // With the activity list held back, Run(2) passes while the login is unfinished, and waiting
    // orders must survive that too.
    server.Hold<ActivityListRequest>();  // the login takes a while
    host::Relogin();
    Run(2);
    server.Release<ActivityListRequest>();
    Run(2);
    EXPECT_EQ(IsOpen("pay_dialog"), next == 1);
    // For the same player both orders come back, one dialog each, and the loop ends when none is
    // left. For player 2 it isn't entered, since the orders of player 1 must not be offered to
    // him.
    for (int order = 1; IsOpen("pay_dialog"); ++order) {
      Tap("store");
      Run(1);
      EXPECT_EQ(std::ssize(DataLibrary.paidOrders), order);
      EXPECT_EQ(IsOpen("pay_dialog"), order == 1);
    }
  }
}

}  // namespace

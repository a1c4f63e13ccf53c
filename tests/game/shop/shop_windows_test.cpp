/*
 * Opens the shop and advert windows on a scripted server and checks what their nodes show after
 * taps, events and the passing of time. The fixture puts five shops straight into the cache, so
 * that a window can be opened without fetching the list; a test changes the cache or the replies
 * before it acts. A tap sends a request, Settle lets the reply reach the shared data, and the open
 * window then paints itself again from there. Where a test changes that data by hand, it posts the
 * shop update event to have it painted.
 */
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/corps/data_corps.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/shop/shop_messages.h"
#include "game/shop/windows/window_212_shop_list.h"
#include "game/shop/windows/window_224_advertisment.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kMayDay = 1'714'564'800'000;  // 1 May 2024, 12:00 UTC

// The tabs follow the shops with shoplist_show 0, so rows 0 to 3 are the shops 1, 3, 8 and 9, and
// shop 6 is reached only on its own. Tests may call Config again to replace a table.
class ShopWindowsTest : public GameTest {
 protected:
  ShopWindowsTest() {
    Config("ct_item", "id,item_icon\n101,steel.png\n102,coin.png");
    Config("ct_shop", "id,shoplist_show,skin\n1,0,a\n3,0,b\n6,1,c\n8,0,d\n9,0,e");
    Config("ct_activity_config", "id,para\n46,3002");
    Config("ct_recharge_goods", "id,price:float\n3002,30");
    Config("ct_advertisement_reward",
           "id,times,rewards\n101,1,\"101,5\"\n102,2,\"101,5\"\n103,2,\"101,5\"\n104,9,\"101,5\"");
    // Shop 1 is paid in diamonds (11), shop 3 in contribution (6) and shop 6 in munition (12).
    // Shop 8 takes items, 102 for one article and 101 for the other, and 91 in shop 9 costs
    // nothing but may be taken only twice.
    Config("ct_shop_goods",
           "id,shop_id,goods,cost,cost_type,sell_price,origin_price,limit,shop_item_order,delete_para_2,delete_para_3\n"
           "11,1,\"101,5\",11,1,100,100,1,1,0,\n"
           "12,1,\"101,5\",11,1,100,100,0,2,0,\n"
           "31,3,\"101,5\",6,1,10,10,0,1,0,\n"
           "61,6,\"101,5\",12,1,10,10,0,1,0,\n"
           "81,8,\"101,5\",102,2,3,3,0,1,1,\n"
           "82,8,\"102,1\",101,2,3,3,0,2,0,2024-5-2\n"
           "91,9,\"101,5\",11,1,0,0,2,1,0,\n"
           "92,9,\"102,5\",11,1,0,0,0,2,0,");
    EnterScene();
    host::clocks.serverTime = kMayDay;
    DataPlayer.diamond = 500;
    // An hour is longer than the tests that leave it alone ever run, so no shop becomes due in
    // them by accident.
    for (const int shop : {1, 3, 6, 8, 9}) {
      gShopData.shopCache[shop] = MakeRef(ShopRecord{.shopId = shop, .remainTime = kHour * kMs});
    }
    server.Reply<ShopBuyRequest>({MakeRef(Award{.items = {{101, 5}}})});
    Forget();
  }

  Ref<WindowBase> OpenShop(int shop) { return Open("shop_list", ShopListParam{shop}); }
  Ref<GUIScrollSlider> Goods() { return ListIn(Window("shop_list")->root->At("panel_anim/slider")); }
  // Cells are counted from 1, rows from 0, and only the first row is looked at. The node is looked
  // up at each call, so that a test sees the cell as it is after a repaint.
  Ref<Node> Cell(int index) { return Goods()->ShowRow(0)->At("goods_anim" + std::to_string(index)); }
  void ChooseTab(int row) {
    Tap(ListIn(Window("shop_list")->root->At("slider_tag"))->ShowRow(row)->At("yeqian_button"));
  }
  static std::string TextOf(const Ref<Node>& node, const char* path) { return node->At(path)->getString(); }
};

// ---- The shops ----

TEST_F(ShopWindowsTest, EachTabShowsItsGoodsAndWhatTheyArePaidWith) {
  gPlayerData.contributionNum = 1200;
  const auto window = OpenShop(1);
  // The skin names the currency and the label gives the amount, so one string shows that both
  // changed together.
  const auto counter = [&] {
    const auto node = window->root->At("res_anim/counter1");
    return node->getSkin() + " " + node->At("numLabel")->getString();
  };
  const auto tabs = ListIn(window->root->At("slider_tag"));
  EXPECT_EQ(tabs->GetRowCount(), 4);  // the ore shop has none
  EXPECT_EQ(tabs->ShowRow(0)->getSkin(), "select");
  EXPECT_EQ(counter(), "diamond 500");
  // Shop 1 has two goods, so the third cell of the row has nothing to show.
  EXPECT_FALSE(Cell(3)->isVisible());
  ChooseTab(1);
  EXPECT_EQ(tabs->ShowRow(0)->getSkin(), "ordinary");
  EXPECT_EQ(counter(), "contribution 1,200");
  // The price is white because 1,200 covers 10; a price that can't be paid is painted in ec5555
  // instead.
  EXPECT_EQ(TextOf(Cell(1), "buy_anim/queren_button/btn_label"),
            "{T=rich/btn_consume_12_contribution.png}{C=#ffffff}10");
  Tap("zuanshi");
  EXPECT_TRUE(IsOpen("floating_window"));

  EXPECT_EQ(TextOf(OpenShop(77)->root, "res_anim/counter1/numLabel"), "500");  // the first shop in its place
}

TEST_F(ShopWindowsTest, WhoLosesHisAllianceSeesThatHisContributionIsGone) {
  gPlayerData.contributionNum = 1200;
  const auto window = OpenShop(3);
  // The window is already open when the contribution is dropped, so both the counter and the
  // colour of the price must come from the repaint.
  ClearCorpsInfo();
  PostEvent(EVENT_TYPE::e_event_type_shop_update);
  EXPECT_EQ(TextOf(window->root, "res_anim/counter1/numLabel"), "0");
  EXPECT_EQ(TextOf(Cell(1), "buy_anim/queren_button/btn_label"),
            "{T=rich/btn_consume_12_contribution.png}{C=#ec5555}10");
}

TEST_F(ShopWindowsTest, WhatIsPaidRollsOffTheCounter) {
  const auto window = OpenShop(1);
  const auto number = window->root->At("res_anim/counter1/numLabel");
  Tap(Cell(2)->At("buy_anim/queren_button"));
  Tap("mai");
  Settle();
  // The 100 diamonds are taken off the balance at once, while the label is still on its way from
  // 500 to 400 and arrives within 1.5 seconds.
  EXPECT_EQ(DataPlayer.diamond, 400);
  EXPECT_NE(number->getString(), "400");
  Run(1.5);
  EXPECT_EQ(number->getString(), "400");

  // It doesn't go on under another currency.
  Close("custom_reward");
  // A second purchase starts the counter rolling again, and the tab is changed before it is done.
  // The player has no contribution, so a roll that went on would show up as something other than
  // 0.
  Tap(Cell(2)->At("buy_anim/queren_button"));
  Tap("mai");
  Settle();
  Close("custom_reward");
  ChooseTab(1);
  Run(0.2);
  EXPECT_EQ(number->getString(), "0");
}

// Article 11 has a limit of 1 and is sold out by one purchase. Sorting it to the end right away
// would move the goods under the player's finger; only coming back to the tab puts 12 in cell 1
// and 11 in cell 2.
TEST_F(ShopWindowsTest, SoldOutGoodsStayInPlaceUntilTheShopIsShownAnew) {
  OpenShop(1);
  Tap(Cell(1)->At("buy_anim/queren_button"));
  Tap("mai");
  Settle();
  Close("custom_reward");
  EXPECT_EQ(Cell(1)->getSkin(), "purchased");
  EXPECT_EQ(Cell(2)->getSkin(), "ordinary");
  ChooseTab(1);
  ChooseTab(0);
  EXPECT_EQ(Cell(1)->getSkin(), "ordinary");
  EXPECT_EQ(Cell(2)->getSkin(), "purchased");
}

TEST_F(ShopWindowsTest, AShopThatBeginsAnewIsFetched) {
  Text("loc_day", "d");
  // In milliseconds: 90,061 seconds are one day, one hour, one minute and one second, and the
  // label is already a second further on.
  gShopData.shopCache[1]->remainTime = 90'061'000;
  gShopData.shopCache[3]->remainTime = 3000;
  gShopData.shopCache[6]->remainTime = 0;   // has no tab
  gShopData.shopCache[8]->remainTime = -1;  // stays as it is
  server.Reply<SingleShopRequest>({MakeRef(ShopRecord{.shopId = 3, .remainTime = kDay * kMs})});
  const auto window = OpenShop(1);
  EXPECT_EQ(LabelOf(window, "time_label"), "loc_shop_reset_countdown1d 01:01:00");
  Run(10);
  // The labels are compared as text, which works because the hours, minutes and seconds always
  // have two digits here.
  EXPECT_LE(LabelOf(window, "time_label"), "loc_shop_reset_countdown1d 01:00:56");
  PostEvent(EVENT_TYPE::e_event_type_shop_update);  // as after a purchase: it counts again from what was told last
  Run(1.1);
  EXPECT_GE(LabelOf(window, "time_label"), "loc_shop_reset_countdown1d 01:00:59");
  // Only shop 3 ran out and was asked for. Shop 6 stands at 0 but has no tab, and -1 means that
  // shop 8 has no end to wait for.
  EXPECT_EQ(server.CountSent<SingleShopRequest>(), 1);
  EXPECT_EQ(server.Sent<SingleShopRequest>()[0].shopId, 3);
  EXPECT_EQ(gShopData.shopCache[3]->remainTime, kDay * kMs);
  // The third tab is shop 8, which has no countdown and therefore an empty label.
  ChooseTab(2);
  Run(2);
  EXPECT_EQ(LabelOf(window, "time_label"), "");
}

TEST_F(ShopWindowsTest, TheCountdownGoesByStepsButNotWhileTheDeviceSleeps) {
  gShopData.shopCache[1]->remainTime = 4 * kHour * kMs;
  const auto window = OpenShop(1);
  // 111 seconds pass in these steps, yet the label loses only 102, from 04:00:00 to 03:58:18: a
  // slow step doesn't take off its full length.
  for (int i = 0; i < 100; ++i) host::Step(1.03);
  host::Step(8);
  EXPECT_EQ(LabelOf(window, "time_label"), "loc_shop_reset_countdown03:58:18");
  // A gap as long as this counts in full, as the time ran on while the device slept.
  host::Step(3 * 3600);
  EXPECT_EQ(LabelOf(window, "time_label"), "loc_shop_reset_countdown00:58:18");
  Settle();
  ChooseTab(1);
  // The seconds counted by steps are forgotten, but the three hours of sleep are not: 4 hours less
  // 3 leave one, and the next step makes it 00:59:59.
  ChooseTab(0);  // counts again from what was told last
  host::Step(1);
  EXPECT_EQ(LabelOf(window, "time_label"), "loc_shop_reset_countdown00:59:59");
  host::Step(3600);
  // The other shops had only an hour and may have been asked for as well, so the request for shop
  // 1 is searched for and not expected at a fixed place.
  const auto asked = server.Sent<SingleShopRequest>();
  EXPECT_NE(std::ranges::find(asked, 1, &SingleShopRequest::shopId), asked.end());
}

TEST_F(ShopWindowsTest, AShopThatIsDueIsAskedForAtEachStep) {
  gShopData.shopCache[1]->remainTime = 1000;
  // A refusal leaves the shop due, so about one request goes out per second: at least 9 in 10
  // seconds.
  server.Refuse<SingleShopRequest>();
  OpenShop(1);
  Run(10);
  EXPECT_GE(server.CountSent<SingleShopRequest>(), 9);
  // Now no answer comes at all, not even a refusal. The requests must go on without waiting for
  // the earlier ones to time out, and the count includes those from before.
  server.Lose<SingleShopRequest>();
  Run(host::kRequestTimeout + 5);
  EXPECT_GE(server.CountSent<SingleShopRequest>(), 40);
  EXPECT_FALSE(host::IsBusy()) << "a silent server doesn't hold the player up for good";
  server.Reply<SingleShopRequest>({MakeRef(ShopRecord{.shopId = 1, .remainTime = kDay * kMs})});
  Run(5);  // it is heard soon after it is back
  EXPECT_EQ(gShopData.shopCache[1]->remainTime, kDay * kMs);
}

TEST_F(ShopWindowsTest, AShopWhoseTimeIsOverStaysDueWhateverIsPainted) {
  gShopData.shopCache[1]->remainTime = 3000;
  server.Refuse<SingleShopRequest>();
  const auto window = OpenShop(1);
  Run(5);
  ASSERT_GE(server.CountSent<SingleShopRequest>(), 1);
  // Painting again starts the countdown from the stored time. That must not hide that the shop is
  // due, so the label is down to its last second while the server refuses.
  PostEvent(EVENT_TYPE::e_event_type_shop_update);  // as after a purchase
  Run(1.1);
  EXPECT_EQ(LabelOf(window, "time_label"), "loc_shop_reset_countdown00:00:01");
  server.Reply<SingleShopRequest>({MakeRef(ShopRecord{.shopId = 1, .remainTime = -1})});
  Run(20);
  EXPECT_EQ(LabelOf(window, "time_label"), "");  // it stays as it is from now on
}

TEST_F(ShopWindowsTest, APriceInScrapShowsTheItemsOwnPicture) {
  // These tables replace the fixture's. The player holds none of the item, so the price is red in
  // both windows; the cell takes the picture from rich_icon, while the buy window has a fixed one
  // for this item.
  Config("ct_item", "id,rich_icon\n140740001,rich/scrap.png");
  Config("ct_shop_goods",
         "id,shop_id,goods,cost,cost_type,sell_price,origin_price,limit\n10,1,\"101,5\",140740001,2,10,10,0");
  OpenShop(1);
  EXPECT_EQ(TextOf(Cell(1), "buy_anim/queren_button/btn_label"), "{T=rich/scrap.png}{C=#ec5555}10");
  Tap(Cell(1)->At("buy_anim/queren_button"));
  EXPECT_EQ(LabelOf(Window("shop_buy"), "mai_button/btn_label"),
            "{T=rich/btn_consume_12_warmerit_unpack.png}{C=#ec5555}10");
}

TEST_F(ShopWindowsTest, ASingleShopStandsUnderTheResourceBar) {
  // This way in fetches the list, so the server answers with the very records that the fixture
  // cached.
  std::vector<Ref<ShopRecord>> shops;
  for (const auto& [id, shop] : gShopData.shopCache) shops.push_back(shop);
  server.Reply<ShopListRequest>({.shops = shops});
  OpenSingleShopByType(6);
  Settle();
  const auto window = Window("shop");
  ASSERT_TRUE(window);
  EXPECT_EQ(Window("resources_bar")->root->getSkin(), "munition_sfactory");
  const auto list = ListIn(window->root->At("slider"));
  // One purchase for 10 leaves 5, which is too little for the next, so the same price turns red.
  gPlayerData.munitionNum = 15;
  // The button is looked up anew each time, since the row may have been filled again after the
  // purchase.
  const auto button = [&] { return ButtonAt(list->ShowRow(0), "queren"); };
  Tap(button());
  Tap("mai");
  Settle();
  EXPECT_EQ(gPlayerData.munitionNum, 5);
  EXPECT_EQ(GetButtonLabel(button())->getString(), "{T=rich/btn_consume_12_munition.png}{C=#ec5555}10");
  Close("custom_reward");
  Tap("back");
  EXPECT_FALSE(IsOpen("shop"));
  EXPECT_EQ(Window("resources_bar")->root->getSkin(), "hud");

  OpenSingleShopByType(9);  // which has its own page
  Settle();
  EXPECT_TRUE(IsOpen("shop_list"));
}

TEST_F(ShopWindowsTest, TheExchangeListsWhatThePlayerCanTrade) {
  // Three coins pay for 81 exactly once. Article 82 costs 101, of which the player has none, so
  // one row is left.
  UpdatePlayerItems({MakeRef(ItemRecord{102, 3, 0})});
  OpenShop(8);
  ASSERT_EQ(Goods()->GetRowCount(), 1);
  Tap(Goods()->ShowRow(0)->At("prop_anim1/daoju_button"));
  EXPECT_TRUE(IsOpen("floating_window"));
  Tap(Goods()->ShowRow(0)->At("duihuan_button"));
  EXPECT_EQ(LabelOf(Window("shop_buy"), "exchange_anim/number_label"), "3/3");
  Tap("mai");
  Settle();
  // The purchase brought five of item 101, enough for 82, but that one is dated 2 May and the
  // clock still says 1 May. It appears once the clock is moved on by a day.
  EXPECT_EQ(Goods()->GetRowCount(), 0);  // the last coins are spent
  host::clocks.serverTime = kMayDay + kDay * kMs;
  PostEvent(EVENT_TYPE::e_event_type_shop_update);
  EXPECT_EQ(Goods()->GetRowCount(), 1);  // since midnight
}

// ---- Adverts ----

TEST_F(ShopWindowsTest, AWatchedVideoBringsItsGoods) {
  const auto window = OpenShop(9);
  // An empty string stands for a hidden box, so that one comparison covers both its visibility and
  // its text.
  const auto box = [&] {
    const auto panel = window->root->At("panel_anim");
    return panel->At("lingqu_button")->isVisible() ? TextOf(panel, "lingqu_button/number_label") : "";
  };
  EXPECT_EQ(box(), "0/1");
  EXPECT_EQ(Cell(1)->At("guankan_button")->getSkin(), "blue0");
  DataLibrary.missingAdverts = {1};
  Tap(Cell(1)->At("guankan_button"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_adv_not_ready_tips"});
  DataLibrary.missingAdverts.clear();
  Tap(Cell(2)->At("guankan_button"));  // without a limit there is no video
  EXPECT_TRUE(DataLibrary.shownAdverts.empty());
  Tap(Cell(1)->At("guankan_button"));
  Run(4);
  EXPECT_EQ(Cell(1)->At("guankan_button")->getSkin(), "green0");

  // The video has been watched, but the purchase it pays for fails. The button stays green, so the
  // player can try again without another video.
  server.Refuse<ShopBuyRequest>();
  Tap(Cell(1)->At("guankan_button"));
  Settle();
  EXPECT_EQ(Cell(1)->At("guankan_button")->getSkin(), "green0");  // it isn't lost
  server.Reply<ShopBuyRequest>({MakeRef(Award{.items = {{101, 5}}})});
  Tap(Cell(1)->At("guankan_button"));
  Settle();
  // One of the two allowed has been taken, so the next needs a new video. The purchase also raised
  // adCount to 1, which reaches reward 101 and puts the box's text in brackets.
  EXPECT_EQ(Cell(1)->At("guankan_button")->getSkin(), "blue0");
  EXPECT_EQ(box(), "(1/1)");

  gShopData.shopCache[9]->adClaimed = {101, 102, 103, 104};
  gShopData.shopCache[9]->adCount = 9;
  PostEvent(EVENT_TYPE::e_event_type_shop_update);
  EXPECT_EQ(box(), "");
}

TEST_F(ShopWindowsTest, WithoutAdvertsAllIsTakenAtOnce) {
  const auto window = OpenShop(9);
  const auto button = window->root->At("panel_anim/ad_button");
  EXPECT_EQ(button->getSkin(), "yellow0");
  gShopData.adFree = true;
  server.Reply<ShopClaimAllRequest>({MakeRef(Award{.items = {{101, 5}}})});
  // After all is taken the shop is fetched again. 91 is then at 2 of 2, so nothing is left, the
  // button is grey and another tap sends nothing.
  server.Reply<SingleShopRequest>({MakeRef(ShopRecord{.shopId = 9, .remainTime = kDay * kMs, .buyInfo = {{91, 2}}})});
  PostEvent(EVENT_TYPE::e_event_type_shop_update);
  EXPECT_EQ(button->getSkin(), "green0");
  Tap("ad");
  Settle();
  EXPECT_EQ(button->getSkin(), "grey0");
  Close("custom_reward");
  Tap("ad");
  Settle();
  EXPECT_EQ(server.CountSent<ShopClaimAllRequest>(), 1);
}

TEST_F(ShopWindowsTest, RewardsForVideosAreClaimedOneByOneOrAll) {
  const auto shop = gShopData.shopCache[9];
  // With two videos, 101 and 103 can be claimed, 104 needs nine and 102 is claimed already. The
  // rows are thus 101, 103, 104, 102, and row 1 is 103.
  shop->adCount = 2;
  shop->adClaimed = {102};
  server.Reply<AdvertRewardRequest>({MakeRef(Award{.items = {{101, 5}}})});
  OpenShop(9);
  Tap("lingqu");
  const auto list = ListIn(Window("common_task_reward2")->root->At("slider"));
  Tap(list->ShowRow(1)->At("lingqu_button"));
  Settle();
  ASSERT_EQ(server.CountSent<AdvertRewardRequest>(), 1);
  EXPECT_EQ(server.Sent<AdvertRewardRequest>().back().taskId, 103);
  EXPECT_EQ(shop->adClaimed, (std::vector<std::int64_t>{102, 103}));
  // Claiming 103 sorts the list again: 101, then 104, which isn't reached, then the claimed 102
  // and 103. The button is visible on 104 too, only the skin tells that it can't be used yet.
  EXPECT_EQ(list->ShowRow(0)->getSkin(), "ordinary");
  EXPECT_EQ(list->ShowRow(1)->getSkin(), "unlocked");
  EXPECT_EQ(list->ShowRow(3)->getSkin(), "receive");
  for (int row = 0; row < 4; ++row) {
    EXPECT_EQ(list->ShowRow(row)->At("claimed_label")->isVisible(), row >= 2);
    EXPECT_EQ(list->ShowRow(row)->At("lingqu_button")->isVisible(), row < 2);
  }
  Close("custom_reward");

  // The window is closed while the request is under way. The reply must still be booked, or reward
  // 101 would be offered a second time.
  server.Hold<AdvertRewardRequest>();
  Tap("yijian");
  Close("common_task_reward2");
  server.Release<AdvertRewardRequest>();
  Settle();
  // A taskId of 0 asks for all rewards that wait, not for a single one.
  EXPECT_EQ(server.Sent<AdvertRewardRequest>().back().taskId, 0);
  EXPECT_EQ(shop->adClaimed, (std::vector<std::int64_t>{102, 103, 101}));
  Close("custom_reward");

  Tap("lingqu");
  Tap("yijian");  // nothing waits
  Settle();
  EXPECT_EQ(server.CountSent<AdvertRewardRequest>(), 2);
}

TEST_F(ShopWindowsTest, AVideoHelpsTheWindowThatAskedForIt) {
  Text("loc_adv_content_10003", "{0} minutes");
  Text("loc_adv_window_play_button", "{0}/{1}");
  // The 12 goes into the description, 2 and 5 onto the button, and 301 is the window to be helped.
  const auto window = Open(AdvertWindowParam{10003, 2, 5, 12, 301});
  EXPECT_EQ(LabelOf(window, "desc_label"), "12 minutes");
  EXPECT_EQ(LabelOf(window, "confirm_button/btn_label"), "2/5");
  // While no video is ready the window stays open and nothing is noted, so that no later video is
  // credited to 301. Only a video that starts stores both ids and closes the window.
  DataLibrary.missingAdverts = {1};
  Tap("confirm");
  EXPECT_TRUE(IsOpen("advertisment"));
  EXPECT_EQ(gShopData.advertismentWindowId, 0);
  DataLibrary.missingAdverts.clear();
  Tap("confirm");
  EXPECT_FALSE(IsOpen("advertisment"));
  EXPECT_EQ(gShopData.advertismentWindowId, 301);
  EXPECT_EQ(gShopData.adFuncId, 10003);
}

}  // namespace

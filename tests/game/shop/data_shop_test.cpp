/*
 * Checks the data side of the shops against a scripted server: what replies and pushes leave in
 * gShopData, gPlayerData and DataPlayer, which events are posted and which windows open. A test
 * sets the reply first, then sends the request and calls Settle, because the result can be checked
 * only after the reply has been handled. The state is global, so later steps of a test build on
 * what the earlier ones left.
 */
#include "game/shop/data_shop.h"

#include "game/common/enums.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/player/data_player.h"
#include "game/shop/shop_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"
#include "tests/game/states.h"

namespace {

// Shop 1 has goods with limits of 2, 0 and -1 and one more that is bound to a level; shop 9 has a
// single article with a limit of 5. The player's id 7 is what tells his own member record from
// another's.
struct ShopTest : GameTest {
  ShopTest() {
    EnterScene();
    Config("ct_shop_goods",
           "id,shop_id,limit,shop_item_order,open_condition,open_param\n"
           "11,1,2,1,0,\n12,1,0,3,0,\n13,1,-1,2,0,\n14,1,-1,0,4,50\n"  // the last one from player level 50
           "91,9,5,1,0,");
    DataPlayer.id = 7;
    Forget();
  }

  static void List(std::vector<ShopRecord> shops) {
    ShopListReply reply{.pvpTier = 3};
    for (const ShopRecord& shop : shops) reply.shops.push_back(MakeRef<ShopRecord>(shop));
    server.Reply<ShopListRequest>(reply);
  }
  // Returns with the reply already in the cache. A test that reads goodsList runs InitGoodsList
  // afterwards.
  void Fetch(std::vector<ShopRecord> shops) {
    List(std::move(shops));
    RequestShopList();
    Settle();
  }
  static Ref<Award> Items(std::int64_t count) { return MakeRef(Award{.items = {{.itemId = 1001, .count = count}}}); }
};

TEST_F(ShopTest, AMemberGetsTheShopsWithHisContribution) {
  gCorpsData.corpsId = 5;
  List({{.shopId = 3}});
  // The other member comes first in the reply, so taking the first record instead of the one with
  // id 7 would give 90, not 40.
  const auto other = MakeRef(AllianceMemberRecord{.memberId = 6, .contributionNum = 90});
  const auto own = MakeRef(AllianceMemberRecord{.memberId = 7, .contributionNum = 40});
  server.Reply<CorpsMembersRequest>({{other, own}});
  // The shop list could be answered at once, but the cache stays empty until the members' reply is
  // released: the shops wait for the contribution.
  server.Hold<CorpsMembersRequest>();
  OpenShopList();
  Step(3);
  EXPECT_TRUE(gShopData.shopCache.empty());
  server.Release<CorpsMembersRequest>();
  Settle();
  EXPECT_EQ(gPlayerData.contributionNum, 40);
  EXPECT_TRUE(gShopData.shopCache.contains(3));
  EXPECT_EQ(gShopData.pvpTier, 3);
  EXPECT_TRUE(IsOpen("shop_list"));

  // The shops open even if the alliance's request isn't answered.
  server.Refuse<CorpsMembersRequest>();
  int opened = 0;
  RequestShopList([&] { ++opened; });
  Settle();
  EXPECT_EQ(opened, 1);
}

// By shop_item_order the goods would stand as 11, 13, 12. Article 11 was bought 2 times of 2 and
// goes last; 12 was bought 100 times, but its limit of 0 never sells out.
TEST_F(ShopTest, SoldOutGoodsStandBehindAllOthers) {
  Fetch({{.shopId = 1, .buyInfo = {{11, 2}, {12, 100}}}, {.shopId = 9}});
  InitGoodsList();
  const auto& shops = gShopData.shopCache;
  std::vector<std::int64_t> order;
  for (const auto& goods : shops.at(1)->goodsList) order.push_back(goods.goodsId);
  EXPECT_EQ(order, (std::vector<std::int64_t>{13, 12, 11}));
  DataPlayer.level = 50;
  // This call filters by the level of the moment, so 14 joins in. The stored goodsList was built
  // before the level rose and still has three goods further down.
  EXPECT_EQ(GetGoodsListByShopId(1).size(), 4u);

  // The shop begins anew.
  server.Reply<SingleShopRequest>({MakeRef(ShopRecord{.shopId = 1, .remainTime = 60'000})});
  RequestSingleShopData(1);
  Settle();
  EXPECT_EQ(GetGoodsBuyCount(1, 11), 0);
  EXPECT_EQ(shops.at(1)->remainTime, 60'000);
  EXPECT_EQ(shops.at(1)->goodsList.size(), 3u);  // its window sorts it again
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_shop_update), 1);
}

TEST_F(ShopTest, APurchaseIsCountedShownAndBooked) {
  Config("ct_item", "ID,item_quality\n1001,1");
  Fetch({{.shopId = 9, .buyInfo = {{91, 1}}, .adCount = 4}});
  int bought = 0;
  RequestShopBuy(9, 91, 3, true, [&] { ++bought; });  // without an award
  Settle();
  EXPECT_EQ(bought, 0);
  EXPECT_EQ(GetGoodsBuyCount(9, 91), 1);

  // Three more are bought: the count goes from 1 to 4 and adCount from 4 to 7. The first attempt
  // was sent too, which is why this request is at index 1.
  server.Reply<ShopBuyRequest>({Items(6)});
  RequestShopBuy(9, 91, 3, true, [&] {
    ++bought;
    EXPECT_EQ(GetItemNum(1001), 6);
    // The order matters to callers: the items are booked before the callback runs, and the update
    // event is posted only after it.
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_shop_update), 0);
  });
  Settle();
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(server.Sent<ShopBuyRequest>()[1].useDiamondForRes, 1);
  EXPECT_EQ(GetGoodsBuyCount(9, 91), 4);
  EXPECT_EQ(gShopData.shopCache[9]->adCount, 7);
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_shop_update), 1);
}

TEST_F(ShopTest, WhoCannotPayIsShownTheWay) {
  Config("ct_prop", "id,prop_name,access,apear_level,recommend\n1,gold,5,1,0\n6,contribution,-1,,\n12,munition,-1,,");
  Config("ct_item", "ID,access,apear_level,recommend\n1001,-1,,\n1002,5,1,0");
  DataPlayer.gold = 100;
  DataPlayer.maxGold = 500;
  DataPlayer.diamond = 10;
  gPlayerData.contributionNum = 20;
  gPlayerData.munitionNum = 30;
  ModifyItemNum(1001, 3);
  // The field held is exactly what the player owns, so a cost of held is still enough and held + 1
  // is the smallest that isn't. Only a call with true as its last argument may open a window or
  // show a message.
  const struct {
    std::int64_t cost;
    double held;
    int window;  // that opens for who has less; 0: none
    const char* message;
  } cases[] = {
      {1, 100, 955, nullptr},
      {6, 20, 0, "loc_server_guild_manage_msg_20020"},
      {11, 10, 930, "loc_diamond_not_enough"},
      {12, 30, 0, "loc_maze_power_not_enough_tips"},
      {1001, 3, 0, "loc_hero_reborn_item_not_enough"},
      {1002, 0, 955, nullptr}};
  for (const auto& [cost, held, window, message] : cases) {
    SCOPED_TRACE(cost);
    Forget();
    EXPECT_TRUE(CheckShopCostIsEnough(cost, held, true).has_value());
    EXPECT_FALSE(CheckShopCostIsEnough(cost, held + 1).has_value());
    EXPECT_FALSE(IsOpen("source_jump"));
    EXPECT_TRUE(Messages().empty());
    EXPECT_FALSE(CheckShopCostIsEnough(cost, held + 1, true).has_value());
    if (window != 0) EXPECT_TRUE(IsOpen(window));
    EXPECT_EQ(Messages(), message ? std::vector<std::string>{message} : std::vector<std::string>());
    // Left open, it would fail the check of the next case that a silent call opens nothing.
    Close("source_jump");
  }
  EXPECT_TRUE(IsOpen("resource_not_enough"));  // gold can be bought
  // The storage holds 500, so a price of 501 can't be reached by collecting gold.
  EXPECT_FALSE(CheckShopCostIsEnough(1, 501, true).has_value());
  EXPECT_FALSE(IsOpen("source_jump"));  // more gold wouldn't fit into the storage
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
}

TEST_F(ShopTest, AVideoCountsForWhatItWasStarted) {
  std::vector<std::optional<std::int64_t>> told;
  // The id is read inside the listener because watchedFuncId is set only while the event is being
  // handled and is empty again afterwards.
  const auto listener = EventManager.Listen(EVENT_TYPE::e_event_type_watched_func_advertisment, [&](const Event&) {
    told.push_back(gShopData.watchedFuncId);
  });
  server.Reply<AdvertWatchedRequest>({{{{10003, {.watched = 2, .claimed = 1}}}}});
  ASSERT_TRUE(ShowFuncAdvert(10003, 301));
  Run(5);
  EXPECT_EQ(told, (std::vector<std::optional<std::int64_t>>{10003}));
  EXPECT_EQ(gShopData.watchedFuncId, std::nullopt);
  EXPECT_EQ(GetFuncAdvertismentById(10003).watched, 2);
  EventManager.StopListening(listener);

  SetGoodsAdvertWatched(91, false);
  // A video for goods is remembered on the client alone: the count of requests stays at the one
  // sent for the function above.
  ASSERT_TRUE(ShowGoodsAdvert(91));
  EXPECT_FALSE(IsGoodsAdvertWatched(91));
  Run(5);
  EXPECT_TRUE(IsGoodsAdvertWatched(91));
  EXPECT_EQ(server.Sent<AdvertWatchedRequest>().size(), 1u);
  SetGoodsAdvertWatched(91, false);

  server.Push(AdvertInfoPush{});  // a new day
  Settle();
  EXPECT_EQ(GetFuncAdvertismentById(10003).watched, 0);
}

TEST_F(ShopTest, RewardsForAdvertsTheClaimableOnesFirst) {
  // With 5 videos watched, 2 and 3 are reached. Reward 4 needs 9 and counts as unreached although
  // its id is among the claimed ones, so the number of videos is looked at first.
  Config("ct_advertisement_reward", "id,times\n1,2\n2,5\n3,4\n4,9");
  EXPECT_EQ(Describe(GetAdvertisementRewardCfg(5, {1, 4})), "2:claimable 3:claimable 4:unreached 1:claimed");
}

TEST_F(ShopTest, FreeGoodsLightTheShopInTheCity) {
  EXPECT_EQ(GameScriptHandler.callbackOnGetShopIconState(), 0);
  // Two shops are lit, so the icon stays on when shop 1 goes out, and it takes ClearShopData to
  // put out shop 9 as well.
  server.Push(ShopRedPointPush{{1, 9}});
  Settle();
  gShopData.redPointState[1] = 0;  // its window has seen them taken
  EXPECT_EQ(GameScriptHandler.callbackOnGetShopIconState(), 1);
  ClearShopData();
  EXPECT_EQ(GameScriptHandler.callbackOnGetShopIconState(), 0);
}

}  // namespace

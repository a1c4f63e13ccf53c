/*
 * Checks the queries behind the activity shops: what was bought, what can still be chosen and what
 * the player can afford. Each test writes config tables, holds an activity with the record of its
 * kind, and then changes that record, the inventory or the day to see the answers follow. The
 * queries must also cope with an activity that isn't held or has no record yet.
 */
#include "game/activity/activity_shops.h"

#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

using ActivityShopsTest = ActivityPagesTest;

TEST_F(ActivityShopsTest, WhatWasBoughtIsKnown) {
  Config("ct_activity_universal_gift", "id,activity_id\n8,1\n7,1");
  EXPECT_FALSE(GetDailyOptionaGift(2));
  const auto hero = Hold(1, 51)->dailyOptionHero = MakeRef<DailyOptionHeroRecord>();
  // The rows are taken in table order, not by id: 8 stands before 7 and wins.
  EXPECT_EQ(GetDailyOptionaGift(1)->cfg->intValue("id"), 8);
  EXPECT_EQ(GetDailyOptionaGift(1)->state, EventGiftState::Open);
  hero->todayRecharge = true;
  EXPECT_EQ(GetDailyOptionaGift(1)->state, EventGiftState::SoldOut);

  Hold(2, 50)->buyout = MakeRef(BuyoutRecord{{{3}}});
  EXPECT_TRUE(GetDailyPayGift(2, 3));
  EXPECT_FALSE(GetDailyPayGift(2, 4));
  Hold(3, ActivityType::zeroBuy)->zeroBuy = MakeRef(ZeroBuyRecord{{1}});
  EXPECT_TRUE(GetZeroBuyById(3, 1));
  EXPECT_FALSE(GetZeroBuyById(3, 2));

  // Three answers differ here: no list while the activity isn't held, an empty list while it has
  // no record, and then the cards. They keep the order of the record, so card 2 with 30 tokens
  // comes before card 1.
  EXPECT_FALSE(GetTokenCardList());
  Config("ct_recharge_token_coupon", "id,token\n1,10\n2,30");
  Hold(4, ActivityType::tokenMall);
  EXPECT_TRUE(GetTokenCardList()->empty());
  gActivityData.activities[4]->tokenMall = MakeRef(TokenMallRecord{{{2}, {1}}});
  EXPECT_EQ(GetTokenCardList()->at(0).cfg->intValue("token"), 30);
}

TEST_F(ActivityShopsTest, AGiftIsFilledSlotBySlot) {
  Config("ct_recharge_optional", "id,select_group,select_num,buy_nums\n1,\"3,2,1\",3,2");
  // Group 2 has an unlock condition that is met from day 9 of the zone. The offer follows the
  // order of select_group, so the group reappears between 3 and 1 rather than at the end.
  Config("ct_recharge_optional_group", "id,item,unlock,unlock_para\n1,\"101,1\",,\n2,\"102,2\",2,9\n3,\"103,3\",,");
  const Ref<ConfigRow> gift = TD.getTable("ct_recharge_optional").row(1);
  const auto offered = [&] {
    std::vector<std::int64_t> ids;
    for (const OptionalChoice& choice : getOptionalRewardCfg(gift)) ids.push_back(choice.groupId);
    return ids;
  };
  gPlayerData.zoneDay = 8;
  EXPECT_EQ(offered(), (std::vector<std::int64_t>{3, 1}));
  gPlayerData.zoneDay = 9;
  EXPECT_EQ(offered(), (std::vector<std::int64_t>{3, 2, 1}));

  const auto record = Hold(1, 49)->optionalGift = MakeRef<OptionalGiftRecord>();
  EXPECT_TRUE(getOptionalReward(gift, 1).empty());
  EXPECT_FALSE(IsOptionalSellOut(1, gift));  // it has no state yet
  EXPECT_FALSE(IsBuyOptionalReward(1, gift));
  // The last two arguments are the slot and the chosen group. Slot 1 gets group 3 and slot 3 gets
  // group 1, which is why slot 3 later holds item 101.
  UpdateOptionalReward(gift, 1, 1, 3);
  UpdateOptionalReward(gift, 1, 3, 1);
  // Two of the three slots asked for by select_num are filled. The gap at slot 2 keeps the gift
  // from being bought, even though slot 3 is taken.
  EXPECT_EQ(IsBuyOptionalReward(1, gift), false);
  EXPECT_FALSE(getOptionalRewardByIndex(gift, 1, 2));
  UpdateOptionalReward(gift, 1, 2, 2);
  EXPECT_EQ(IsBuyOptionalReward(1, gift), true);
  EXPECT_EQ(getOptionalRewardByIndex(gift, 1, 2)->rewardCount, 2);
  EXPECT_EQ(getOptionalReward(gift, 1).at(3).rewardId, 101);

  EXPECT_EQ(IsOptionalSellOut(1, gift), false);
  // buy_nums allows two purchases, so the second one sells the gift out.
  record->details[1].buyCount = 2;
  EXPECT_EQ(IsOptionalSellOut(1, gift), true);
}

TEST_F(ActivityShopsTest, GoodsCanBeTradedForWhileThePlayerHasTheirPrice) {
  Config("ct_item", "ID,item_quality\n101,1");
  // With cost_type 2 the cost is an item id and origin_price the amount, so goods 1 cost ten of
  // item 101 and goods 2 cost one. The result is sorted by shop_item_order, which runs against the
  // ids here.
  Config("ct_exchange_shop",
         "id,limit,cost_type,cost,origin_price,shop_item_order,open_condition,open_param\n"
         "1,-1,2,101,10,5,,\n2,3,2,101,1,4,,\n3,-1,1,1,500,3,,\n4,-1,3,1,1,2,,\n5,-1,2,101,0,1,1,99");
  const auto shop = Hold(1, ActivityType::convertShop)->exchangeShop = MakeRef<ExchangeShopRecord>();
  const std::vector<std::string> all = {"1", "2", "3", "4", "5", "77"};
  // Nine items pay for goods 2 but not for goods 1. Id 77 has no row and is left out, as is the
  // fifth.
  HandleRewardData(MakeRef(Award{.items = {{.itemId = 101, .count = 9}}}));
  EXPECT_EQ(Describe(UpdateConvertGoods(1, all)),
            "4:unreached 3:unreached 2:claimable 1:unreached");  // the fifth isn't offered yet
  // The limit of goods 2 is 3, so it is no longer claimable although the player can pay for it.
  shop->exchangeGoods[2] = 3;
  EXPECT_EQ(Describe(UpdateConvertGoods(1, all)), "4:unreached 3:unreached 2:unreached 1:unreached");
  EXPECT_FALSE(IsRed(1));
  HandleRewardData(MakeRef(Award{.items = {{.itemId = 101, .count = 1}}}));
  EXPECT_EQ(Describe(UpdateConvertGoods(1, all)), "4:unreached 3:unreached 2:unreached 1:claimable");
  EXPECT_FALSE(IsRed(1));  // the player doesn't want to be told
  // The red point needs both claimable goods and this switch of the player.
  shop->redPoint = true;
  EXPECT_TRUE(IsRed(1));
}

}  // namespace

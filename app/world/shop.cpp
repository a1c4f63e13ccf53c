// The shops of the sample world. All restock at midnight, except the mystery shop, which does so every four hours.
#include "app/world/shop.h"

#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/items/reward_filter.h"
#include "game/player/resources.h"
#include "game/shop/shop_messages.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Holds what the player has bought in each shop and which adverts he has watched, and answers the
// shop requests from that. A purchase passes the checks in Buy, is paid through Pay, is counted,
// and only then becomes an award. Counts are cleared by Restock, which runs every day for the
// shops that restock and also on a timer of its own for the mystery shop. A shop's record comes
// into being when it is first asked for.
std::map<int, ShopRecord> shops;
AdvertInfoRecord adverts;

// Milliseconds to the next full period of server time, or -1 for a shop that never restocks. One
// and a half hours into a four-hour period gives two and a half hours. Exactly on the boundary it
// gives a full period, not 0, so the timer below never gets a zero delay.
std::int64_t GetRemainTime(int shopId) {
  if (shopId == ShopType::ExchangeShop) return -1;
  const std::int64_t period = shopId == ShopType::MysteryShop ? 4 * kHour * kMs : kDay * kMs;
  return period - host::clocks.serverTime % period;
}

Ref<ShopRecord> Describe(int shopId) {
  ShopRecord& shop = shops[shopId];
  // Restock resets these two fields, so they are filled in anew for each reply.
  shop.shopId = shopId;
  shop.remainTime = GetRemainTime(shopId);
  return MakeRef<ShopRecord>(shop);
}

bool Pay(std::int64_t costId, double price, bool useDiamond) {
  if (price <= 0) return true;
  // Contribution is kept in the player's alliance record, so it is settled before the split into
  // items and resources. Without an alliance, or with too little, nothing is taken.
  if (costId == RESOURCE_CODE::CONTRIBUTION) {
    const auto member = FindOwnMember();
    if (!member || static_cast<double>(member->contributionNum) < price) return false;
    member->contributionNum -= static_cast<std::int64_t>(price);
    return true;
  }
  // Codes above the last resource are item ids. Items are paid in whole numbers, so a fraction of
  // the price is cut off.
  if (costId > ResourceType::Munition) return TakeSampleItems({{costId, static_cast<std::int64_t>(price)}});
  return TakeSampleResource(costId, price, useDiamond);
}

void AddGoods(const ConfigRow& goods, std::int64_t count, Award& award) {
  for (const ItemCount& item : SplitItemRewards(goods.strValue("goods"))) {
    // A pack of 5 bought 3 times gives 15. An entry without a count stands for one.
    award.items.push_back({.itemId = item.id.value_or(0), .count = count * item.count.value_or(1)});
  }
}

Ref<Award> Buy(const ShopBuyRequest& request) {
  const auto goods = TD.getTable("ct_shop_goods").row(request.goodsId);
  if (!goods || goods->intValue("shop_id") != request.shopId || !FilterRewardBox(goods)) return {};
  ShopRecord& shop = shops[request.shopId];
  std::int64_t& bought = shop.buyInfo[request.goodsId];
  const std::int64_t limit = goods->intValue("limit");
  // A limit of 0 means no limit. With a limit of 5 and 3 bought, 2 more pass and 3 are refused.
  if (request.buyCount <= 0 || (limit > 0 && request.buyCount > limit - bought)) return {};
  const double price = goods->doubleValue("sell_price") * static_cast<double>(request.buyCount);
  // Payment is the last step that can refuse, so a refused purchase costs nothing and leaves the
  // count as it was.
  if (!Pay(goods->intValue("cost"), price, request.useDiamondForRes == 1)) return {};
  bought += request.buyCount;
  // This count decides in ClaimAdvertRewards which rewards are open.
  if (request.shopId == ShopType::AdShop) shop.adCount += static_cast<int>(request.buyCount);
  Award award;
  AddGoods(*goods, request.buyCount, award);
  return GiveSampleAward(std::move(award));
}

Ref<Award> TakeAdvertGoods() {
  Award award;
  ShopRecord& shop = shops[ShopType::AdShop];
  for (const auto& goods : TD.getTable("ct_shop_goods").rowsInt("shop_id", ShopType::AdShop)) {
    std::int64_t& bought = shop.buyInfo[goods->intValue("id")];
    // What is left under the limit, without payment: limit 3 and 1 bought leaves 2. Here goods
    // without a limit give nothing, unlike in Buy.
    const std::int64_t left = std::max<std::int64_t>(goods->intValue("limit") - bought, 0);
    if (left > 0) AddGoods(*goods, left, award);
    bought += left;
    shop.adCount += static_cast<int>(left);
  }
  return GiveSampleAward(std::move(award));
}

Ref<Award> ClaimAdvertRewards(std::int64_t taskId) {
  Award award;
  ShopRecord& shop = shops[ShopType::AdShop];
  for (const auto& reward : GetAdvertisementRewardCfg(shop.adCount, shop.adClaimed)) {
    const std::int64_t id = reward.cfg->intValue("id");
    // Task id 0 claims every reward that is open, any other id just that one.
    if (reward.state != ClaimState::Claimable || (taskId != 0 && taskId != id)) continue;
    shop.adClaimed.push_back(id);
    AddSampleRewards(SplitItemRewards(reward.cfg->strValue("rewards")), award);
  }
  return award.HasGoods() ? GiveSampleAward(std::move(award)) : Ref<Award>();
}

// What has been bought counts anew, except for goods that are sold only so often in a lifetime.
void Restock(ShopRecord& shop) {
  std::erase_if(shop.buyInfo, [](const auto& bought) {
    const auto goods = TD.getTable("ct_shop_goods").row(bought.first);
    return !goods || goods->intValue("life_limit") <= 0;
  });
  // Only the purchases that were kept survive; the advert count and claimed rewards return to
  // their defaults. The new record is complete before it is assigned, so the list may be moved out
  // of the old one.
  shop = {.buyInfo = std::move(shop.buyInfo)};
}

// When the mystery shop restocks, its free goods are back, too.
void PlanMysteryShop() {
  // The timer takes seconds. It runs once, so the callback plans the next restock itself.
  server.After(static_cast<double>(GetRemainTime(ShopType::MysteryShop)) / 1000, [] {
    Restock(shops[ShopType::MysteryShop]);
    server.Push(ShopRedPointPush{{ShopType::MysteryShop}});
    PlanMysteryShop();
  });
}

const SampleWorldPart kShops([] {
  shops.clear();
  adverts = {};
  isSampleAdFree = false;
  PlanMysteryShop();
  EachSampleDay([] {
    for (auto& [id, shop] : shops) {
      // Passes over the exchange shop, whose time is -1.
      if (GetRemainTime(id) >= 0) Restock(shop);
    }
    adverts = {};
    server.Push(AdvertInfoPush{{adverts}});
  });
  AtSampleLogin([] { server.Push(ShopRedPointPush{{ShopType::MysteryShop}}); });  // for its free goods
  server.On<ShopListRequest>([](const ShopListRequest&) {
    ShopListReply reply{.adFree = isSampleAdFree};
    for (const auto& shop : TD.getTable("ct_shop").m_rows) {
      reply.shops.push_back(Describe(shop->int32Value("id")));
    }
    return reply;
  });
  server.On<SingleShopRequest>([](const SingleShopRequest& request) {
    return SingleShopReply{Describe(request.shopId)};
  });
  server.On<ShopBuyRequest>([](const ShopBuyRequest& request) { return ShopAwardReply{Buy(request)}; });
  server.On<ShopClaimAllRequest>([](const ShopClaimAllRequest&) { return ShopAwardReply{TakeAdvertGoods()}; });
  server.On<AdvertRewardRequest>([](const AdvertRewardRequest& request) {
    return ShopAwardReply{ClaimAdvertRewards(request.taskId)};
  });
  server.On<AdvertInfoRequest>([](const AdvertInfoRequest&) { return AdvertInfoReply{adverts}; });
  server.On<AdvertWatchedRequest>([](const AdvertWatchedRequest& request) {
    ++adverts.funcInfo[request.type].watched;
    return AdvertInfoReply{adverts};
  });
});

}  // namespace

bool isSampleAdFree = false;

bool ClaimSampleAdvert(std::int64_t advertId) {
  AdvertCounts& today = adverts.funcInfo[advertId];
  const Ref<ConfigRow> row = TD.getTable("ct_advertisment_config").row(advertId);
  // Claims are bounded by both the videos watched and the daily limit: with 3 watched and a limit
  // of 2, the third claim fails.
  if (!row || today.claimed >= std::min<std::int64_t>(today.watched, row->intValue("daily_limited"))) return false;
  ++today.claimed;
  server.Push(AdvertInfoPush{{adverts}});
  return true;
}

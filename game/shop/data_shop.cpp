/*
 * Keeps the shops and rewarded adverts in gShopData and carries out purchases and claims. Server
 * replies fill the cache, while InitGoodsList builds the goods lists from the config and needs the
 * cached buy counts to sort them, so it belongs after the shop list's arrival. Purchases and
 * claims end in TakeAward, which books the award, runs the caller's callback and then tells the
 * listeners. A video leaves its target in gShopData when it starts, and OnAdvertWatched picks it
 * up at the end.
 */
#include "game/shop/data_shop.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/guide/jump_func.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/items/reward_filter.h"
#include "game/player/data_player.h"
#include "game/player/resources.h"
#include "game/shop/shop_messages.h"
#include "game/shop/windows/window_212_shop_list.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

ShopData gShopData;

namespace {

Ref<ShopRecord> FindShop(int shopId) { return FindRecord(gShopData.shopCache, shopId); }

// A limit of 0 or less means unlimited. With a limit of 3, goods are sold out from the third
// purchase on.
bool IsSoldOut(const ShopGoodsRecord& goods) {
  const std::int64_t limit = goods.cfg->intValue("limit");
  return limit > 0 && GetGoodsBuyCount(goods.shopId, goods.goodsId) >= limit;
}

// ---- The shop list ----

void TakeContribution() {
  const auto& members = gCorpsData.memberList;
  const auto own = std::ranges::find_if(members, [](const auto& member) {
    return member->memberId == DataPlayer.GetPlayerID().value_or(0);
  });
  // If the player isn't among the members, the contribution known so far stays.
  if (own != members.end()) gPlayerData.contributionNum = static_cast<double>((*own)->contributionNum);
}

// Replaces the whole cache, so shops that are absent from the reply disappear. Goods lists built
// for the old records go with them, and InitGoodsList has to run again.
void StoreShops(const ShopListReply& reply) {
  gShopData.pvpTier = reply.pvpTier;
  gShopData.adFree = reply.adFree;
  gShopData.shopCache.clear();
  for (const auto& shop : reply.shops) gShopData.shopCache[shop->shopId] = shop;
}

// Writes into the cached record instead of replacing its Ref, so whoever holds the shop sees the
// new values. A shop that isn't in the cache is ignored, not added.
void StoreShop(int shopId, ShopRecord&& given) {
  const auto shop = FindShop(shopId);
  if (!shop) return;
  // The assignment below overwrites the whole record, so the list built on the client must be
  // moved over first or it would be lost.
  given.goodsList = std::move(shop->goodsList);
  *shop = std::move(given);
}

// ---- Buying ----

void BookPurchase(int shopId, std::int64_t goodsId, std::int64_t count) {
  // Brings the cached counts up to date without asking the server again. The first purchase of an
  // item creates its entry at 0; in the advert shop a purchase of 2 also adds 2 to the adverts
  // that count for the rewards.
  const auto shop = FindShop(shopId);
  if (!shop) return;
  shop->buyInfo[goodsId] += count;
  if (shopId == ShopType::AdShop) shop->adCount += static_cast<int>(count);
}

// The last step of all purchases and claims. Without an award nothing was granted, and there is no callback.
void TakeAward(const ShopAwardReply* reply, const std::function<void()>& callback) {
  if (!reply || !reply->award) return;
  const Ref<Award> award = reply->award;
  ShowReward(award);
  HandleRewardData(award);
  // The callback runs before the event, so listeners that redraw already see what the callback has
  // booked.
  if (callback) callback();
  PostEvent(EVENT_TYPE::e_event_type_shop_update);
}

// Only gold, wood, oil and iron are stored.
bool FitsStorage(std::int64_t costId, double costNum) {
  // The range check works only while the codes from GOLD to IRON stay adjacent and hold nothing
  // else. A cost equal to the capacity still fits.
  const bool isStored = costId >= RESOURCE_CODE::GOLD && costId <= RESOURCE_CODE::IRON;
  return isStored && costNum <= GetPlayerMaxResource(static_cast<int>(costId));
}

// What the shop says when the player lacks something that nothing leads to.
std::string DescribeMissing(std::int64_t costId) {
  // Contribution has a message of its own, munition takes its name from ct_prop, and everything
  // else is named as an item.
  if (costId == RESOURCE_CODE::CONTRIBUTION) return tr("loc_server_guild_manage_msg_20020");
  if (costId != ResourceType::Munition) return tr("loc_hero_reborn_item_not_enough", {Local::GetItemName(costId)});
  const auto munition = TD.getTable("ct_prop").row(costId);
  return tr("loc_maze_power_not_enough_tips", {tr(munition ? munition->strValue("prop_name") : "")});
}

// ---- Adverts ----

void StoreAdverts(const AdvertInfoReply& reply) { gShopData.funcAdvertismentInfo = reply.adInfo.funcInfo; }

// Shared by the reader and the writer of the mark; goods 42 give "adShop_9_42". The marks are kept
// in the preferences, so a changed format would lose those already stored.
std::string WatchedKey(std::int64_t goodsId) { return "adShop_9_" + std::to_string(goodsId); }

bool ShowVideo(std::int64_t funcId, std::int64_t goodsId, std::optional<int> askingWindow = {}) {
  constexpr int kRewarded = 1;
  if (!DataLibrary.GameSDK_IsADReady(kRewarded)) {
    WarnKey("loc_adv_not_ready_tips");
    return false;
  }
  // Both ids are written each time, one of them as 0. This clears what a video that was never
  // finished left behind, so its target isn't rewarded by the next one. When no video is ready,
  // nothing is changed.
  gShopData.adFuncId = funcId;
  gShopData.adGoodId = goodsId;
  if (askingWindow) gShopData.advertismentWindowId = *askingWindow;  // the platform reads it
  DataLibrary.GameSDK_ShowAD(kRewarded);
  return true;
}

}  // namespace

void ClearShopData() {
  gShopData.shopCache.clear();
  gShopData.redPointState.clear();
  gShopData.funcAdvertismentInfo.clear();
  gShopData.adFree = false;
}

// ---- Shops ----

void RequestShopList(std::function<void()> callback) {
  SendRequest(ShopListRequest{}, [callback = std::move(callback)](ShopListReply& reply) {
    // The reply is moved into a Ref because storing may have to wait for the member list, after
    // this handler has returned.
    const auto store = [list = MakeRef<ShopListReply>(std::move(reply)), callback] {
      StoreShops(*list);
      if (callback) callback();
    };
    if (!IsHasCorps()) return store();
    // The shops are shown even when the alliance's request isn't answered.
    const auto answer = std::make_shared<host::Waiter>(store);
    const host::WaiterScope scope(answer);
    // The contribution is taken before Complete, so that the caller's callback, which runs after
    // the shops are stored, finds the new value.
    const auto onMembers = [answer] {
      TakeContribution();
      answer->Complete();
    };
    RequestCorpsMemberList(gCorpsData.corpsId, onMembers, true);
  });
}

void RequestSingleShopData(int shopType, std::function<void()> callback, bool isQuiet) {
  const auto onReply = [shopType, callback = std::move(callback)](SingleShopReply* reply) {
    // Without a shop in the reply the callback doesn't run. An empty shop, with id 0, stores
    // nothing and posts no event, but the callback still runs.
    if (!reply || !reply->shopInfo) return;
    if (reply->shopInfo->shopId != 0) {  // else it is empty
      StoreShop(shopType, std::move(*reply->shopInfo));
      PostEvent(EVENT_TYPE::e_event_type_shop_update);
    }
    if (callback) callback();
  };
  const SingleShopRequest request{shopType};
  isQuiet ? SendRequestQuietly(request, onReply) : SendRequest(request, onReply);
}

void OpenShopList(std::optional<int> shopType) {
  // The window opens only from the reply, so it finds a fresh cache.
  RequestShopList([shopType] { OpenWindow(kShopListWindow, ShopListParam{shopType.value_or(ShopType::MysteryShop)}); });
}

void OpenSingleShopByType(int shopType) {
  // These two have their own pages in window 212.
  if (shopType == ShopType::ExchangeShop || shopType == ShopType::AdShop) return OpenShopList(shopType);
  RequestShopList([shopType] {
    OpenWindow(kShopWindow, ShopListParam{shopType});
    // The bar opens after the shop and names it as its front window. Its skin follows the currency
    // of the shop, with diamonds for shops that have no case here.
    ResourceBarParam bar{.frontWindowId = kShopWindow};
    switch (shopType) {
      case ShopType::OreShop: bar.skinName = "munition_sfactory"; break;
      case ShopType::ExpeditionShop: bar.skinName = "expedition"; break;
      default: bar.skinName = "diamond";
    }
    OpenWindow(bar);
  });
}

int CheckShopRedState() {
  return std::ranges::any_of(gShopData.redPointState, [](const auto& shop) { return shop.second == 1; }) ? 1 : 0;
}

// ---- Goods ----

void InitGoodsList() {
  // Lists are made anew from the config each time, so calling this again after a purchase also
  // moves goods that have just sold out to the end.
  for (const auto& [shopId, shop] : gShopData.shopCache) {
    shop->goodsList = GetGoodsListByShopId(shopId);
    SortGoodsList(shop->goodsList);
  }
}

void SortGoodsList(std::vector<ShopGoodsRecord>& goodsList) {
  // Pairs compare the sold-out flag first, and false sorts before true: goods on sale with order 9
  // come before sold out goods with order 1. The stable sort leaves equal orders in the sequence
  // of the config.
  std::ranges::stable_sort(goodsList, {}, [](const ShopGoodsRecord& goods) {
    return std::pair(IsSoldOut(goods), goods.cfg->intValue("shop_item_order"));
  });
}

std::vector<ShopGoodsRecord> GetGoodsListByShopId(int shopId) {
  std::vector<ShopGoodsRecord> goods;
  for (const auto& row : TD.getTable("ct_shop_goods").rowsInt("shop_id", shopId)) {
    if (FilterRewardBox(row)) goods.push_back({shopId, row->intValue("id"), row});
  }
  return goods;
}

std::int64_t GetGoodsBuyCount(int shopId, std::int64_t goodsId) {
  const auto shop = FindShop(shopId);
  // A shop that isn't in the cache counts as nothing bought, so its limited goods appear on sale.
  if (!shop) return 0;
  return FindRecord(shop->buyInfo, goodsId);
}

// ---- Buying ----

std::optional<Payment> CheckShopCostIsEnough(std::int64_t costId, double costNum, bool isShowWay, bool useDiamond) {
  // Without isShowWay this is a silent check. With it, Cover gets the chance to fill the gap, and
  // the two events named here tell the shop to go on with the purchase afterwards.
  Price price{.resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_shop_buy,
                         .useItem = EVENT_TYPE::e_event_type_use_item_continue_shop_buy}};
  price.Add(costId, costNum);
  const bool canPay = CanPay(price);
  if (!isShowWay) return canPay ? std::optional(Payment(price)) : std::nullopt;
  // Must be set before Cover, which gets the price with this text in it.
  price.noSourceText = DescribeMissing(costId);
  auto payment = Cover(price, useDiamond);
  // With the offer to buy a resource comes a list of its sources. There is none for more than the storage holds.
  const bool isOffered = !payment && !canPay && !useDiamond && FitsStorage(costId, costNum);
  // The list opens only if the player was short, Cover gave no payment and diamonds weren't
  // already to make up the difference. With a capacity of 10000, a cost of 12000 opens none.
  if (isOffered) OpenSourceJumpView(SourceCfgType::prop, costId);
  return payment;
}

double GetShopCostHeld(std::int64_t costId) {
  using namespace RESOURCE_CODE;
  switch (costId) {
    case GOLD:
    case WOOD:
    case OIL:
    case IRON:
    case ResourceType::Munition: return GetPlayerResource(static_cast<int>(costId));
    case CONTRIBUTION: return gPlayerData.contributionNum;
    // The config lists diamonds under a code of their own, which is translated here to the one the
    // player's resources use.
    case LISTED_DIAMOND: return GetPlayerResource(DIAMOND);
    // Any other id is taken as an item, and the number in the bag counts.
    default: return static_cast<double>(GetItemNum(costId));
  }
}

void RequestShopBuy(int shopId, std::int64_t goodsId, std::int64_t buyCount, bool useDiamond,
                    std::function<void()> callback) {
  const ShopBuyRequest request{shopId, goodsId, buyCount, useDiamond ? 1 : 0};
  SendRequest(request, [request, callback = std::move(callback)](const ShopAwardReply* reply) {
    // The reply isn't asked what was bought; the copy of the request tells it. The count is booked
    // before TakeAward, so its callback and listeners see goods that are now sold out.
    if (reply && reply->award) BookPurchase(request.shopId, request.goodsId, request.buyCount);
    TakeAward(reply, callback);
  });
}

void RequestOneKeyReceive(int shopId, std::function<void()> callback) {
  SendRequest(ShopClaimAllRequest{shopId}, [callback = std::move(callback)](const ShopAwardReply* reply) {
    // The request doesn't say which goods are taken, so their counts can't be booked here and are
    // fetched anew. That reply comes later and posts an update of its own.
    if (reply && reply->award) RequestSingleShopData(ShopType::AdShop);
    TakeAward(reply, callback);
  });
}

// ---- Rewards for adverts ----

std::vector<AdvertRewardEntry> GetAdvertisementRewardCfg(std::int64_t score, const std::vector<std::int64_t>& claimed) {
  std::vector<AdvertRewardEntry> rewards;
  for (const auto& row : TD.getTable("ct_advertisement_reward").m_rows) {
    const std::int64_t times = row->intValue("times");
    const bool isClaimed = Holds(claimed, row->intValue("id"));
    // Reaching the number is enough: a score of 5 meets a row with 5 times, a score of 4 doesn't.
    // Claimed rows stay in the list with their own state.
    rewards.push_back({row, GetReachedState(score >= times, isClaimed), score, times});
  }
  SortWarTasks(rewards);
  return rewards;
}

void RequestAccumulateReceive(std::int64_t taskId, std::function<void()> callback) {
  SendRequest(AdvertRewardRequest{.taskId = taskId}, [callback = std::move(callback)](const ShopAwardReply* reply) {
    TakeAward(reply, callback);
  });
}

// ---- Adverts of functions ----

void RequestFuncAdvertismentInfo(std::function<void()> callback) {
  SendRequest(AdvertInfoRequest{}, [callback = std::move(callback)](const AdvertInfoReply& reply) {
    StoreAdverts(reply);
    if (callback) callback();
  });
}

void RequestWatchFuncAdvertisment(std::int64_t advertId, std::function<void()> callback) {
  SendRequest(AdvertWatchedRequest{advertId}, [advertId, callback = std::move(callback)](const AdvertInfoReply& reply) {
    StoreAdverts(reply);
    PostEvent(EVENT_TYPE::e_event_type_update_func_advertisment);
    // The new counts are stored before either event. The id is set only around the second one, so
    // its listeners must read it while they are being called and not later.
    gShopData.watchedFuncId = advertId;
    PostEvent(EVENT_TYPE::e_event_type_watched_func_advertisment);
    gShopData.watchedFuncId.reset();
    if (callback) callback();
  });
}

AdvertCounts GetFuncAdvertismentById(std::int64_t advertId) {
  return FindRecord(gShopData.funcAdvertismentInfo, advertId);
}

bool AdvertismentIsShow(const Ref<ConfigRow>& advertCfg) {
  const std::int64_t needed = advertCfg->intValue("unlock_para");
  // The kind of condition decides what unlock_para is compared with: player level, day of the zone
  // or headquarters level. Kind 3 with 8 shows the advert from headquarters level 8 on; other
  // kinds have no condition.
  switch (advertCfg->intValue("unlock")) {
    case 1: return DataPlayer.GetPlayerLevel() >= needed;
    case 2: return gPlayerData.zoneDay >= needed;
    case 3: return DataBuilding.GetPlayerHQLevel() >= needed;
    default: return true;
  }
}

// ---- Videos ----

bool ShowFuncAdvert(std::int64_t advertId, int windowId) { return ShowVideo(advertId, 0, windowId); }

bool ShowGoodsAdvert(std::int64_t goodsId) { return ShowVideo(0, goodsId); }

void OnAdvertWatched() {
  // The exchange clears the id as it reads it, so a second call for the same video finds 0 and
  // counts nothing.
  if (const auto advertId = std::exchange(gShopData.adFuncId, 0)) RequestWatchFuncAdvertisment(advertId);
  if (const auto goodsId = std::exchange(gShopData.adGoodId, 0)) {
    // For goods the video only sets a mark. Nothing is granted here; the event lets the shop
    // redraw.
    SetGoodsAdvertWatched(goodsId, true);
    PostEvent(EVENT_TYPE::e_event_type_shop_update);
  }
}

bool IsGoodsAdvertWatched(std::int64_t goodsId) { return PreferencesStore.getIntegerForKey(WatchedKey(goodsId)) == 1; }

void SetGoodsAdvertWatched(std::int64_t goodsId, bool watched) {
  PreferencesStore.setIntegerForKey(WatchedKey(goodsId), watched ? 1 : 0);
}

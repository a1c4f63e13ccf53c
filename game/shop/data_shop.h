// The shops and the rewarded adverts.
//
// The shop list comes at login and before each shop window. The counts of the adverts are those of today; the server
// sends them anew when they change.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "game/task/war_tasks.h"
#include "host/ref.h"

class ConfigRow;
class Payment;

// Shops with rules of their own, and those that others open by name.
namespace ShopType {
inline constexpr int MysteryShop = 1;
inline constexpr int ResourceShop = 2;
inline constexpr int CorpsShop = 3;  // paid with alliance contribution
inline constexpr int AbundanceShop = 4;
inline constexpr int RecruitShop = 5;
inline constexpr int OreShop = 6;  // paid with munition
inline constexpr int ExpeditionShop = 7;
inline constexpr int ExchangeShop = 8;  // goods for items
inline constexpr int AdShop = 9;        // goods for watched adverts
inline constexpr int EquipShop = 10;    // a tab of the hero equipment's window
}  // namespace ShopType

// How often an advert was watched today, and how often its benefit was taken.
struct AdvertCounts {
  int watched = 0, claimed = 0;
};

struct ShopGoodsRecord {
  int shopId = 0;
  std::int64_t goodsId = 0;
  Ref<ConfigRow> cfg;  // its row in ct_shop_goods
};

struct ShopRecord {
  int shopId = 0;
  std::int64_t remainTime = 0;  // ms until the shop restocks, counted from the server's message; -1: never
  std::map<std::int64_t, std::int64_t> buyInfo;  // how often each item was bought since the shop restocked

  // Of the advert shop.
  int adCount = 0;                      // adverts that count for the rewards
  std::vector<std::int64_t> adClaimed;  // the claimed rewards, rows of ct_advertisement_reward

  std::vector<ShopGoodsRecord> goodsList;  // in the order of its window; made by InitGoodsList
};

struct ShopData {
  std::map<int, Ref<ShopRecord>> shopCache;  // by shop
  std::map<int, int> redPointState;          // by shop: 1 while free goods wait
  int pvpTier = 0;                           // the player's tier in the PvP season; 0 before the first shop list
  bool adFree = false;                       // adverts give their benefit without a video

  // ---- Adverts ----
  std::map<std::int64_t, AdvertCounts> funcAdvertismentInfo;  // by advert
  std::optional<std::int64_t> watchedFuncId;  // only while e_event_type_watched_func_advertisment is delivered
  int advertismentWindowId = 0;               // the window that asked for the last advert of a function; 0: none did
  // The advert or the goods whose video was started last; the other one is 0.
  std::int64_t adFuncId = 0, adGoodId = 0;
};
extern ShopData gShopData;

void ClearShopData();
void ShopPushHandler(int type, int msgId, std::string_view data);

// ---- Shops ----

// In an alliance it also brings the player's contribution (gPlayerData.contributionNum).
void RequestShopList(std::function<void()> callback = {});
// Renews a shop in the cache. isQuiet: without a busy overlay.
void RequestSingleShopData(int shopType, std::function<void()> callback = {}, bool isQuiet = false);
void OpenShopList(std::optional<int> shopType = {});  // window 212; without a type, at the mystery shop
void OpenSingleShopByType(int shopType);              // window 219 with the resource bar
int CheckShopRedState();                              // 1 while free goods wait in any shop

// ---- Goods ----

// Builds the lists of all shops in the cache. Called by their windows, not by requests.
void InitGoodsList();
// Sold out goods go to the end.
void SortGoodsList(std::vector<ShopGoodsRecord>& goodsList);
// What a shop currently offers, in the order of the config.
std::vector<ShopGoodsRecord> GetGoodsListByShopId(int shopId);
std::int64_t GetGoodsBuyCount(int shopId, std::int64_t goodsId);

// ---- Buying ----

// The payment of a price in what `cost` of ct_shop_goods names, a resource code (diamonds: 11) or an item; empty when
// the player can't pay it. With isShowWay he is then shown how to get what he lacks. For gold, wood, oil and iron that
// may be a purchase: e_event_type_use_diamond_continue_shop_buy and e_event_type_use_item_continue_shop_buy tell that
// he can pay now. useDiamond is that of Cover().
std::optional<Payment> CheckShopCostIsEnough(std::int64_t costId, double costNum, bool isShowWay = false,
                                             bool useDiamond = false);

double GetShopCostHeld(std::int64_t costId);  // what the player has of it

// The callback runs when the award is booked, and books the price. useDiamond: what is missing of a resource is paid in
// diamonds.
void RequestShopBuy(int shopId, std::int64_t goodsId, std::int64_t buyCount, bool useDiamond = false,
                    std::function<void()> callback = {});
void RequestOneKeyReceive(int shopId, std::function<void()> callback = {});  // all goods for adverts, when adFree

// ---- Rewards for adverts that were watched in the advert shop ----

using AdvertRewardEntry = WarTaskView;  // a row of ct_advertisement_reward
// The claimable ones first. `score` and `claimed` are the shop's adCount and adClaimed.
std::vector<AdvertRewardEntry> GetAdvertisementRewardCfg(std::int64_t score, const std::vector<std::int64_t>& claimed);
// Claims one reward, or all with 0. The callback adds them to the shop's adClaimed.
void RequestAccumulateReceive(std::int64_t taskId, std::function<void()> callback = {});

// ---- Adverts of functions: 10001 and 10002 recruit for free, 10003 speeds up a building ----

void RequestFuncAdvertismentInfo(std::function<void()> callback = {});
// Counts an advert as watched. This includes players who don't see any: with adFree, a function calls this without a
// video.
void RequestWatchFuncAdvertisment(std::int64_t advertId, std::function<void()> callback = {});
AdvertCounts GetFuncAdvertismentById(std::int64_t advertId);
// Whether the player has reached what a row of ct_advertisment_config asks for.
bool AdvertismentIsShow(const Ref<ConfigRow>& advertCfg);

// ---- Videos ----

// False when none is ready; the player is told.
bool ShowFuncAdvert(std::int64_t advertId, int windowId = 0);
bool ShowGoodsAdvert(std::int64_t goodsId);
// The end of a video: counts for the function, or lets the goods be taken.
void OnAdvertWatched();
// Whether the player has watched the video for goods of the advert shop; taking them uses it up.
bool IsGoodsAdvertWatched(std::int64_t goodsId);
void SetGoodsAdvertWatched(std::int64_t goodsId, bool watched);

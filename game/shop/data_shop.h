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

#include "host/ref.h"

class ConfigRow;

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
}  // namespace ShopType

// How often an advert was watched today, and how often its benefit was taken.
struct AdvertCounts {
  int watched = 0, claimed = 0;
};

struct ShopRecord;

struct ShopData {
  std::map<int, Ref<ShopRecord>> shopCache;  // by shop
  std::map<int, int> redPointState;          // by shop: 1 while free goods wait
  int pvpTier = 0;                           // the player's tier in the PvP season; 0 before the first shop list
  bool adFree = false;                       // adverts give their benefit without a video
  std::map<std::int64_t, AdvertCounts> funcAdvertismentInfo;  // by advert
};
extern ShopData gShopData;

void ClearShopData();
void ShopPushHandler(int type, int msgId, std::string_view data);

// ---- Shops ----

// In an alliance it also brings the player's contribution (gPlayerData.contributionNum).
void RequestShopList(std::function<void()> callback = {});
void RequestSingleShopData(int shopType, std::function<void()> callback = {});  // renews a shop in the cache
void OpenShopList(std::optional<int> shopType = {});  // window 212, which has a shop of its own choice
void OpenSingleShopByType(int shopType);              // window 219 with the resource bar
int CheckShopRedState();                              // 1 while free goods wait in any shop

// ---- Adverts of functions: 10001 and 10002 recruit for free, 10003 speeds up a building ----

void RequestFuncAdvertismentInfo(std::function<void()> callback = {});
AdvertCounts GetFuncAdvertismentById(std::int64_t advertId);
// Whether the player has reached what a row of ct_advertisment_config asks for.
bool AdvertismentIsShow(const Ref<ConfigRow>& advertCfg);

#include "game/shop/data_shop.h"

#include <algorithm>

#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"

ShopData gShopData;

void ClearShopData() {
  gShopData.shopCache.clear();
  gShopData.redPointState.clear();
  gShopData.funcAdvertismentInfo.clear();
  gShopData.adFree = false;
}

int CheckShopRedState() {
  return std::ranges::any_of(gShopData.redPointState, [](const auto& shop) { return shop.second == 1; }) ? 1 : 0;
}

AdvertCounts GetFuncAdvertismentById(std::int64_t advertId) {
  const auto found = gShopData.funcAdvertismentInfo.find(advertId);
  return found == gShopData.funcAdvertismentInfo.end() ? AdvertCounts() : found->second;
}

bool AdvertismentIsShow(const Ref<ConfigRow>& advertCfg) {
  const std::int64_t needed = advertCfg->intValue("unlock_para");
  switch (advertCfg->intValue("unlock")) {
    case 1: return DataPlayer.GetPlayerLevel() >= needed;
    case 2: return gPlayerData.zoneDay >= needed;
    case 3: return DataBuilding.GetPlayerHQLevel() >= needed;
    default: return true;
  }
}

#include "game/shop/data_shop.h"

#include <algorithm>

ShopData gShopData;

void ClearShopData() {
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

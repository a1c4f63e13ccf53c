/*
 * Supplies the shop pages with goods: the list is built on first use, cached in the shop's record,
 * and handed out as a copy that a page may filter freely.
 */
#include "game/shop/windows/shop_list.h"

#include "game/common/record_list.h"
#include "game/panels/shop_goods.h"

std::vector<ShopGoodsRecord> ListShopGoods(int shopId, bool isKeepOrder) {
  const auto shop = FindRecord(gShopData.shopCache, shopId);
  if (!shop) return {};
  // Another feature may have fetched the shops since they were listed.
  const bool isNew = shop->goodsList.empty();
  if (isNew) shop->goodsList = GetGoodsListByShopId(shopId);
  if (isNew || !isKeepOrder) SortGoodsList(shop->goodsList);
  return shop->goodsList;
}

void ShowListedGoods(const Ref<Node>& cell, const ShopGoodsRecord& goods) { ShowShopGoods(cell, goods, "", true); }

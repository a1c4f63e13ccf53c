// The cells of the shops' lists: each shows one of the goods with its price, and sells it.
//
//   .show = [this](int index, const Ref<Node>& cell) { ShowShopGoods(cell, goods_[index]); },
//   .click = [this](int index, const Ref<Node>& button) { OnShopGoodsClick(button, goods_[index]); }
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;
struct ShopGoodsRecord;

// A price in items shows a picture of the item. A few items have one that is the same in all shops; the others show
// otherCostPicture, or their own icon when it is empty. isScrapOther: scrap counts among the others.
void ShowShopGoods(const Ref<Node>& cell, const ShopGoodsRecord& goods, const std::string& otherCostPicture = "",
                   bool isScrapOther = false);
// Explains the item, takes free goods, or asks how many to buy. Does nothing for sold out goods.
void OnShopGoodsClick(const Ref<Node>& button, const ShopGoodsRecord& goods);

// ---- For callers that show goods in another way; `goods` is a row of ct_shop_goods ----

struct SoldItem {
  std::int64_t itemId = 0;
  std::optional<std::int64_t> count;  // how many one purchase brings
};
SoldItem GetSoldItem(const ConfigRow& goods);
std::string GetShopCostPicture(const ConfigRow& goods, const std::string& otherCostPicture = "",
                               bool isScrapOther = false);

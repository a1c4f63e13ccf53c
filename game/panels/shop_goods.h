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

// otherCostPicture: stands before a price in items that have no picture in all shops; absent: the item's own.
// isScrapOther: scrap is one of them here.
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

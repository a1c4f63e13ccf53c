// Window 213 asks how many of a shop's goods to buy, and buys them.
#pragma once

#include "game/shop/data_shop.h"

struct ShopBuyParam {
  static constexpr int kWindow = 213;
  ShopGoodsRecord data;
  bool isShowExchange = false;  // from the list of the exchange
};

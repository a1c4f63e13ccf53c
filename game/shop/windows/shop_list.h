// What window 212, its pages and window 219 share: their goods, and how they show.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/shop/data_shop.h"

class Node;

// What a shop shows; empty for a shop that the server doesn't list. Sold out goods go to the end, unless the order is
// kept.
std::vector<ShopGoodsRecord> ListShopGoods(int shopId, bool isKeepOrder);

// A cell of an ordinary shop.
void ShowListedGoods(const Ref<Node>& cell, const ShopGoodsRecord& goods);

// The exchange: each row gives one item for another.
class ExchangePage {
 public:
  // `trade`: the player is asked how often to exchange for what the item costs.
  void Install(const Ref<Node>& panel, std::function<void(std::int64_t costId)> trade);
  void UpdateExchangeGoodsList(bool isKeepPosition);

 private:
  void ShowTrade(const Ref<Node>& row, const ShopGoodsRecord& goods);
  void OnButton(const Ref<Node>& button, const ShopGoodsRecord& goods);

  Ref<Node> panel_;
  std::function<void(std::int64_t costId)> trade_;
  std::vector<ShopGoodsRecord> goods_;
};

// The advert shop: goods for watched videos, the way to get rid of videos, and rewards for having watched many.
class AdvertPage {
 public:
  void Install(const Ref<Node>& panel) { panel_ = panel; }
  void UpdateAdShopView(bool isKeepPosition);
  void UpdateAdShopGoodsView(bool isKeepPosition);
  void ShowCountdown(const std::string& text);
  void OnAdFreeButton();
  void OnRewardBox();

 private:
  void ShowRewardBox();
  void RefreshAdGoodsData(const Ref<Node>& cell, const ShopGoodsRecord& goods);
  static void OnGoodsButton(const Ref<Node>& button, const ShopGoodsRecord& goods);

  Ref<Node> panel_;
  std::vector<ShopGoodsRecord> goods_;
  std::vector<AdvertRewardEntry> adTask_;
};

// Window 216, in which the player chooses how many of an item to buy for diamonds. It only asks; the caller buys.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct BuySpecialItemParam {
  static constexpr int kWindow = 216;
  std::string title;
  std::int64_t itemId = 0;
  int hasBuyNum = 0, maxBuyNum = 0;      // bought in this period, and how many it allows
  std::vector<std::int64_t> buyCostRes;  // diamonds for the period's first, second ... one; a single price is for all
  std::function<void(int count, std::int64_t diamonds)> callback;
};

// Window 764 sells things that recover with time: the legion war's action points, and the maze's shovels and
// detonators.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct BuyEnergyParam {
  static constexpr int kWindow = 764;
  std::string title;
  std::int64_t hasBuyNum = 0, maxBuyNum = 0;  // bought already, and the most that can be
  std::vector<std::int64_t> buyCostRes;  // diamonds for the first, the second ...; further ones cost the last price
  int energyType = 0;                    // of RecoverTimeType
  std::function<void(std::int64_t count, std::int64_t diamonds)> callback;  // the player can pay, and buys
};

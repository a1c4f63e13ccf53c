// Window 1227, what the player has staked on matches, and the results.
#pragma once

#include "game/top_pvp/data_top_pvp.h"

struct TopPvpCheerListParam {
  static constexpr int kWindow = 1227;
  std::vector<TopPvpCheerRecord> encourage;
  std::int64_t actId = 0;
};

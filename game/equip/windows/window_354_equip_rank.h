// Window 354, the leaderboard of a kind of equipment.
#pragma once

#include <cstdint>

struct EquipRankParam {
  static constexpr int kWindow = 354;
  std::int64_t rankId = 0, equipCfgId = 0;
  int rankType = 0;
};

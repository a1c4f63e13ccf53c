// Window 298, the leaderboard of one hero.
#pragma once

#include <cstdint>

struct HeroRankParam {
  static constexpr int kWindow = 298;
  std::int64_t rankId = 0, heroModelId = 0;
  int rankType = 0;
};

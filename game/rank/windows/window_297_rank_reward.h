// Window 297, the rewards of a leaderboard's milestones.
#pragma once

#include <cstdint>

struct RankRewardParam {
  static constexpr int kWindow = 297;
  std::int64_t rankId = 0;
  int rankType = 0;
};

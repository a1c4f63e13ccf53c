// Window 299, the leaderboards.
#pragma once

#include <cstdint>

struct RankWindowParam {
  static constexpr int kWindow = 299;
  std::int64_t rankId = 0;  // the one to begin with
};

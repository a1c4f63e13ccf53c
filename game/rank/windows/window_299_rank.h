// Window 299, the leaderboards.
#pragma once

#include <cstdint>

struct RankWindowParam {
  std::int64_t rankId = 0;  // the one to begin with
};

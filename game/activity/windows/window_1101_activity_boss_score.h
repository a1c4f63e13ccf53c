// Window 1101 tells the player's scores against the four bosses of an activity.
#pragma once

#include <cstdint>

struct BossScoreParam {
  std::int64_t actId = 0;
};

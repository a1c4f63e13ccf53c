// Window 1101 shows the player's scores against the four bosses of an activity.
#pragma once

#include <cstdint>

struct BossScoreParam {
  static constexpr int kWindow = 1101;
  std::int64_t actId = 0;
};

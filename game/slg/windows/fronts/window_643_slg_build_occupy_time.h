// Window 643 tells how long each alliance has held a front.
#pragma once

#include <cstdint>
#include <vector>

#include "game/slg/slg_requests.h"

struct SLGOccupyTimeParam {
  static constexpr int kWindow = 643;
  std::vector<SLGOccupyTime> occupyTime;  // the longest first
  std::int64_t cfgId = 0;                 // the front's row of ct_slg_map_building
};

// Window 296, the first players who reached a milestone.
#pragma once

#include <vector>

#include "game/rank/data_rank.h"
#include "host/ui/geometry.h"

struct RankAchieversParam {
  static constexpr int kWindow = 296;
  std::vector<RankAchiever> playerList;
  Point pos;  // of the tap, in world coordinates
};

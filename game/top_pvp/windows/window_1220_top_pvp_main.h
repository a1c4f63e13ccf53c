// Window 1220, the tournament. Windows 1223, its rewards, and 1230, its shop, take the same.
#pragma once

#include <cstdint>

#include "game/common/server_timing.h"

inline constexpr int kTopPvpWindow = 1220, kTopPvpRewardWindow = 1223, kTopPvpStoreWindow = 1230;

struct TopPvpMainParam {
  std::int64_t actId = 0;
  bool isBattleBack = false;  // the player comes from a fight: show his match
  ServerTiming timing;        // of the season
};

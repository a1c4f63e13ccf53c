// Window 1220, the tournament.
#pragma once

#include <cstdint>

#include "game/common/server_timing.h"

struct TopPvpMainParam {
  std::int64_t actId = 0;
  bool isBattleBack = false;  // the player comes from a fight: show his match
  ServerTiming timing;        // of the season
};

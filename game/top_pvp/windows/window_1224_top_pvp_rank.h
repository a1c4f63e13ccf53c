// Window 1224, the best eight of a zone.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "game/player/player_records.h"

struct TopPvpRankParam {
  static constexpr int kWindow = 1224;
  std::vector<PlayerCardRecord> playerList;  // by rank
  std::map<std::int64_t, int> groupIndex;    // the zones' numbers
  std::int64_t ownZone = 0, zone = 0;        // the player's, and the one that shows
  std::int64_t actId = 0;
  int stateSeason = 0;
};

// Window 1228, where the player stakes cheer coins on a player of a match.
#pragma once

#include "game/top_pvp/data_top_pvp.h"

struct TopPvpCheerParam {
  static constexpr int kWindow = 1228;
  TopPvpCheerReply reply;
  TopPvpMatch match;
  TopPvpMatchAddress address;
  int stage = 0;                               // its number
  int stateNum = 0;                            // of TopPvpClock
  std::map<std::int64_t, TopPvpEntrant> mass;  // the two players
  Ref<TopArenaRecord> topArena;                // the player's own
};

// Window 1221 edits the player's teams of a tournament of heroes.
#pragma once

#include <cstdint>

struct TopPvpEmbattleParam {
  static constexpr int kWindow = 1221;
  std::int64_t actId = 0;
  int formIndex = 1;      // the team that shows first
  int stateNum = 0;       // of TopPvpClock: teams change in its first phase alone
  bool promoted = false;  // the player is still in the running
};

// Windows 1222 and 1226: the player's opponents of the mass election, and his match in a bracket.
#pragma once

#include <cstdint>

inline constexpr int kTopPvpOpponentsWindow = 1222, kTopPvpMatchWindow = 1226;

struct TopPvpBattleParam {
  std::int64_t actId = 0;
  int stateNum = 0;              // of TopPvpClock, when it opens
  std::int64_t playEndTime = 0;  // server second at which the fights begin
};

// Window 1092 shows what the alliance did in the maze, window 1095 the rewards for places in the ranking.
#pragma once

#include <vector>

#include "game/maze/data_maze.h"

struct MazeLogParam {
  static constexpr int kWindow = 1092;
  std::vector<LogEntryRecord> logs;
  std::vector<MazeStatEntry> stats;
};

struct MazeRankRewardParam {
  static constexpr int kWindow = 1095;
  int rankType = 1;  // 1 of the zone, 2 of the world
  int ownRank = 0;   // 0: none
};

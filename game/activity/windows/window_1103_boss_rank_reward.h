// Windows 1103 and 1122 show the rewards for places in an activity's ranking.
#pragma once

#include <cstdint>

#include "host/ref.h"

struct RankRow;

struct BossRankRewardParam {
  static constexpr int kWindow = 1103;
  std::int64_t actId = 0;
  int rankType = 1;  // the range: 1 the player's server, 2 all
  Ref<RankRow> ownRank;
};

// For activities that rank players and alliances separately.
struct BossRankReward2Param {
  static constexpr int kWindow = 1122;
  std::int64_t actId = 0;
  int rankType = 1;   // 1 players, 2 alliances
  int rankRange = 1;  // 1 the player's server, 2 all
  Ref<RankRow> ownRank;
};

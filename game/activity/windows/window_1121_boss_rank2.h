// Window 1121, the rankings of an activity that ranks players and alliances separately.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

struct RankRow;

struct BossRank2Tab {
  int rankType = 1;  // 1 players, 2 alliances
};

struct BossRank2Param {
  static constexpr int kWindow = 1121;
  std::int64_t actId = 0;
  std::vector<BossRank2Tab> paramData;  // the tabs on the left, at least one
  int leftIndex = 1;                    // the one to show first
  int topTabIndex = 1;                  // 1 the player's server, 2 all
  bool isOpenSecond = false;            // there is a second tab at the top
  // The ranking for leftIndex and topTabIndex. The window fetches the others.
  std::vector<Ref<RankRow>> rank;
  Ref<RankRow> ownRank;
};

// Window 1102, the ranking of one activity.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

struct RankRow;

struct BossRankParam {
  static constexpr int kWindow = 1102;
  std::int64_t actId = 0;
  // Of the first tab. The window fetches the other one.
  std::vector<Ref<RankRow>> rank;
  Ref<RankRow> ownRank;
  int topTabIndex = 1;                           // 1 the player's server, 2 all
  bool isOpenSecond = false;                     // there is a second tab
  std::string rankTypeSkin = "player_integral";  // or "corps", "condition_integral"
  bool isShowBaseLine = false;                   // the empty places are listed, too
  int rewardViewType = 1;                        // the window with the rewards: 1 is 1103, 2 is 645
};

// The ranking of a daily-cycle activity, with its rewards (GetActivityLoopReward).
#pragma once

#include <cstdint>

#include "host/ref.h"

struct RankReply;

struct ActivityLoopRankParam {
  static constexpr int kWindow = 966;
  std::int64_t actId = 0;
  int rankRange = 0;        // which of the activity's rankings
  Ref<RankReply> rankData;  // as the server has sent it
  int actType = 0;          // of ActivityType
};

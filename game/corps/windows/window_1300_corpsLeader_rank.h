// Window 1300 shows the ranking of alliance leaders in a season of recruitment. The opener provides the ranking.
#pragma once

#include <optional>
#include <vector>

#include "game/common/server_timing.h"
#include "game/corps/alliance_records.h"

struct LeaderRankEntry {
  int rank = 0;  // from 1
  std::int64_t score = 0;
  std::optional<std::int64_t> token;  // reward items
  AllianceSimpleRecord alliance;
};
struct LeaderRankParam {
  static constexpr int kWindow = 1300;
  std::vector<LeaderRankEntry> rankList;  // in the order of display
  ServerTiming rankTiming;
};

// Window 1225 lists the player's own battles in a tournament.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

struct BattleReportRecord;

struct TopPvpReportParam {
  static constexpr int kWindow = 1225;
  std::vector<Ref<BattleReportRecord>> report;
  std::int64_t actId = 0;
};

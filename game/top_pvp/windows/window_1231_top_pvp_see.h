// Window 1231, a match that has been decided.
#pragma once

#include "game/top_pvp/data_top_pvp.h"

struct TopPvpSeeParam {
  static constexpr int kWindow = 1231;
  std::int64_t actId = 0;
  TopPvpMatchReport report;
};

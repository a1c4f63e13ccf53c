// Window 484 shows who has won a level of the expedition, and replays their fights.
#pragma once

#include <vector>

#include "game/expedition/data_expedition.h"

struct ExpeditionRecordParam {
  static constexpr int kWindow = 484;
  std::vector<ExpeditionClearRecord> record;
  int expeditionType = 0;
};

// Window 603 is the season's battle log. Open it with OpenPvpBattleReportUI.
#pragma once

#include <vector>

#include "host/ref.h"

struct PvpBattleRecord;

struct PvpBattleReportParam {
  static constexpr int kWindow = 603;
  std::vector<Ref<PvpBattleRecord>> battleReportList;
  int selectTabIndex = 1;  // 1 attacks made, 2 attacks suffered
};

// Window 604 tells who attacked while the player was away.
struct PvpAttackedListParam {
  static constexpr int kWindow = 604;
  std::vector<Ref<PvpBattleRecord>> attackedList;
};

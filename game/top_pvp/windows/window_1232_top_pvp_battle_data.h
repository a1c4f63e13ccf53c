// Window 1232, what each hero did in a fight.
#pragma once

#include "game/battle/battle_reports.h"

struct TopPvpBattleDataParam {
  static constexpr int kWindow = 1232;
  Ref<BattleReportRecord> data;
};

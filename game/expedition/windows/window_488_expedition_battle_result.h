// Window 488 tells how a fight of the soldier trial or the defence trial ended.
#pragma once

#include "game/battle/battle_outcome.h"

struct ExpeditionResultParam : BattleOutcome {
  static constexpr int kWindow = 488;
  bool isPvP = false;
  int pvpType = 0;  // of BattlePvpType
};

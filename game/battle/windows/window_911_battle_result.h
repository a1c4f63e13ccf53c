// Windows 911 and 821, which tell how a battle ended: 821 after a successful defence of the city.
#pragma once

#include <utility>

#include "game/battle/battle_outcome.h"
#include "host/ref.h"

struct Award;

struct BattleResultParam : BattleOutcome {
  static constexpr int kWindow = 911;
  int battleType = 1, pveType = 1, pvpType = 0;
  bool isPvP = false;
  Ref<Award> award = {};  // shown, and booked when the window opens
};

// Once the battle has been left, the window doesn't open; the award is booked all the same.
void ShowBattleResult(const BattleResultParam& result);

// The result of a fight against another player.
inline BattleResultParam MakePvpResult(const BattleOutcome& outcome, int pvpType, Ref<Award> award = {}) {
  BattleResultParam result{outcome};
  result.pvpType = pvpType;
  result.isPvP = true;
  result.award = std::move(award);
  return result;
}

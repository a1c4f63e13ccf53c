// Window 471 tells how a fight of heroes against another player ended, in the hero arena and in tournaments.
#pragma once

#include <cstdint>
#include <map>

#include "game/common/enums.h"

struct HeroArenaResultParam {
  static constexpr int kWindow = 471;
  int pvpType = BattlePvpType::Arena;  // TopArena: without score and rewards, and back to the tournament

  // Of a tournament's fight; the hero arena knows its own.
  bool isWon = false;
  std::map<std::int64_t, std::int64_t> heroes;  // who fought, by slot
};

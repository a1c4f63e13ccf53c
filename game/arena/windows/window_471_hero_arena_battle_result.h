// Window 471 tells how a fight of heroes against another player ended, in the hero arena and in tournaments.
#pragma once

#include "host/enums.h"

struct HeroArenaResultParam {
  int pvpType = BattlePvpType::Arena;  // TopArena: without score and rewards, and back to the tournament
};

// Window 1019 heals a wounded hero of a troop at once, for diamonds or medical kits.
#pragma once

#include <cstdint>
#include <vector>

#include "game/slg/slg_records.h"

struct SLGHealEntry : SLGTreatingHero {
  std::int64_t id = 0;  // the hero
};

struct SLGHeroHealParam {
  static constexpr int kWindow = 1019;
  std::vector<SLGHealEntry> treatingHeroes;  // one is healed at a time: the first
  int troopId = 0;
};

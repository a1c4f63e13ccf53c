// Window 464 shows how the last period of the hero arena ended.
#pragma once

#include <vector>

#include "game/arena/data_hero_arena.h"

struct HeroArenaLastRankParam {
  static constexpr int kWindow = 464;
  std::vector<HeroArenaZone> serverRank;
  std::vector<Ref<HeroArenaEntry>> playerRank;
};

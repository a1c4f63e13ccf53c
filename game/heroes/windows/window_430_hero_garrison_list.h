// Window 430, in which a hero is picked for a hero camp, for every kind of formation.
#pragma once

#include <cstdint>
#include <optional>

#include "game/heroes/data_embattle.h"

struct HeroGarrisonListParam {
  static constexpr int kWindow = 430;
  std::int64_t buildId = 0;  // the camp whose page opens; the first one when it is no camp
  int selectTabIndex = 1;    // 1 attack, 2 defence
  int emBattleType = HERO_FORMATION::CAMPS;
  bool isBossBattle = false;
  std::optional<std::int64_t> actId;  // of the boss challenge
  bool onlyShowDefend = false;        // one tab, for the camp's defender
};

// Window 430, in which a hero is picked for a hero camp, for every kind of formation.
#pragma once

#include <cstdint>
#include <optional>

struct HeroGarrisonListParam {
  std::int64_t buildId = 0;  // the camp whose page opens; the first one when it is no camp
  int selectTabIndex = 1;    // 1 attack, 2 defence
  // The formation: 1 the camps themselves, 2 legion war, 3 mine war, 4 boss, 5 expedition, 6 table war, 8 scrum war.
  int emBattleType = 1;
  bool isBossBattle = false;
  std::optional<std::int64_t> actId;  // of the boss challenge
  bool onlyShowDefend = false;        // one tab, for the camp's defender
};

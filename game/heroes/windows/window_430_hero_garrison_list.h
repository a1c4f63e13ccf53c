// Window 430, in which a hero is picked for a hero camp, for every kind of formation.
#pragma once

#include <cstdint>
#include <optional>

// The kind of line-up. Any other number stands for the camps themselves.
namespace HERO_FORMATION {
inline constexpr int CAMPS = 1;
inline constexpr int LEGION_WAR = 2;
inline constexpr int MINE_WAR = 3;
inline constexpr int BOSS = 4;
inline constexpr int EXPEDITION = 5;
inline constexpr int TABLE_WAR = 6;
inline constexpr int SCRUM_WAR = 8;
}  // namespace HERO_FORMATION

struct HeroGarrisonListParam {
  static constexpr int kWindow = 430;
  std::int64_t buildId = 0;  // the camp whose page opens; the first one when it is no camp
  int selectTabIndex = 1;    // 1 attack, 2 defence
  int emBattleType = HERO_FORMATION::CAMPS;
  bool isBossBattle = false;
  std::optional<std::int64_t> actId;  // of the boss challenge
  bool onlyShowDefend = false;        // one tab, for the camp's defender
};

// Window 899, in which the player lines up heroes and troops before a fight.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

struct EmbattleWindowParam {
  static constexpr int kWindow = 899;
  std::optional<int> emBattleType;  // of HERO_FORMATION; absent: the hero camps themselves
  std::function<void()> callback;   // starts the fight; absent when there is none to start
  bool showWoundState = true;
  int curSelectTab = 1;               // 1 attack; 4 the defenders of the hero arena
  std::int64_t newBuilidModelId = 0;  // only for the city's HUD: the building to point at
};

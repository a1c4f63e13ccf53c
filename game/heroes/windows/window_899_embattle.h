// Window 899, in which the player lines up heroes and troops before a fight.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

struct EmbattleWindowParam {
  static constexpr int kWindow = 899;
  // The line-up: 1 the hero camps themselves, as when absent; 2 legion war, 3 mine war, 6 table war, 8 scrum war.
  std::optional<int> emBattleType;
  std::function<void()> callback;  // starts the fight; absent when there is none to start
  bool showWoundState = true;
  int curSelectTab = 1;               // 1 attack; 4 the defenders of the hero arena
  std::int64_t newBuilidModelId = 0;  // only for the city's HUD: the building to point at
};

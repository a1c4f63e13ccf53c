// Window 1234 edits the player's teams of a tournament of sieges: three that attack, three that defend.
#pragma once

#include <cstdint>
#include <functional>

#include "game/top_pvp/data_top_pvp.h"

struct TopPvpEmbattleCityParam {
  static constexpr int kWindow = 1234;
  int emBattleType = kSiegeAttack;
  int curSelectTab = 1;
  std::int64_t actId = 0;
  int stateNum = 0;  // of TopPvpClock
  bool promoted = false;
  bool showWoundState = true;
  std::function<void()> callback;  // goes to battle; without one there is nothing to start
};

// Window 605 explains the shield that protects the player's city, and removes it.
#pragma once

#include <cstdint>

struct PvpBattleShieldParam {
  static constexpr int kWindow = 605;
  std::int64_t shieldTime = 0;  // seconds left
};

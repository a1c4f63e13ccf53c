// Window 453 presents a support weapon that the player has won.
#pragma once

#include <cstdint>

struct SupportWeaponUnlockParam {
  static constexpr int kWindow = 453;
  std::int64_t weaponModelId = 0;  // its model group
};

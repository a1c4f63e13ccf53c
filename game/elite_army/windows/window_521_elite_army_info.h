// Windows 521 and 522: an elite army's attributes, and its next level.
#pragma once

#include <cstdint>

inline constexpr int kEliteArmyInfoWindow = 521, kEliteArmyUpgradeWindow = 522;

struct EliteArmyWindowParam {
  std::int64_t modelId = 0;
  bool isUnlock = false;
};

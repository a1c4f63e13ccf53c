// Windows 521 and 522: an elite army's attributes, and its next level.
#pragma once

#include <cstdint>

struct EliteArmyWindowParam {
  std::int64_t modelId = 0;
  bool isUnlock = false;
};

// Window 211 lists what the player attacks with.
#pragma once

#include <string>

#include "host/ui/geometry.h"

struct BattleArmyParam {
  static constexpr int kWindow = 211;
  Point offsetPos{4, 49};  // from the lower left corner of the safe area
  std::string animationName;
};

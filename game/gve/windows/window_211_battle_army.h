// Window 211 lists what the player attacks with.
#pragma once

#include <string>

#include "host/ui/geometry.h"

struct BattleArmyParam {
  Point offsetPos;
  std::string animationName;
};

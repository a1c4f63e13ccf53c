// Window 900, the player's head, level and power in the corner of maps.
#pragma once

#include <string>

struct PlayerInfoHudParam {
  static constexpr int kWindow = 900;
  std::string skinName, animationName;
  bool isForceNotFlipX = false;
};

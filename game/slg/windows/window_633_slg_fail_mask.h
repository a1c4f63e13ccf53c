// Window 633 covers the whole screen and warns of an attack, reinforcements, or a lost battle.
#pragma once

#include <string>

#include "game/slg/data_slg.h"

struct SLGWarningMaskParam {
  static constexpr int kWindow = 633;
  SLGWarning state = SLGWarning::kNone;
  std::string aniStr, skinStr;  // empty for a lost battle, which the window shows once by itself
};

// What is now on its way to the player's own city: an attack or reinforcements. Also kNone when he doesn't want
// warnings.
SLGWarning GetSLGWarning();

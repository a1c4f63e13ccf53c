// Window 633 lies over the whole screen and warns: an attack comes, reinforcements come, or a battle was lost.
#pragma once

#include <string>

#include "game/slg/data_slg.h"

struct SLGWarningMaskParam {
  static constexpr int kWindow = 633;
  SLGWarning state = SLGWarning::kNone;
  std::string aniStr, skinStr;  // empty for a lost battle, which the window shows once by itself
};

// What comes to the player's own city now: an attack or reinforcements. kNone also when he wants no warnings.
SLGWarning GetSLGWarning();

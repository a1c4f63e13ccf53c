// The guides that show a newly unlocked function once: the adviser speaks, then an arrow points at the function's way
// in.
#pragma once

#include <string>

#include "game/hud/hud.h"

struct FunctionGuide {
  int guideId = 0;         // of TRIGGER_GUIDE
  int functionId = 0;      // of FUNC_UNLOCK_TYPE
  std::string dialogText;  // what the adviser says
  std::string focusNode = kHudBattleHub;
};
// Nothing when it was shown already. Interrupted, it isn't shown again.
void ShowFunctionGuide(const FunctionGuide& guide);

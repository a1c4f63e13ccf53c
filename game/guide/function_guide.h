// The guides that show a newly unlocked function once: the adviser speaks, then an arrow points at the function's way
// in.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/hud/hud.h"

struct FunctionGuide {
  int guideId = 0;         // of TRIGGER_GUIDE
  int functionId = 0;      // of FUNC_UNLOCK_TYPE
  std::string dialogText;  // what the adviser says
  std::string focusNode = kHudBattleHub;
};
// Does nothing if it has already been shown. It isn't shown again after an interruption.
void ShowFunctionGuide(const FunctionGuide& guide);

// ---- Guides of several steps ----

// The adviser says the pages, each a translation key. False when the player isn't there to hear them.
bool Talk(std::vector<std::string> pages, std::function<void()> callback);
// The first step: does nothing for a player who has seen it. From now on it counts as seen, whether or not the player
// follows it to the end.
void TalkOnce(int guideId, std::vector<std::string> pages, std::function<void()> callback);

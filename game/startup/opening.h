// The way of a new role: the opening video, then the choice of a nation.
#pragma once

#include <string>

// The preference that says whether this player has reached the nation choice on this device. Then no video is shown.
std::string GetLookStartAnimationKey();
void OpenSelectNation();  // with its sound

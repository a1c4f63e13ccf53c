// The way of a new role: the opening video, then the choice of a nation.
#pragma once

#include <string>

// Remembers that this player has reached the nation choice on this device; the video isn't shown again.
std::string GetLookStartAnimationKey();
void OpenSelectNation();  // with its sound

// Window 204 shows the player's resources, and the counters that the window under it needs. A window opens itself first
// and then the bar.
#pragma once

#include <cstdint>
#include <string>

struct ResourceBarParam {
  std::string skinName = "hud";    // which counters it shows
  std::string animationName;       // "enter" and "out" play once, others in a loop
  bool isForceNotFlipX = false;    // stays unmirrored in right-to-left layout
  std::int64_t frontWindowId = 0;  // the window for which it is opened
};

// Window 481 shows one trial of the expedition: its levels along a road, its best player, star rewards and sweeps.
// Windows 482, the star rewards, and 483, the sweep, take the same.
#pragma once

struct ExpeditionTrialParam {
  int expeditionType = 0;  // of ExpeditionType
};

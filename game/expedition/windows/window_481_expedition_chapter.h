// Window 481 shows one trial of the expedition: its levels along a road, its best player, star rewards and sweeps.
// Windows 482, the star rewards, and 483, the sweep, take the same.
#pragma once

inline constexpr int kExpeditionTrialWindow = 481, kExpeditionStarRewardWindow = 482, kExpeditionSweepWindow = 483;

struct ExpeditionTrialParam {
  int expeditionType = 0;  // of ExpeditionType
};

// Windows 1051 and 1058 have the player choose rewards of an activity. In 1051 he chooses an exact number, and one more
// replaces the earliest; in 1058 he chooses up to a number, and has to give one back before he takes another.
#pragma once

#include <functional>
#include <vector>

#include "game/activity/reward_choice.h"

inline constexpr int kExactRewardChoiceWindow = 1051, kCappedRewardChoiceWindow = 1058;

struct RewardChoiceParam {
  std::vector<RewardChoiceEntry> rewardList;
  // The chosen positions in the list, from 0, in the order of choosing. The window stays open until it is told to
  // close.
  std::function<void(const std::vector<int>& choice, const std::function<void()>& close)> callBack;
  int maxNum = 1;
  std::vector<int> itemIndexList;  // chosen already
};

// Windows 1051 and 1058 have the player choose rewards of an activity. In 1051 he chooses exactly so many, and one more
// takes the place of the earliest; in 1058 up to so many, and he gives one back before he takes another.
#pragma once

#include <functional>
#include <vector>

#include "game/activity/reward_choice.h"

struct RewardChoiceParam {
  std::vector<RewardChoiceEntry> rewardList;
  // The places of the choice in the list, from 0, in the order of choosing. The window stays until it is told to close.
  std::function<void(const std::vector<int>& choice, const std::function<void()>& close)> callBack;
  int maxNum = 1;
  std::vector<int> itemIndexList;  // chosen already
};

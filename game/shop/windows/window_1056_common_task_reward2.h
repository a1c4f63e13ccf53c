// Window 1056 lists what the player gets for having watched many adverts of the advert shop, and claims it.
#pragma once

#include <string>
#include <vector>

#include "game/shop/data_shop.h"

struct TaskRewardListParam {
  static constexpr int kWindow = 1056;
  std::vector<AdvertRewardEntry> taskList;  // sorted
  std::string titleKey = "loc_label_turntable_turn_reward_title";
  std::string taskDescKey = "loc_label_turntable_turn_reward_task";  // of a row, with the adverts that it takes
};

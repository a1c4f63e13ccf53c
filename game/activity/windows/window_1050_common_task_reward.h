// Window 1050 lists the tasks of an activity page, and claims their rewards. It marks what was claimed in the page's
// own list.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/activity/reward_rows.h"
#include "host/ref.h"

struct CommonTaskRewardParam {
  static constexpr int kWindow = 1050;
  std::int64_t actId = 0;
  Ref<std::vector<ActivityRewardRow>> taskList;
  std::string titleKey = "loc_label_turntable_turn_reward_title";
  std::string taskDescKey = "loc_label_turntable_turn_reward_task";  // its argument is the target
};

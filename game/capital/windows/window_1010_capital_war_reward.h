// Window 1010 lists the capital war's tasks for the player, and their rewards.
#pragma once

#include <cstdint>
#include <vector>

// The player's progress in a row of ct_slg_kvk_2_score.
struct CapitalScoreTaskRecord {
  std::int64_t taskId = 0, progress = 0;
  int state = 0;  // as a TaskRecord has it
};

struct CapitalWarTasksParam {
  static constexpr int kWindow = 1010;
  std::vector<CapitalScoreTaskRecord> tasks;
  std::int64_t actId = 0;  // the activity
};

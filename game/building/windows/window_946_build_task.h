// Window 946 offers a build queue to a player whose queues are all at work.
#pragma once

#include <cstdint>

struct BuildTaskParam {
  static constexpr int kWindow = 946;
  int buildTaskType = 0;        // the queue, of BUILD_TASK
  std::int64_t buildingId = 0;  // what was about to be built or upgraded
  int eventType = 0;            // and by which operation
};

/*
 * Keeps the shared state of the build queues and searches it in queue order.
 */
#include "game/task/data_build_task.h"

BuildTaskData gBuildTasks;

void ClearBuildTaskData() { gBuildTasks = {}; }

std::optional<std::int64_t> GetWorkingBuildId() {
  for (const auto& [queue, task] : gBuildTasks.buildTasks) {
    if (task.bid != 0) return task.bid;
  }
  return {};
}

#include "game/task/war_tasks.h"

#include <algorithm>
#include <utility>

#include "game/task/data_task.h"
#include "host/config_table.h"

int ToWarTaskState(int serverState) {
  return serverState == TaskRecord::kClaimed     ? kWarTaskClaimed
         : serverState == TaskRecord::kClaimable ? kWarTaskClaimable
                                                 : kWarTaskRunning;
}

void SortWarTasks(std::vector<WarTaskView>& tasks) {
  std::ranges::stable_sort(tasks, {},
                           [](const WarTaskView& task) { return std::pair(task.state, task.cfg->intValue("id")); });
}

std::vector<WarTaskView> GetUnclaimedTasks(std::vector<WarTaskView> tasks) {
  std::erase_if(tasks, [](const WarTaskView& task) { return task.state == kWarTaskClaimed; });
  return tasks;
}

int CountClaimableTasks(const std::vector<WarTaskView>& tasks) {
  return static_cast<int>(std::ranges::count(tasks, kWarTaskClaimable, &WarTaskView::state));
}

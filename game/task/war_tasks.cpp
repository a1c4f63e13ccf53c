/*
 * Reduces a task's progress, or the server's number for it, to one of three claim states, and
 * sorts, filters and counts lists by that state.
 */
#include "game/task/war_tasks.h"

#include <algorithm>
#include <utility>

#include "game/task/data_task.h"
#include "host/config_table.h"

ClaimState GetReachedState(bool isReached, bool isClaimed) {
  if (!isReached) return ClaimState::Unreached;
  return isClaimed ? ClaimState::Claimed : ClaimState::Claimable;
}

ClaimState GetTaskRewardState(int taskState) {
  switch (taskState) {
    case TaskRecord::kClaimable: return ClaimState::Claimable;
    case TaskRecord::kClaimed: return ClaimState::Claimed;
    default: return ClaimState::Unreached;
  }
}

void SortWarTasks(std::vector<WarTaskView>& tasks) {
  std::ranges::stable_sort(tasks, {}, [](const WarTaskView& task) {
    // The numbers of ClaimState are the order of the list, so renumbering them would reorder it.
    // Pairs compare the state first: (1, 9) comes before (2, 4).
    return std::pair(task.state, task.cfg->intValue("id"));
  });
}

std::vector<WarTaskView> GetUnclaimedTasks(std::vector<WarTaskView> tasks) {
  std::erase_if(tasks, [](const WarTaskView& task) { return task.state == ClaimState::Claimed; });
  return tasks;
}

int CountClaimableTasks(const std::vector<WarTaskView>& tasks) {
  return static_cast<int>(std::ranges::count(tasks, ClaimState::Claimable, &WarTaskView::state));
}

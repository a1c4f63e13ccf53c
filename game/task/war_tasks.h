// Tasks and rewards as lists show them: claimable ones first, claimed ones last.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "host/net/deed.h"
#include "host/ref.h"

class ConfigRow;
struct TaskRecord;

enum class ClaimState { Claimable = 1, Unreached = 2, Claimed = 3 };
// A reward that hasn't been reached counts as unclaimed, whatever the server says.
ClaimState GetReachedState(bool isReached, bool isClaimed);
ClaimState GetTaskRewardState(int taskState);  // of a TaskRecord

struct WarTaskView {
  Ref<ConfigRow> cfg;  // of the war's own table
  ClaimState state = ClaimState::Unreached;
  std::int64_t progress = 0, progressMax = 0;
};

void SortWarTasks(std::vector<WarTaskView>& tasks);  // those of one state by their IDs
std::vector<WarTaskView> GetUnclaimedTasks(std::vector<WarTaskView> tasks);
int CountClaimableTasks(const std::vector<WarTaskView>& tasks);

// What a claim is about, for Once() of its request: taskId 0 claims all, so it concerns every task.
template <class Tasks>
std::vector<host::Deed> ClaimOnce(std::string_view kind, std::int64_t taskId, const Tasks& tasks) {
  std::vector<host::Deed> deeds = host::ListDeeds(host::Deed(kind, taskId));
  if (taskId != 0) return deeds;
  for (const auto& [id, task] : tasks) deeds.emplace_back(kind, id);
  return deeds;
}

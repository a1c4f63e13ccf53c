// The tasks of the wars, as their lists show them: what can be claimed comes first, what was claimed last.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct TaskRecord;

enum WarTaskState { kWarTaskClaimable = 1, kWarTaskRunning = 2, kWarTaskClaimed = 3 };

struct WarTaskView {
  Ref<ConfigRow> cfg;  // of the war's own table
  int state = kWarTaskRunning;
  std::int64_t progress = 0, progressMax = 0;
};

int ToWarTaskState(int serverState);                 // of a TaskRecord
void SortWarTasks(std::vector<WarTaskView>& tasks);  // those of one state by their IDs
std::vector<WarTaskView> GetUnclaimedTasks(std::vector<WarTaskView> tasks);
int CountClaimableTasks(const std::vector<WarTaskView>& tasks);

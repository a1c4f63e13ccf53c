// The build queues, as the server reports them.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string_view>

#include "host/ref.h"

struct TRBBuilding;

struct BuildTaskRecord {
  int queue = 0;                // of BUILD_TASK
  std::int64_t bid = 0;         // the building under work; 0: idle
  std::int64_t expireTime = 0;  // ms; -1: for good
};

struct BuildTaskData {
  std::map<int, BuildTaskRecord> buildTasks;  // by queue; one that the player doesn't have is missing
  Ref<TRBBuilding> buildingData;              // selected in the building menu
};

extern BuildTaskData gBuildTasks;

void ClearBuildTaskData();
void BuildTaskPushHandler(int mesType, int msgId, std::string_view data, int state);

std::optional<std::int64_t> GetWorkingBuildId();  // the building of the first busy queue

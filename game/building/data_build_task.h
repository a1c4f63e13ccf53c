// The build queues, as the server reports them. The host asks here which queue a construction may use.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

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
extern int gWindowBuildingList_LastSelection;  // the page of window 62 that the player chose last, from 1

void StartBuildTask();  // a fresh table, and the host's questions about queues
void ClearBuildTaskData();
void BuildTaskPushHandler(int mesType, int msgId, std::string_view data, int state);
void UpdateBuildTaskData(const std::vector<BuildTaskRecord>& list);  // each replaces the record of its queue

// ---- Queries ----

std::optional<std::int64_t> GetWorkingBuildId();              // of the first busy queue; nothing while all are idle
std::optional<BuildTaskRecord> GetBuildQueueState(int kind);  // nothing for a queue that the player doesn't have
bool GetBuildIsWorking(std::int64_t id);                      // a queue works on that building
int GetBuildQueueRedNum();  // idle queues, plus one when the research institute is idle

// ---- Requests ----

struct BuyBuildTaskReply;

struct BuyBuildTaskRequest {
  static constexpr auto kMessage = "Protocol1211";
  using Reply = BuyBuildTaskReply;
  int queue = 0;  // of BUILD_TASK
};

// For diamonds: the server sends what is left.
void RequestBuyBuildTask(const BuyBuildTaskRequest& param, std::function<void()> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::optional<std::int64_t> GetWorkingBuildQueue();  // the scene object of the building that GetWorkingBuildId names
bool IsBuildingIdle();                               // a queue is idle, even if its time is over

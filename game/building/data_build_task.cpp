/*
 * Keeps the state of the build queues and answers the host's questions about them. Server records
 * enter through UpdateBuildTaskData, which stores them by queue and announces the change; a record
 * with bid 0 is an idle queue. Which queues will do depends on the building in
 * gBuildTasks.buildingData, because a rented queue has to outlast the work on it. StartBuildTask
 * has to run before the host can ask.
 */
#include "game/building/data_build_task.h"

#include <algorithm>
#include <utility>

#include "game/building/building_messages.h"
#include "game/building/data_building.h"
#include "game/building/windows/window_946_build_task.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/guide/scenes.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "host/script_handler.h"

BuildTaskData gBuildTasks;
int gWindowBuildingList_LastSelection = 1;

namespace {

// An expireTime that never passes. It needs its own test, as -1 is smaller than any real time.
constexpr std::int64_t kForGood = -1;

// ---- What the host asks ----

// The host's number for a queue; 0 for a queue that it doesn't know.
int NumberOf(int queue) {
  switch (queue) {
    case BUILD_TASK::BUILD_QUEUE_FREE: return 1;
    case BUILD_TASK::BUILD_QUEUE_DIAMOND: return 2;
    case BUILD_TASK::BUILD_QUEUE_CHARGE: return 3;
    default: return 0;
  }
}

// When the next level of the selected building would be ready.
std::int64_t GetNeededEnd() {
  const std::int64_t now = ServerMilliseconds();
  const Ref<TRBBuilding>& building = gBuildTasks.buildingData;
  if (!building) return now;
  const int next = building->id.value_or(0) <= kNewBuildingId ? 1 : building->level.value_or(0) + 1;
  const Ref<ConfigRow> row = DataBuilding.GetSelfBuildingDataByGroupID(building->modelId.value_or(0), next);
  return row ? now + row->intValue("levelup_time") * 1000 : now;
}

// Picks the lowest host number among idle queues that last until the work is done. If the free
// queue is busy, the diamond queue runs for 60 more seconds and the work takes 90, a charge queue
// without end is chosen: 3. If none fits, the result is 0 and the player sees a warning, so don't
// call this just to look.
int GetIdleQueue() {
  const std::int64_t end = GetNeededEnd();
  int best = 0;
  for (const auto& [queue, task] : gBuildTasks.buildTasks) {
    const bool lasts = queue == BUILD_TASK::BUILD_QUEUE_FREE || task.expireTime == kForGood || task.expireTime > end;
    const int number = NumberOf(queue);
    if (task.bid == 0 && lasts && number != 0 && (best == 0 || number < best)) best = number;
  }
  if (best == 0) WarnKey("loc_server_build_queue_time_not_enough");
  return best;
}

// A building that is being worked on gets the number of its queue. Any other gets the queue that
// could take it, with the warning of GetIdleQueue if there is none.
int GetQueueOf(std::int64_t buildingId) {
  for (const auto& [queue, task] : gBuildTasks.buildTasks) {
    if (task.bid == buildingId) return NumberOf(queue);
  }
  return GetIdleQueue();
}

int CountUsableQueues() {
  const std::int64_t now = ServerMilliseconds(), end = GetNeededEnd();
  return static_cast<int>(std::ranges::count_if(gBuildTasks.buildTasks, [&](const auto& entry) {
    const auto& [queue, task] = entry;
    // A busy queue counts whatever its expiry time.
    if (task.bid != 0) return true;
    switch (queue) {
      case BUILD_TASK::BUILD_QUEUE_FREE: return true;
      case BUILD_TASK::BUILD_QUEUE_DIAMOND: return task.expireTime == kForGood || task.expireTime > end;
      case BUILD_TASK::BUILD_QUEUE_CHARGE: return now < task.expireTime;
      default: return false;
    }
  }));
}

// Opens the window for the first queue that isn't busy, and for that one only. A queue without a
// record passes too, so one that the player doesn't have can be offered. The warning comes only
// when all three are at work.
void OfferQueue(std::int64_t buildingId, int eventType) {
  for (const int queue :
       {BUILD_TASK::BUILD_QUEUE_DIAMOND, BUILD_TASK::BUILD_QUEUE_CHARGE, BUILD_TASK::BUILD_QUEUE_FREE}) {
    const auto task = GetBuildQueueState(queue);
    if (task && task->bid > 0) continue;
    OpenWindow(BuildTaskParam{.buildTaskType = queue, .buildingId = buildingId, .eventType = eventType});
    return;
  }
  WarnKey("loc_queue_full");
}

void ReturnToCity() {
  OpenWindow(SwitchSceneCloudParam{.callBack = [] {
    SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY);
    PostEvent(EVENT_TYPE::e_event_up_history_num);
  }});
}

}  // namespace

// Clearing comes first, so that the host's first question doesn't meet queues of an earlier login.
void StartBuildTask() {
  ClearBuildTaskData();
  gWindowBuildingList_LastSelection = 1;
  GameScriptHandler.getBuildIdleQueue = GetIdleQueue;
  GameScriptHandler.getBuildingState = GetQueueOf;
  GameScriptHandler.callbackMaxBuildTask = CountUsableQueues;
  GameScriptHandler.callbackBuildTask = OfferQueue;
  GameScriptHandler.callbackMainSceneOpenCloud = ReturnToCity;
}

void ClearBuildTaskData() { gBuildTasks = {}; }

// Queues that aren't in the list keep their records, so a partial list is fine. The event is
// posted even for an empty list.
void UpdateBuildTaskData(const std::vector<BuildTaskRecord>& list) {
  for (const BuildTaskRecord& task : list) gBuildTasks.buildTasks[task.queue] = task;
  PostEvent(EVENT_TYPE::e_event_type_build_queue_update);
}

// ---- Queries ----

std::optional<std::int64_t> GetWorkingBuildId() {
  for (const auto& [queue, task] : gBuildTasks.buildTasks) {
    if (task.bid != 0) return task.bid;
  }
  return {};
}

// Gives the id of the object in the current scene, not the building's record id that
// GetWorkingBuildId returns. Empty when nothing is being built or no scene is there.
std::optional<std::int64_t> GetWorkingBuildQueue() {
  const auto buildingId = GetWorkingBuildId();
  const Ref<SceneGame> game = GetCurGame();
  if (!buildingId || !game) return {};
  return game->GetObjIdByBuildId(*buildingId);
}

std::optional<BuildTaskRecord> GetBuildQueueState(int kind) {
  const auto found = gBuildTasks.buildTasks.find(kind);
  return found == gBuildTasks.buildTasks.end() ? std::nullopt : std::optional(found->second);
}

// Idle queues have bid 0, so asking for "building 0" tells whether at least one queue is free.
// Expiry isn't looked at.
bool IsBuildingIdle() { return GetBuildIsWorking(0); }

bool GetBuildIsWorking(std::int64_t id) {
  return std::ranges::any_of(gBuildTasks.buildTasks, [id](const auto& entry) { return entry.second.bid == id; });
}

// Two idle queues and a first institute in its normal state give 3. Further institutes don't
// count, and without one only the queues do.
int GetBuildQueueRedNum() {
  const auto idle =
      std::ranges::count_if(gBuildTasks.buildTasks, [](const auto& entry) { return entry.second.bid == 0; });
  const auto institutes = GetBuildingsOfModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter);
  const bool rests = !institutes.empty() && GetBuildingState(institutes[0]) == BUILDING_STATE::kBuildingState_Normal;
  return static_cast<int>(idle) + (rests ? 1 : 0);
}

// ---- Requests ----

void RequestBuyBuildTask(const BuyBuildTaskRequest& param, std::function<void()> callback) {
  // The queues are updated before the callback runs, so it can already use the bought one.
  SendRequest(param, [callback = std::move(callback)](const BuyBuildTaskReply& reply) {
    UpdateBuildTaskData(reply.buildTask);
    if (callback) callback();
  });
}

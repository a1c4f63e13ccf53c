/*
 * Joins the tasks of a daily-cycle activity with their config rows, and asks for its rankings. The
 * tasks live in the activity's shared dailyCycle record: pushes replace them there, claims change
 * their state there, and both the task list and the red point are read from it. For a ranking, the
 * reward rows of the wanted range supply the rank type of the request, and the window opens once
 * the reply is in.
 */
#include "game/activity/data_activity_loop.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/activity_requests.h"
#include "game/activity/page_red.h"
#include "game/activity/red_rules.h"
#include "game/activity/windows/window_966_activity_loop_rank.h"
#include "game/common/enums.h"
#include "game/rank/data_rank.h"
#include "game/task/task_messages.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// A task may also appear in other activities.
Ref<ConfigRow> FindTaskRow(std::int64_t actId, std::int64_t taskId) {
  const ConfigRows& rows = TD.getTable("ct_activity_daily_cycle").rowsInt("id", taskId);
  const auto found = std::ranges::find(rows, actId, [](const auto& row) { return row->intValue("activity_id"); });
  return found == rows.end() ? Ref<ConfigRow>() : *found;
}

const RegisterActivityRed kLoopRed(ActivityType::dailyLoop, [](const ActivityRecord& activity) {
  return GetActivityLoopTaskRed(activity.activityId);
});

}  // namespace

std::vector<Ref<ActivityRecord>> GetActivityLoopList(int activityType) {
  return GetActivityListByModuleId(activityType);  // by ascending ID
}

// ---- Tasks ----

std::vector<ActivityRewardRow> GetActivityLoopTask(std::int64_t actId) {
  std::vector<ActivityRewardRow> entries;
  for (const auto& task : GetDetails(actId, &ActivityRecord::dailyCycle).tasks) {
    const Ref<ConfigRow> row = FindTaskRow(actId, task->taskId);
    if (!row) continue;  // this version doesn't know it
    entries.push_back(
        {.cfg = row, .state = GetTaskRewardState(task->state), .progress = static_cast<double>(task->progress)});
  }
  SortByState(entries);
  return entries;
}

// With a taskId, that task is marked whatever its state. Without one, only claimable tasks change,
// so unfinished ones stay open. The red point isn't worked out anew here.
void UpdataActivityLoopTaskState(std::int64_t actId, std::optional<std::int64_t> taskId) {
  for (const auto& task : GetDetails(actId, &ActivityRecord::dailyCycle).tasks) {
    if (taskId ? task->taskId == *taskId : task->state == TaskRecord::kClaimable) task->state = TaskRecord::kClaimed;
  }
}

void UpdateActivityLoopTaskRed(const TaskPush& push) {
  const Ref<DailyCycleRecord> cycle = FindDetails(push.actId, &ActivityRecord::dailyCycle);
  if (!cycle) return;
  // Tasks are matched by taskId; a pushed task that isn't held is left out rather than added.
  for (const auto& task : push.tasks) {
    for (auto& held : cycle->tasks) {
      if (held->taskId == task->taskId) held = task;
    }
  }
  // The rule behind SetActivityShowRed reads the held tasks, so this has to follow the loop above.
  // A push without a claimable task leaves the red point as it was.
  if (HasClaimableTask(push.tasks)) SetActivityShowRed(push.actId);
}

bool GetActivityLoopTaskRed(std::int64_t actId) {
  return HasClaimableTask(GetDetails(actId, &ActivityRecord::dailyCycle).tasks);
}

// ---- Rankings ----

std::int64_t GetActivityLoopFight(std::int64_t actId) {
  return GetDetails(actId, &ActivityRecord::dailyCycle).historyMaxPower;
}

ConfigRows GetActivityLoopReward(std::int64_t actId, int rankRange) {
  ConfigRows rows = GetActivityCommonCfg("ct_activity_daily_cycle_rank", actId, "id");
  std::erase_if(rows, [rankRange](const auto& row) { return row->intValue("rank_range") != rankRange; });
  return rows;
}

Ref<ConfigRow> GetActivityLoopRankCfg(std::int64_t actId, int rankRange, int rank) {
  return FindRankRow(GetActivityLoopReward(actId, rankRange), rank);
}

void OpenActivityLoopRankView(std::int64_t actId, int rankRange, int activityType) {
  ActivityRankRequest request{.actId = actId, .rankRange = rankRange};
  const ConfigRows rewards = GetActivityLoopReward(actId, rankRange);
  // The first row speaks for the whole range; without rows the request keeps its default rank
  // type.
  if (!rewards.empty()) request.rankType = rewards.front()->int32Value("rank_type");
  // Captures by value, since the reply may come after this function has returned. The window gets
  // its own copy of the reply.
  RequestActivityRank(request, [=](const RankReply& reply) {
    OpenWindow(ActivityLoopRankParam{
        .actId = actId, .rankRange = rankRange, .rankData = MakeRef<RankReply>(reply), .actType = activityType});
  });
}

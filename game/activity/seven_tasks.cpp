/*
 * Joins the configured tasks and point rewards with the activity's sevenDays record and works out
 * their states at each reading. Pushes merge changed tasks into that record and light the red
 * point if one of them is claimable; the registered rule finds the same out from the whole
 * configuration. Readers go through GetDetails, while writers use FindDetails and drop the change
 * if there is no record.
 */
#include "game/activity/seven_tasks.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/config/config_events.h"
#include "game/activity/page_red.h"
#include "game/activity/red_rules.h"
#include "game/activity/reward_rows.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/task/task_messages.h"
#include "host/config_table.h"

namespace {

const SevenDaysRecord& GetDays(std::int64_t actId) { return GetDetails(actId, &ActivityRecord::sevenDays); }

bool IsClaimable(std::int64_t actId, const ConfigRow& row) {
  const Ref<TaskRecord> task = GetSevenTaskById(actId, row.intValue("id"));
  return task && task->state == TaskRecord::kClaimable;
}

const RegisterActivityRed kSevenRed(ActivityType::sevenHapply, [](const ActivityRecord& activity) {
  const std::int64_t actId = activity.activityId;
  for (const auto& [day, tabs] : GetSevenTaskCfg(actId)) {
    // Stopping here needs the days in ascending order: on day 3, days 1 to 3 are searched and day
    // 4 ends the loop.
    if (day > GetSevenTaskCurrentDay(actId)) break;
    for (const auto& [tab, rows] : tabs) {
      if (std::ranges::any_of(rows, [&](const auto& row) { return IsClaimable(actId, *row.second); })) return true;
    }
  }
  return std::ranges::any_of(GetSevenTaskProgressCfg(actId), [actId](const auto& row) {
    return GetSevenTaskProgressRewardState(actId, row) == SevenProgressState::Claimable;
  });
});

}  // namespace

int GetSevenTaskCurrentDay(std::int64_t actId) { return GetDays(actId).currentDay; }

// ---- Tasks ----

std::vector<SevenTaskEntry> GetSevenTaskData(std::int64_t actId, std::int64_t day, std::int64_t tab) {
  std::vector<SevenTaskEntry> tasks;
  // A copy, because the lookup below adds an empty entry for a day or tab that isn't configured;
  // the result is then an empty list.
  SevenTaskMap days = GetSevenTaskCfg(actId);
  for (const auto& [order, row] : days[day][tab]) {
    const std::int64_t id = row->intValue("id");
    const Ref<TaskRecord> held = GetSevenTaskById(actId, id);
    // The made-up record goes into the result only, so GetSevenTaskById still finds nothing for
    // this task.
    tasks.push_back({row, held ? held : MakeRef(TaskRecord{.taskId = id})});
  }
  std::ranges::stable_sort(tasks, {}, [](const SevenTaskEntry& task) { return GetTaskRewardState(task.data->state); });
  return tasks;
}

Ref<TaskRecord> GetSevenTaskById(std::int64_t actId, std::int64_t taskId) {
  return FindRecord(GetDays(actId).tasksCache, taskId);
}

void UpdateSevenTaskData(const TaskPush& push) {
  const Ref<SevenDaysRecord> days = FindDetails(push.actId, &ActivityRecord::sevenDays);
  if (!days) return;
  // Both the list and the cache are passed, as GetSevenTaskById looks only in the cache.
  for (const auto& task : push.tasks) StoreRecord(days->tasks, days->tasksCache, &TaskRecord::taskId, task);
  // Only the pushed tasks are looked at; a push without a claimable one doesn't turn the red point
  // off.
  if (HasClaimableTask(push.tasks)) SetActivityShowRed(push.actId);
}

// ---- Points and their rewards ----

std::int64_t GetSevenTaskTotalScore(std::int64_t actId) { return GetDays(actId).totalScore; }

void AddSevenTaskTotalScore(std::int64_t actId, std::int64_t score) {
  if (const auto days = FindDetails(actId, &ActivityRecord::sevenDays)) days->totalScore += score;
}

SevenProgressState GetSevenTaskProgressRewardState(std::int64_t actId, const Ref<ConfigRow>& cfg) {
  const SevenDaysRecord& days = GetDays(actId);
  // The points decide before the claims do: for a reward at 50, 49 points are TooLittle, and 50
  // are Claimable until its id is among the claimed.
  if (days.totalScore < cfg->intValue("score")) return SevenProgressState::TooLittle;
  return Holds(days.claimed, cfg->intValue("id")) ? SevenProgressState::Claimed : SevenProgressState::Claimable;
}

std::vector<std::int64_t> GetSevenTaskClaimed(std::int64_t actId) { return GetDays(actId).claimed; }

void UpdateSevenTaskClaimed(std::int64_t actId, std::int64_t rewardId) {
  const auto days = FindDetails(actId, &ActivityRecord::sevenDays);
  if (days && !Holds(days->claimed, rewardId)) days->claimed.push_back(rewardId);
}

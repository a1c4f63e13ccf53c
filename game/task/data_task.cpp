#include "game/task/data_task.h"

#include <utility>

TaskData gTaskData;

namespace {

std::map<std::int64_t, Ref<TaskRecord>> IndexTasks(const std::vector<Ref<TaskRecord>>& tasks) {
  std::map<std::int64_t, Ref<TaskRecord>> index;
  for (const Ref<TaskRecord>& task : tasks) index[task->taskId] = task;
  return index;
}

}  // namespace

void ClearTaskData() { gTaskData = {}; }

void UpdatePlayerChapterTask(ChapterTaskRecord chapterTask) {
  gTaskData.chapterTask = std::move(chapterTask);
  gTaskData.chapterSubTaskCache = IndexTasks(gTaskData.chapterTask.tasks);
}

void UpdatePlayerDailyTask(DailyWeeklyTaskRecord dailyTask) {
  gTaskData.dailyTask = std::move(dailyTask);
  gTaskData.dailyTaskCache = IndexTasks(gTaskData.dailyTask.tasks);
  gTaskData.dailyTaskClaimedCache = {gTaskData.dailyTask.claimed.begin(), gTaskData.dailyTask.claimed.end()};
}

void UpdatePlayerWeeklyTask(DailyWeeklyTaskRecord weeklyTask) {
  gTaskData.weeklyTask = std::move(weeklyTask);
  gTaskData.weeklyTaskCache = IndexTasks(gTaskData.weeklyTask.tasks);
  gTaskData.weeklyTaskClaimedCache = {gTaskData.weeklyTask.claimed.begin(), gTaskData.weeklyTask.claimed.end()};
}

void UpdateAllFunctTask(const std::vector<Ref<FuncTaskRecord>>& funcTasks) {
  for (const Ref<FuncTaskRecord>& group : funcTasks) gTaskData.functionTask[group->funcId] = group;
}

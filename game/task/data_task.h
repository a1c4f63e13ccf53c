// The player's tasks: the current chapter, the daily and weekly tasks with their score boxes, and the groups of tasks
// that come with a function.
//
// The login load brings all of them; push 13650 and the replies to claims keep them current.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"

// Kinds of tasks by the server's numbers.
namespace SERVER_TASK_TYPE {
inline constexpr int daily = 0;
inline constexpr int weekly = 1;
inline constexpr int chapter = 2;
inline constexpr int sevenDays = 3;
inline constexpr int dailyCycle = 4;
inline constexpr int ava = 5;  // the legion war
inline constexpr int func = 6;
}  // namespace SERVER_TASK_TYPE

struct TaskRecord {
  std::int64_t taskId = 0;  // a row of its kind's config table
  int state = 0;            // 0 not finished, 1 the reward waits, 2 claimed
  std::int64_t progress = 0;
};

struct ChapterTaskRecord {
  std::int64_t chapterId = 0;  // row of ct_chapter_list; 0 before the first load
  bool isPass = false;
  std::vector<Ref<TaskRecord>> tasks;
};

struct DailyWeeklyTaskRecord {
  std::vector<Ref<TaskRecord>> tasks;
  std::vector<std::int64_t> claimed;  // rows of ct_daily_weekly_activation whose box is claimed
  std::int64_t totalScore = 0;        // gained in this period
  std::int64_t refreshTime = 0;       // ms: the next period
};

struct FuncTaskRecord {
  std::int64_t funcId = 0;  // row of ct_function_unlock
  std::vector<Ref<TaskRecord>> tasks;
  bool boxClaimed = false;
};

// All kinds together, as the server sends them. What is absent stays as it was.
struct TaskListReply {
  std::optional<ChapterTaskRecord> chapterTasks;
  std::optional<DailyWeeklyTaskRecord> dailyTasks, weeklyTasks;
  std::vector<Ref<FuncTaskRecord>> funcTasks;
};

// A guided go-to: leads the player to the place where a task is done.
struct TaskJumpRecord {
  int jump_type = 0;      // -1 none, 1 a jump (JumpToManager), 2 guided
  std::string jump_para;  // the ID of the jump
  int task_type = 0;
  std::int64_t para1 = 0;
  std::string para2;  // a count; for task type 2 count and level
};

struct TaskData {
  ChapterTaskRecord chapterTask;
  DailyWeeklyTaskRecord dailyTask, weeklyTask;
  std::map<std::int64_t, Ref<FuncTaskRecord>> functionTask;  // by funcId
  // The same records by taskId, and the claimed boxes.
  std::map<std::int64_t, Ref<TaskRecord>> chapterSubTaskCache, dailyTaskCache, weeklyTaskCache;
  std::set<std::int64_t> dailyTaskClaimedCache, weeklyTaskClaimedCache;
  std::optional<TaskJumpRecord> taskJumpData;  // waits for the main city
};
extern TaskData gTaskData;

void ClearTaskData();
void TaskPushHandler(int type, int msgId, std::string_view data);

void requestTaskData(std::function<void()> callback = {});

// Each replaces what is held; a group that the list of function tasks lacks stays.
void UpdatePlayerChapterTask(ChapterTaskRecord chapterTask);
void UpdatePlayerDailyTask(DailyWeeklyTaskRecord dailyTask);
void UpdatePlayerWeeklyTask(DailyWeeklyTaskRecord weeklyTask);
void UpdateAllFunctTask(const std::vector<Ref<FuncTaskRecord>>& funcTasks);

// Reads task_type, para1 and para2. Outside the main city it enters that first, except for the campaign's tasks.
void TaskGoToSpecial(const TaskJumpRecord& jumpData);

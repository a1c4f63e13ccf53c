// The player's tasks: the current chapter, the daily and weekly tasks with their score boxes, and the groups of tasks
// that come with a function.
//
// The login load brings all of them; push 13650 and the replies to claims keep them up to date. What a task asks for is
// described in task_text.h.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/task/war_tasks.h"
#include "host/ref.h"

class ConfigRow;
struct TaskBoxRequest;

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

inline constexpr int kActiveDay = 100;  // the points of daily tasks that make a day an active one

inline constexpr int kWarTasksWindow = 648;  // the tasks of the maps of several servers; takes nothing

// ---- Records ----

struct TaskRecord {
  enum State { kUnfinished = 0, kClaimable = 1, kClaimed = 2 };
  std::int64_t taskId = 0;  // a row of its kind's config table
  int state = kUnfinished;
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
  bool isNew = false;  // a push has announced it, and the next load brings its tasks; kept by the client
};

// All kinds together, as the server sends them. Absent kinds stay as they were.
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

// ---- The store ----

struct TaskData {
  ChapterTaskRecord chapterTask;
  DailyWeeklyTaskRecord dailyTask, weeklyTask;
  std::map<std::int64_t, Ref<FuncTaskRecord>> functionTask;  // by funcId
  // The same records by taskId, and the claimed boxes.
  std::map<std::int64_t, Ref<TaskRecord>> chapterSubTaskCache, dailyTaskCache, weeklyTaskCache;
  std::set<std::int64_t> dailyTaskClaimedCache, weeklyTaskClaimedCache;
  std::optional<TaskJumpRecord> taskJumpData;  // waits for the main city
  int loads = 0;                               // how often all of them were loaded: no event tells
};
extern TaskData gTaskData;

void ClearTaskData();
void TaskPushHandler(int type, int msgId, std::string_view data);

// ---- Requests ----

void requestTaskData(std::function<void()> callback = {});

// Claims the box of a function's tasks, or a score box, and shows its reward.
void requestReceiveTaskData(const TaskBoxRequest& request, std::function<void()> callback = {});
// The same for a score box only: the reply says which are now claimed. `onBooked` runs before the event is posted.
void RequestScoreBox(int taskType, std::int64_t id, std::function<void()> onBooked);

// When the pop-up with a claimed reward opens: before the claim's event is posted, or afterwards.
enum class RewardPopup { First, Last };

// Claims the reward of a finished task (a kind of SERVER_TASK_TYPE; funcId for a function's) and marks it.
void RequestTaskReward(int taskType, std::int64_t taskId, RewardPopup popup, std::int64_t funcId = 0);
// Claims the reward of the whole chapter, which is replaced by the next one. `onBooked` runs before the event is
// posted.
void RequestChapterReward(RewardPopup popup, std::function<void()> onBooked = {});

// ---- Storing what the server sends ----

// Each replaces what is held; a group that the list of function tasks lacks stays.
void UpdatePlayerChapterTask(ChapterTaskRecord chapterTask);
void UpdatePlayerDailyTask(DailyWeeklyTaskRecord dailyTask);
void UpdatePlayerWeeklyTask(DailyWeeklyTaskRecord weeklyTask);
void UpdateAllFunctTask(const std::vector<Ref<FuncTaskRecord>>& funcTasks);

// Stores tasks that have changed. A task that isn't held isn't one of the player's, and is ignored.
void UpdateChapterSubTask(const std::vector<Ref<TaskRecord>>& tasks);
void UpdateDailySubTask(const std::vector<Ref<TaskRecord>>& tasks);
void UpdateWeeklySubTask(const std::vector<Ref<TaskRecord>>& tasks);
void UpdateFuncTask(std::int64_t funcId, const std::vector<Ref<TaskRecord>>& tasks);

// IDs that aren't held change nothing.
void SetChapterSubTaskStateById(std::int64_t taskId, int state);
void SetDailyTaskStateById(std::int64_t taskId, int state);
void SetWeeklyTaskStateById(std::int64_t taskId, int state);
void SetFuncTaskReceive(std::int64_t funcId, std::int64_t taskId);  // claimed
void SetDailyTaskTotalScore(std::int64_t score);
void SetWeeklyTaskTotalScore(std::int64_t score);
void AddDailyTaskClaimed(std::int64_t id);  // a score box
void AddWeeklyTaskClaimed(std::int64_t id);
void UpdateAllFunctBox(std::int64_t funcId);  // the box of a function is claimed

// ---- Looking up: an empty reference for what isn't held ----

Ref<TaskRecord> GetChapterSubTaskById(std::int64_t taskId);
Ref<TaskRecord> GetDailyTaskById(std::int64_t taskId);
Ref<TaskRecord> GetWeeklyTaskById(std::int64_t taskId);
bool GetDailyTaskClaimedIsGet(std::int64_t id);  // whether that score box is claimed
bool GetWeeklyTaskClaimedIsGet(std::int64_t id);

bool GetChapterIsUnlock(std::int64_t chapterId);  // nothing of the chapter is left to do
bool DailyOrWeeklyTaskIsUnlock(std::int64_t taskId);

// ---- What can be claimed ----

struct ChapterProgress {
  int count = 0, claimed = 0;  // of the chapter's tasks
};
ChapterProgress GetChapterSubTaskGetRewardCount();

struct DrawableTasks {
  std::vector<std::int64_t> claimable, unfinished;
};
struct DrawableChapter : DrawableTasks {
  std::optional<std::int64_t> chapterId;  // when its own reward waits
  int count = 0;                          // of the chapter's tasks
};
DrawableChapter GetCanDrawChapterTask();
DrawableTasks GetCanDrawDailyTask();  // these leave locked tasks out
DrawableTasks GetCanDrawWeeklyTask();

// ---- The tasks of the functions ----

struct FuncGroupEntry {
  Ref<ConfigRow> cfg;  // of ct_function_unlock
  Ref<FuncTaskRecord> data;
};
// The first five groups that still have something to claim.
std::vector<FuncGroupEntry> GetAllFuncTaskData();

struct FuncTaskEntry {
  Ref<ConfigRow> cfg;  // of ct_function_task
  std::int64_t maxProgress = 1;
  std::optional<std::int64_t> progress;  // absent when the server has sent nothing about the task
  ClaimState state = ClaimState::Unreached;
};
std::vector<FuncTaskEntry> GetFuncTaskByFuncId(std::int64_t funcId);  // what can be claimed comes first

// ---- Red points: how much there is to claim ----

int GetChapterTaskRedPointCount();
int GetDailyTaskRedPointCount();
int GetWeeklyTaskRedPointCount();
int GetFuncTaskRedNum(std::int64_t funcId);
int GetFuncListTaskRedNum();
int GetTaskRedPointByIndex(int taskType);  // of SERVER_TASK_TYPE
int GetTaskRedPointCount();

// ---- The go-to: it takes the player to where a task is done ----

bool TaskIsShowGoToFunction(const Ref<ConfigRow>& cfg);  // whether the task has one
void TaskGoToFunction(const Ref<ConfigRow>& cfg);
void TaskGoToFunction2(const TaskJumpRecord& jumpData);

// Reads task_type, para1 and para2. Outside the main city it enters that first, except for the campaign's tasks.
void TaskGoToSpecial(const TaskJumpRecord& jumpData);
// Selects a point of the campaign map that can be attacked, or shows where the next ones are.
void WorldSelectPoint();

/*
 * Keeps the chapter, daily, weekly and function tasks in gTaskData, sends the claims, and works
 * out what can be claimed and how many red points to show. Chapter, daily and weekly tasks are
 * held twice, in a list and in an index by ID, and both point to the same records: a state set
 * through one is seen through the other, but a replaced record must be put into both. Function
 * tasks are held only in lists, one for each function. A claim first books the reward, then marks
 * the task or box, and only then posts the event that makes others read the data again.
 */
#include "game/task/data_task.h"

#include <algorithm>
#include <utility>

#include "game/activity/seven_tasks.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/func_unlock.h"
#include "game/player/services.h"
#include "game/task/task_messages.h"
#include "game/task/task_text.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/window.h"

TaskData gTaskData;

namespace {

using TaskList = std::vector<Ref<TaskRecord>>;
using TaskIndex = std::map<std::int64_t, Ref<TaskRecord>>;

// The index shares the records with the list and copies none. If an ID occurs twice, the later
// record wins. Being a map, it is walked through in the order of the IDs, whatever the order of
// the list.
TaskIndex IndexTasks(const TaskList& tasks) {
  TaskIndex index;
  for (const Ref<TaskRecord>& task : tasks) index[task->taskId] = task;
  return index;
}

int CountState(const TaskList& tasks, int state) {
  return static_cast<int>(std::ranges::count_if(tasks, [state](const auto& task) { return task->state == state; }));
}

TaskList::iterator FindIn(TaskList& tasks, std::int64_t taskId) {
  return std::ranges::find_if(tasks, [taskId](const auto& task) { return task->taskId == taskId; });
}

// False when the list doesn't hold such a task.
bool Replace(TaskList& tasks, const Ref<TaskRecord>& changed) {
  // The new record takes the place of the old one, so the order of the list stays.
  const auto held = FindIn(tasks, changed->taskId);
  if (held == tasks.end()) return false;
  *held = changed;
  return true;
}

void Merge(TaskList& tasks, TaskIndex& index, const TaskList& changed) {
  for (const Ref<TaskRecord>& task : changed) {
    // The index follows only when the list held the task, or it would know a record that the list
    // lacks. With tasks 1 and 2 held and 2 and 3 sent, 2 is replaced in both and 3 is dropped.
    if (Replace(tasks, task)) index[task->taskId] = task;
  }
}

void SetState(const TaskIndex& index, std::int64_t taskId, int state) {
  // Writes into the shared record, so the list shows the new state too. An unknown ID changes
  // nothing.
  if (const Ref<TaskRecord> task = FindRecord(index, taskId)) task->state = state;
}

// ---- The daily and the weekly tasks are alike ----

struct Period {
  // References into gTaskData, which is why the const methods below can still change the data. A
  // Period is made afresh for each use and holds nothing of its own but the box type.
  DailyWeeklyTaskRecord& record;
  TaskIndex& index;
  std::set<std::int64_t>& claimed;
  int boxType;  // of ct_daily_weekly_activation

  void Store(DailyWeeklyTaskRecord tasks) const {
    // Has to come first: the index and the set are built from the stored record, as the parameter
    // is empty or unspecified after the move.
    record = std::move(tasks);
    index = IndexTasks(record.tasks);
    claimed = {record.claimed.begin(), record.claimed.end()};
  }

  void AddClaimed(std::int64_t id) const {
    // insert tells whether the ID is new, so claiming the same box twice doesn't add a second
    // entry to the list.
    if (claimed.insert(id).second) record.claimed.push_back(id);
  }

  DrawableTasks GetDrawable() const {
    DrawableTasks drawable;
    for (const auto& [id, task] : index) {
      // Tasks already claimed and tasks still locked appear in neither list, and so they add no
      // red point either.
      if (task->state == TaskRecord::kClaimed || !DailyOrWeeklyTaskIsUnlock(id)) continue;
      (task->state == TaskRecord::kClaimable ? drawable.claimable : drawable.unfinished).push_back(id);
    }
    return drawable;
  }

  int CountRed() const {
    const auto& boxes = TD.getTable("ct_daily_weekly_activation").rowsInt("type", boxType);
    const auto waits = [this](const Ref<ConfigRow>& box) {
      // A box waits once the score has reached it and it isn't claimed. With a score of 60, boxes
      // at 20, 40 and 80 and the first one claimed, one box waits; two claimable tasks would then
      // make 3 red points.
      return box->intValue("activation") <= record.totalScore && !claimed.contains(box->intValue("id"));
    };
    return static_cast<int>(GetDrawable().claimable.size() + std::ranges::count_if(boxes, waits));
  }
};

Period Daily() { return {gTaskData.dailyTask, gTaskData.dailyTaskCache, gTaskData.dailyTaskClaimedCache, 1}; }
Period Weekly() { return {gTaskData.weeklyTask, gTaskData.weeklyTaskCache, gTaskData.weeklyTaskClaimedCache, 2}; }

// ---- The tasks of the functions ----

Ref<FuncTaskRecord> FindGroup(std::int64_t funcId) { return FindRecord(gTaskData.functionTask, funcId); }

ClaimState GetShownState(const FuncTaskRecord& group, const Ref<TaskRecord>& task) {
  // A task without a record is waiting to be claimed, unless it is one that only the next load will bring.
  if (!task) return group.isNew ? ClaimState::Unreached : ClaimState::Claimable;
  return GetTaskRewardState(task->state);
}

// ---- Claims ----

void ShowHostPlayer(const std::optional<TRBGamePlayer>& player) {
  if (!player) return;
  // The player is handed on in encoded form. The event follows the update, so that the main city
  // is refreshed with the new values.
  GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(*player));
  PostEvent(EVENT_TYPE::e_event_ctype_refresh_maincity_ui);
}

void MarkClaimed(const TaskClaimRequest& request, const TaskClaimReply& reply) {
  // Goes by the request, since the task and its type are read from there; the reply adds only the
  // score.
  switch (request.taskType) {
    case SERVER_TASK_TYPE::chapter: return SetChapterSubTaskStateById(request.taskId, TaskRecord::kClaimed);
    case SERVER_TASK_TYPE::daily:
      SetDailyTaskStateById(request.taskId, TaskRecord::kClaimed);
      // A reply without a score leaves the old one standing.
      if (reply.totalScore) SetDailyTaskTotalScore(*reply.totalScore);
      return;
    case SERVER_TASK_TYPE::weekly:
      SetWeeklyTaskStateById(request.taskId, TaskRecord::kClaimed);
      if (reply.totalScore) SetWeeklyTaskTotalScore(*reply.totalScore);
      return;
    case SERVER_TASK_TYPE::func: return SetFuncTaskReceive(request.funcId.value_or(0), request.taskId);
    default: return;
  }
}

// The tutorial goes on when the player has closed the pop-up, or has left before it opened.
void ShowChapterReward(const Ref<Award>& award, std::int64_t chapterId) {
  // Holds the ID by value, because the chapter in gTaskData may already be the next one when the
  // pop-up closes.
  const auto onClose = [chapterId] {
    event_trigger_event_draw_task_chapter_reward_success drawn;
    drawn.m_chapterTaskId = chapterId;
    PostEvent(drawn.Make());
  };
  const auto popup = OpenWindow(RewardPopupParam{
      .rewardUiType = REWARD_UI_TYPES::reward_ui_chapter_task, .rewardData = award, .callback = onClose});
  if (!popup) onClose();
}

}  // namespace

void ClearTaskData() { gTaskData = {}; }

// ---- Requests ----

void requestTaskData(std::function<void()> callback) {
  SendRequest(TaskListRequest{}, [callback](TaskListReply* reply) {
    // Without a reply nothing is stored and loads isn't raised, but the callback still runs, so a
    // caller can't take it as a sign of success.
    if (reply) {
      // Each of these parts may be missing from the reply, and then what was held before stays.
      if (reply->chapterTasks) UpdatePlayerChapterTask(std::move(*reply->chapterTasks));
      if (reply->dailyTasks) UpdatePlayerDailyTask(std::move(*reply->dailyTasks));
      if (reply->weeklyTasks) UpdatePlayerWeeklyTask(std::move(*reply->weeklyTasks));
      UpdateAllFunctTask(reply->funcTasks);
      ++gTaskData.loads;
    }
    if (callback) callback();
  });
}

void requestReceiveTaskData(const TaskBoxRequest& request, std::function<void()> callback) {
  SendRequest(request, [request, callback](const TaskBoxReply* reply) {
    if (reply) {
      const Ref<Award> award = reply->award;
      // Booked before the event and the pop-up, so that both meet the new holdings.
      HandleRewardData(award);
      switch (request.taskType) {
        case SERVER_TASK_TYPE::daily: AddDailyTaskClaimed(request.id); break;
        case SERVER_TASK_TYPE::weekly: AddWeeklyTaskClaimed(request.id); break;
        // For a function the ID in the request is that of the function, as each has a single box.
        case SERVER_TASK_TYPE::func: UpdateAllFunctBox(request.id); break;
        default: break;
      }
      PostEvent(EVENT_TYPE::e_event_type_task_redpoint_updated);
      ShowReward(award);
    }
    if (callback) callback();
  });
}

void RequestScoreBox(int taskType, std::int64_t id, std::function<void()> onBooked) {
  SendRequest(TaskBoxRequest{taskType, id}, [taskType, onBooked](const TaskBoxReply& reply) {
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    // Only daily is tested, so each other type is treated as weekly. Callers must pass one of
    // these two.
    const Period period = taskType == SERVER_TASK_TYPE::daily ? Daily() : Weekly();
    // Books the boxes the server names, which may be others than the one asked for. Those already
    // held are skipped.
    for (const std::int64_t claimed : reply.claimed) period.AddClaimed(claimed);
    // Called without a check, so an empty function must not be passed; std::function would throw.
    onBooked();
    PostEvent(EVENT_TYPE::e_event_type_task_redpoint_updated);
    ShowReward(award);
  });
}

void RequestTaskReward(int taskType, std::int64_t taskId, RewardPopup popup, std::int64_t funcId) {
  TaskClaimRequest request{taskType, taskId};
  // Only function tasks are looked up by their group, so for other types the ID stays unset and
  // the argument is ignored.
  if (taskType == SERVER_TASK_TYPE::func) request.funcId = funcId;
  SendRequest(request, [request, popup](const TaskClaimReply& reply) {
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    // The popup argument decides whether the reward appears before the task is marked and the
    // events go out, or after them. A value other than First and Last shows none.
    if (popup == RewardPopup::First) ShowReward(award);
    if (request.taskType != SERVER_TASK_TYPE::func) ShowHostPlayer(reply.player);
    // Comes before the events, so that a window redrawing on them finds the task claimed and the
    // score raised.
    MarkClaimed(request, reply);
    PostEvent(EVENT_TYPE::e_event_type_task_updated);
    const bool isTutorials =
        request.taskType == SERVER_TASK_TYPE::chapter || request.taskType == SERVER_TASK_TYPE::func;
    if (isTutorials) PostEvent(EVENT_TYPE::e_event_trigger_event_draw_task_reward_success);
    if (popup == RewardPopup::Last) ShowReward(award);
  });
}

void RequestChapterReward(RewardPopup popup, std::function<void()> onBooked) {
  // Read before sending. The reply may bring the next chapter, which replaces the stored one, and
  // the tutorial must still hear of the chapter that was claimed.
  const std::int64_t chapterId = gTaskData.chapterTask.chapterId;
  SendRequest(ChapterClaimRequest{}, [chapterId, popup, onBooked](ChapterClaimReply& reply) {
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    if (popup == RewardPopup::First) ShowChapterReward(award, chapterId);
    if (reply.chapterTasks) UpdatePlayerChapterTask(std::move(*reply.chapterTasks));
    ShowHostPlayer(reply.player);
    // By now the new chapter and the player are stored, so the caller can draw from them.
    if (onBooked) onBooked();
    PostEvent(EVENT_TYPE::e_event_type_task_updated);
    if (popup == RewardPopup::Last) ShowChapterReward(award, chapterId);
  });
}

// ---- Storing what the server sends ----

void UpdatePlayerChapterTask(ChapterTaskRecord chapterTask) {
  gTaskData.chapterTask = std::move(chapterTask);
  // Built from the stored chapter, since the parameter has been moved from.
  gTaskData.chapterSubTaskCache = IndexTasks(gTaskData.chapterTask.tasks);
}

void UpdatePlayerDailyTask(DailyWeeklyTaskRecord dailyTask) { Daily().Store(std::move(dailyTask)); }
void UpdatePlayerWeeklyTask(DailyWeeklyTaskRecord weeklyTask) { Weekly().Store(std::move(weeklyTask)); }

void UpdateAllFunctTask(const std::vector<Ref<FuncTaskRecord>>& funcTasks) {
  // Groups named here are replaced as a whole, which also puts an end to a provisional one made in
  // UpdateFuncTask. Groups not named stay as they are.
  for (const Ref<FuncTaskRecord>& group : funcTasks) gTaskData.functionTask[group->funcId] = group;
}

void UpdateChapterSubTask(const TaskList& tasks) {
  Merge(gTaskData.chapterTask.tasks, gTaskData.chapterSubTaskCache, tasks);
}
void UpdateDailySubTask(const TaskList& tasks) { Merge(gTaskData.dailyTask.tasks, gTaskData.dailyTaskCache, tasks); }
void UpdateWeeklySubTask(const TaskList& tasks) { Merge(gTaskData.weeklyTask.tasks, gTaskData.weeklyTaskCache, tasks); }

void UpdateFuncTask(std::int64_t funcId, const TaskList& tasks) {
  // As long as no function tasks are held, changes are dropped and no group is made for them.
  if (gTaskData.functionTask.empty()) return;
  // For an unknown function this adds an empty entry, which the next line fills at once; other
  // code expects a record behind each entry.
  Ref<FuncTaskRecord>& group = gTaskData.functionTask[funcId];
  // isNew makes tasks without a record count as unreached. Without it they would look claimable,
  // though they have merely not been loaded.
  if (!group) group = MakeRef(FuncTaskRecord{.funcId = funcId, .isNew = true});
  // Only tasks already in the group are replaced. A group made just above has none, so it stays
  // empty until whole groups are stored again.
  for (const Ref<TaskRecord>& task : tasks) Replace(group->tasks, task);
}

void SetChapterSubTaskStateById(std::int64_t taskId, int state) {
  SetState(gTaskData.chapterSubTaskCache, taskId, state);
}
void SetDailyTaskStateById(std::int64_t taskId, int state) { SetState(gTaskData.dailyTaskCache, taskId, state); }
void SetWeeklyTaskStateById(std::int64_t taskId, int state) { SetState(gTaskData.weeklyTaskCache, taskId, state); }

void SetFuncTaskReceive(std::int64_t funcId, std::int64_t taskId) {
  const Ref<FuncTaskRecord> group = FindGroup(funcId);
  if (!group) return;
  // These groups have no index, so the list itself is searched. An unknown group or task changes
  // nothing.
  if (const auto task = FindIn(group->tasks, taskId); task != group->tasks.end()) (*task)->state = TaskRecord::kClaimed;
}

void SetDailyTaskTotalScore(std::int64_t score) {
  gTaskData.dailyTask.totalScore = score;
  // Reported on each call with such a score, not just on the first. A score that arrives with a
  // whole daily record is stored by another way and reports nothing.
  if (score >= kActiveDay) GameSDKDoAction("daily_activity");
}
void SetWeeklyTaskTotalScore(std::int64_t score) { gTaskData.weeklyTask.totalScore = score; }

void AddDailyTaskClaimed(std::int64_t id) { Daily().AddClaimed(id); }
void AddWeeklyTaskClaimed(std::int64_t id) { Weekly().AddClaimed(id); }

void UpdateAllFunctBox(std::int64_t funcId) {
  if (const Ref<FuncTaskRecord> group = FindGroup(funcId)) group->boxClaimed = true;
}

// ---- Looking up ----

Ref<TaskRecord> GetChapterSubTaskById(std::int64_t taskId) { return FindRecord(gTaskData.chapterSubTaskCache, taskId); }
Ref<TaskRecord> GetDailyTaskById(std::int64_t taskId) { return FindRecord(gTaskData.dailyTaskCache, taskId); }
Ref<TaskRecord> GetWeeklyTaskById(std::int64_t taskId) { return FindRecord(gTaskData.weeklyTaskCache, taskId); }
bool GetDailyTaskClaimedIsGet(std::int64_t id) { return gTaskData.dailyTaskClaimedCache.contains(id); }
bool GetWeeklyTaskClaimedIsGet(std::int64_t id) { return gTaskData.weeklyTaskClaimedCache.contains(id); }

bool GetChapterIsUnlock(std::int64_t chapterId) {
  const ChapterTaskRecord& current = gTaskData.chapterTask;
  if (current.chapterId == 0) return false;
  // Chapters are compared by number. With chapter 5 under way, 3 counts as unlocked and 7 doesn't;
  // only 5 itself depends on its tasks. Before the first load the ID is 0, and no chapter is
  // unlocked.
  if (current.chapterId != chapterId) return current.chapterId > chapterId;
  // A claimable task is as good as a claimed one here: what matters is that none is unfinished.
  return current.isPass || CountState(current.tasks, TaskRecord::kUnfinished) == 0;
}

bool DailyOrWeeklyTaskIsUnlock(std::int64_t taskId) {
  constexpr int kPlayerLevel = 1, kHeadquarters = 2;
  const Ref<ConfigRow> row = TD.getTable("ct_daily_weekly_task").row(taskId);
  if (!row) return false;
  // Only the first pair of the setting is used. A pair of 2 and 10 asks for headquarters of level
  // 10; a pair lacking either number keeps the task locked, as does an unknown kind.
  const auto& [kind, level] = row->Parsed("task_unlock", SplitItemRewards)[0];
  if (!kind || !level) return false;
  switch (*kind) {
    case kPlayerLevel: return DataPlayer.GetPlayerLevel() >= *level;
    case kHeadquarters: return DataBuilding.GetPlayerHQLevel() >= *level;
    default: return false;
  }
}

// ---- What can be claimed ----

ChapterProgress GetChapterSubTaskGetRewardCount() {
  const TaskList& tasks = gTaskData.chapterTask.tasks;
  return {static_cast<int>(tasks.size()), CountState(tasks, TaskRecord::kClaimed)};
}

DrawableChapter GetCanDrawChapterTask() {
  DrawableChapter drawable;
  const auto [count, claimed] = GetChapterSubTaskGetRewardCount();
  drawable.count = count;
  // The chapter's own reward is ready when each of its tasks has been claimed, say 5 of 5, and it
  // hasn't been passed yet. The test for a count above 0 keeps an empty chapter, where 0 equals 0,
  // from passing as complete.
  if (!gTaskData.chapterTask.isPass && count > 0 && claimed == count) {
    drawable.chapterId = gTaskData.chapterTask.chapterId;
  }
  for (const auto& [id, task] : gTaskData.chapterSubTaskCache) {
    if (task->state == TaskRecord::kClaimable) drawable.claimable.push_back(id);
    if (task->state == TaskRecord::kUnfinished) drawable.unfinished.push_back(id);
  }
  return drawable;
}

DrawableTasks GetCanDrawDailyTask() { return Daily().GetDrawable(); }
DrawableTasks GetCanDrawWeeklyTask() { return Weekly().GetDrawable(); }

// ---- The tasks of the functions ----

std::vector<FuncGroupEntry> GetAllFuncTaskData() {
  constexpr std::size_t kMost = 5;
  std::vector<FuncGroupEntry> listed;
  for (const Ref<ConfigRow>& row : GetFuncTaskList()) {
    // Counts the groups taken and not the rows read, so a group that is skipped leaves its place
    // to the next one.
    if (listed.size() == kMost) break;
    const Ref<FuncTaskRecord> group = FindGroup(row->intValue("ID"));
    // A group is finished when its box is claimed and no task is left to claim. Tasks still
    // unfinished don't keep it in the list.
    if (!group || (group->boxClaimed && CountState(group->tasks, TaskRecord::kClaimable) == 0)) continue;
    listed.push_back({row, group});
  }
  return listed;
}

std::vector<FuncTaskEntry> GetFuncTaskByFuncId(std::int64_t funcId) {
  std::vector<FuncTaskEntry> entries;
  const Ref<FuncTaskRecord> group = FindGroup(funcId);
  if (!group) return entries;
  // An index for this call only, so that the list isn't searched anew for each row of the
  // configuration.
  const TaskIndex held = IndexTasks(group->tasks);
  for (const Ref<ConfigRow>& row : GetFuncTaskById(funcId)) {
    const Ref<TaskRecord> task = FindRecord(held, row->intValue("id"));
    // The rows come from the configuration, so a task without a record is listed too. It keeps the
    // default progress, and its state is judged by the group.
    entries.push_back({.cfg = row, .maxProgress = GetTaskMaxProgressById(row), .state = GetShownState(*group, task)});
    if (task) entries.back().progress = task->progress;
  }
  // Orders by the values of ClaimState. Being stable, the sort keeps the order of the
  // configuration among tasks of the same state.
  std::ranges::stable_sort(entries, {}, &FuncTaskEntry::state);
  return entries;
}

// ---- Red points ----

int GetChapterTaskRedPointCount() {
  const DrawableChapter drawable = GetCanDrawChapterTask();
  // When the chapter's reward is ready, all its tasks have been claimed, so the one point for the
  // chapter replaces none of theirs.
  return drawable.chapterId ? 1 : static_cast<int>(drawable.claimable.size());
}

int GetDailyTaskRedPointCount() { return Daily().CountRed(); }
int GetWeeklyTaskRedPointCount() { return Weekly().CountRed(); }

int GetFuncTaskRedNum(std::int64_t funcId) {
  const Ref<FuncTaskRecord> group = FindGroup(funcId);
  if (!group) return 0;
  const std::vector<FuncTaskEntry> entries = GetFuncTaskByFuncId(funcId);
  const auto count = [&](ClaimState state) { return std::ranges::count(entries, state, &FuncTaskEntry::state); };
  // The box waits when no task is unreached, even if some are still to be claimed. Two claimable
  // and three claimed tasks with an unclaimed box make 2 + 1 = 3 points.
  const bool boxWaits = !group->boxClaimed && count(ClaimState::Unreached) == 0;
  return static_cast<int>(count(ClaimState::Claimable)) + (boxWaits ? 1 : 0);
}

int GetFuncListTaskRedNum() {
  int count = 0;
  // Adds up only the groups that are listed, five at most, so a point can't come from a group the
  // player doesn't see there.
  for (const FuncGroupEntry& group : GetAllFuncTaskData()) count += GetFuncTaskRedNum(group.data->funcId);
  return count;
}

int GetTaskRedPointByIndex(int taskType) {
  switch (taskType) {
    case SERVER_TASK_TYPE::chapter: return GetChapterTaskRedPointCount();
    case SERVER_TASK_TYPE::daily: return GetDailyTaskRedPointCount();
    case SERVER_TASK_TYPE::weekly: return GetWeeklyTaskRedPointCount();
    case SERVER_TASK_TYPE::func: return GetFuncListTaskRedNum();
    // An unknown type has no red points.
    default: return 0;
  }
}

int GetTaskRedPointCount() {
  return GetChapterTaskRedPointCount() + GetDailyTaskRedPointCount() + GetWeeklyTaskRedPointCount() +
         GetFuncListTaskRedNum();
}

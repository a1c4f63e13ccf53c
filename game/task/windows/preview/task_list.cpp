/*
 * Keeps the HUD's short list of tasks: those to claim, then a few to do. UpdateTaskList has
 * prepareTaskList rebuild taskList and then refreshes the slider, whose callbacks use the row's
 * index to find the task to paint or to act on. Painting and taps both go by HUDTaskType, which
 * tells the kind of a task and whether it can be claimed. The panel must be set by InitUI before
 * anything else, and the end of its "Push" animation triggers an update.
 */
#include "game/task/windows/preview/task_list.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "game/task/data_task.h"
#include "game/task/task_text.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scene.h"

namespace {

// The order carries meaning: IsClaimable takes everything up to HUDCompleteWeeklyTask, so a new
// claimable type belongs before that one.
enum HUDTaskType {
  HUDChapterTask = 1,        // the reward of the whole chapter
  HUDCompleteChapteSubTask,  // from here on they can be claimed
  HUDCompleteDailyTask,
  HUDCompleteWeeklyTask,
  HUDNotCompleteChapteSubTask,  // and these have to be done
  HUDNotCompleteDailyTask,
  HUDNotCompleteWeeklyTask,
};

// In effect no limit for AddTasks, though a longer list would still be cut here.
constexpr std::size_t kAll = 1000;

bool IsChapterTask(int taskType) {
  return taskType == HUDCompleteChapteSubTask || taskType == HUDNotCompleteChapteSubTask;
}
bool IsDailyTask(int taskType) { return taskType == HUDCompleteDailyTask || taskType == HUDNotCompleteDailyTask; }
// HUDCompleteDailyTask is 3 and passes, HUDNotCompleteChapteSubTask is 5 and doesn't.
bool IsClaimable(int taskType) { return taskType <= HUDCompleteWeeklyTask; }

// Both states of a kind give the same server type. HUDChapterTask would come out as weekly, so it
// mustn't get here.
int GetServerType(int taskType) {
  return IsChapterTask(taskType) ? SERVER_TASK_TYPE::chapter
         : IsDailyTask(taskType) ? SERVER_TASK_TYPE::daily
                                 : SERVER_TASK_TYPE::weekly;
}

// Daily and weekly tasks share a table, so their IDs are looked up alike. The row may be missing,
// which the callers test.
Ref<ConfigRow> GetRow(const HUDTask& task) {
  return TD.getTable(IsChapterTask(task.taskType) ? "ct_chapter_task" : "ct_daily_weekly_task").row(task.taskId);
}

Ref<TaskRecord> GetRecord(const HUDTask& task) {
  if (IsChapterTask(task.taskType)) return GetChapterSubTaskById(task.taskId);
  if (IsDailyTask(task.taskType)) return GetDailyTaskById(task.taskId);
  return GetWeeklyTaskById(task.taskId);
}

// Tasks without a row sort as order 0. The sort is stable, so equal orders stay as they came.
void SortTaskList(std::vector<std::int64_t>& taskIdList, bool isChapterTask) {
  const ConfigTable& table = TD.getTable(isChapterTask ? "ct_chapter_task" : "ct_daily_weekly_task");
  std::ranges::stable_sort(taskIdList, {}, [&table](std::int64_t id) {
    const Ref<ConfigRow> row = table.row(id);
    return row ? row->intValue("task_order") : 0;
  });
}

std::string GetChapterName(std::int64_t chapterId) {
  const Ref<ConfigRow> chapter = TD.getTable("ct_chapter_list").row(chapterId);
  return chapter ? tr(chapter->strValue("name")) : "";
}

std::string GetProgress(const Ref<ConfigRow>& row, const TaskRecord& record) {
  const std::int64_t target = GetTaskMaxProgressById(row);
  // The progress may exceed the target, so it is capped: 12 of 10 reads 10/10.
  return " （" + ToText(std::min(record.progress, target)) + "/" + ToText(target) + "）";
}

std::string GetTaskName(const HUDTask& task, const Ref<ConfigRow>& row) {
  constexpr int kWidth = 18;
  std::string name =
      IsChapterTask(task.taskType)
          ? GetChapterName(row->intValue("chapter_id"))
          : tr(IsDailyTask(task.taskType) ? "loc_task_daily_hud" : "loc_task_weekly_hud") + " " +
                tr("loc_task_name_type_" + ToText(row->intValue("task_type")));
  const Ref<TaskRecord> record = GetRecord(task);
  // The count is for tasks still to be done, and needs the player's record.
  if (record && !IsClaimable(task.taskType)) name += GetProgress(row, *record);
  // The limit covers the whole name, the progress included. A width of exactly 18 stays uncut.
  const TextWidth shown = GetStringCharCount(name, kWidth);
  return shown.width > kWidth ? shown.prefix + "..." : name;
}

void DrawChapterReward() { RequestChapterReward(RewardPopup::First); }

void DrawTaskReward(int serverTaskType, std::int64_t taskId) {
  RequestTaskReward(serverTaskType, taskId, RewardPopup::First);
}

void ClickTask(const HUDTask& task) {
  if (DataPlayer.IsInGuideStatus()) return;
  // Has to come before IsClaimable, which is true for the chapter's reward as well and would
  // request a weekly task with ID 0.
  if (task.taskType == HUDChapterTask) return DrawChapterReward();
  if (IsClaimable(task.taskType)) return DrawTaskReward(GetServerType(task.taskType), task.taskId);
  if (const Ref<ConfigRow> row = GetRow(task)) TaskGoToFunction(row);
}

}  // namespace

void PreviewTaskList::InitUI(const Ref<Node>& panel, std::function<void()> update) {
  panel_ = panel;
  // The update runs first, since the slider may not exist until then. The callback holds this, so
  // the object has to outlive the panel's animations and mustn't move.
  panel_->OnAnimationEnd("Push", [this, update = std::move(update)] {
    update();
    if (taskSlider) taskSlider->setVisible(true);
  });
}

void PreviewTaskList::OnOpenWindow(bool isShown, bool isForceNotFlipX) {
  constexpr int kIdleSeconds = 270;
  isOpenTask = true;
  isForceNotFlipX_ = isForceNotFlipX;
  // 270 is the ID of the setting; the seconds are its value.
  idlePatience_ = GetBattelCfgNumberById(kIdleSeconds);
  if (!isShown) return panel_->setVisible(false);
  panel_->playAnimation("Push", -1, true);
  if (taskSlider) taskSlider->setVisible(true);
}

void PreviewTaskList::FoldTasks() {
  // Goes by the state before the flip: an open panel plays "Release".
  panel_->playAnimation(isOpenTask ? "Release" : "Push");
  isOpenTask = !isOpenTask;
  // Folding hides the list at once, but opening leaves it hidden until "Push" has ended, when the
  // callback from InitUI shows it.
  if (!isOpenTask && taskSlider) taskSlider->setVisible(false);
}

void PreviewTaskList::UpdateTaskList(bool isKeepPosition) {
  constexpr auto kRow = "bottom_frame_task_hud_btn.ani";
  // A folded panel skips the work; the update at the end of "Push" makes up for it.
  if (!isOpenTask) return;
  // Comes before the slider is built or refreshed, since its callbacks index into taskList.
  prepareTaskList();
  const Ref<Node> area = panel_->At("slider");
  NodeFlipXAdaptation(area, isForceNotFlipX_);
  if (!taskSlider) {
    // The first row has its own node, because the arrow for idle players points at it.
    taskSlider = CreateList(
        area,
        {.count = [this] { return Count(taskList); },
         .files = {kRow, kRow},
         .heights = {38, 38},
         .kind = [](int index) { return index == 0 ? 0 : 1; },
         .show =
             [this](int index, const Ref<Node>& row) {
               // Taken at each painting, so the arrow gets the node that shows the first row now.
               if (index == 0) idleGuideItem = row;
               PaintTask(taskList[index], row);
             },
         .click = [this](int index, const Ref<Node>&) { ClickTask(taskList[index]); }});
  }
  // The slider's flag means back to the start, the opposite of keeping the position.
  taskSlider->refresh(!isKeepPosition);
}

void PreviewTaskList::prepareTaskList() {
  const DrawableChapter chapter = GetCanDrawChapterTask();
  const DrawableTasks daily = GetCanDrawDailyTask(), weekly = GetCanDrawWeeklyTask();
  taskList.clear();
  // Either the reward of the whole chapter is listed or its single claimable tasks, not both.
  if (chapter.chapterId) {
    taskList.push_back({.taskType = HUDChapterTask, .chapterId = *chapter.chapterId, .subTaskCount = chapter.count});
  } else {
    AddTasks(HUDCompleteChapteSubTask, chapter.claimable, kAll);
  }
  AddTasks(HUDCompleteDailyTask, daily.claimable, kAll);
  AddTasks(HUDCompleteWeeklyTask, weekly.claimable, kAll);
  // The limits leave at most 2 + 1 + 1 = 4 unfinished tasks, below all that can be claimed.
  AddTasks(HUDNotCompleteChapteSubTask, chapter.unfinished, 2);
  AddTasks(HUDNotCompleteDailyTask, daily.unfinished, 1);
  AddTasks(HUDNotCompleteWeeklyTask, weekly.unfinished, 1);
  // An empty list paints no first row that would replace the old node, and UpdateIdleGuide takes a
  // set node as a row to point at.
  if (taskList.empty()) idleGuideItem.reset();
}

void PreviewTaskList::AddTasks(int taskType, std::vector<std::int64_t> taskIds, std::size_t most) {
  // Sorted before the cut, so the lowest orders remain: of 30, 10 and 20 with a limit of 2, those
  // with 10 and 20. The caller's list is untouched, as this one is a copy.
  SortTaskList(taskIds, IsChapterTask(taskType));
  if (taskIds.size() > most) taskIds.resize(most);
  for (const std::int64_t id : taskIds) taskList.push_back({.taskType = taskType, .taskId = id});
}

void PreviewTaskList::PaintTask(const HUDTask& task, const Ref<Node>& row) const {
  const Ref<Node> name = row->At("frame_task/name_label"), desc = row->At("frame_task/desc_label");
  NodeFlipXAdaptation(row, isForceNotFlipX_);
  ButtonFlipXAdaptation(ButtonAt(row, "task"), isForceNotFlipX_);
  LabelFlipXAdaptation(desc, isForceNotFlipX_, true);

  // Visibility and colours are set for both cases, so nothing remains of what the node showed
  // before.
  const bool isClaimable = IsClaimable(task.taskType);
  row->At("frame_task/lihe_anim")->setVisible(isClaimable);
  name->setTextColor(isClaimable ? 0xc3ff8eff : 0xffffffff);
  desc->setTextColor(isClaimable ? 0xa6e761ff : 0xe6f1ffff);
  if (task.taskType == HUDChapterTask) {
    const std::string count = ToText(task.subTaskCount);
    // The finished chapter has one number for both sides: 5 tasks read 5/5.
    name->setString(GetChapterName(task.chapterId) + " " + count + "/" + count);
    desc->setString(tr("loc_claim_chpt_reward"));
    return;
  }
  const Ref<ConfigRow> config = GetRow(task);  // none for a task that this version doesn't know
  // The row stays, with empty texts, so that the indices keep matching taskList.
  name->setString(config ? GetTaskName(task, config) : "");
  desc->setString(config ? GetTaskDescById(config) : "");
}

// ---- The arrow for idle players ----

void PreviewTaskList::ResettingIdleGuideTime() { idleTime = ServerSeconds(); }

void PreviewTaskList::UpdateIdleGuide(std::int64_t curTime, bool isFlipX) {
  if (idlePatience_ <= 0) return;
  const auto game = GetCurGame();
  const bool isIdle =
      GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY && IsSceneView() && !DataPlayer.IsInGuideStatus() && game &&
      !game->IsInAction() && !game->IsInDialog() && !game->IsInFouceArrow() && idleGuideItem;
  // A failed condition restarts the wait, and so does the first call, when no start is set yet.
  // With a patience of 30, exactly 30 seconds aren't enough.
  if (!isIdle || idleTime == 0) idleTime = curTime;
  if (static_cast<double>(SecondsSince(idleTime)) <= idlePatience_) return;
  // The next arrow takes another full wait.
  idleTime = curTime;
  if (!isOpenTask) return FocusOneButton(panel_, 3, {isFlipX ? -16.0 : 16.0, -13}, isFlipX);
  // The slider exists here, because its callback is what sets idleGuideItem. Going back to the
  // start brings the first row into view before the arrow points at it.
  taskSlider->refresh(true);
  FocusOneButton(idleGuideItem, 3, {16, 0}, isFlipX);
}

// The rows of the HUD's task list: what can be claimed, then the next few things to do.
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/task/data_task.h"
#include "game/task/task_text.h"
#include "game/task/windows/preview/preview_window.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

constexpr std::size_t kAll = 1000;

bool IsChapterTask(int taskType) {
  return taskType == HUDCompleteChapteSubTask || taskType == HUDNotCompleteChapteSubTask;
}
bool IsDailyTask(int taskType) { return taskType == HUDCompleteDailyTask || taskType == HUDNotCompleteDailyTask; }
bool IsClaimable(int taskType) { return taskType <= HUDCompleteWeeklyTask; }

int GetServerType(int taskType) {
  return IsChapterTask(taskType) ? SERVER_TASK_TYPE::chapter
         : IsDailyTask(taskType) ? SERVER_TASK_TYPE::daily
                                 : SERVER_TASK_TYPE::weekly;
}

Ref<ConfigRow> GetRow(const HUDTask& task) {
  return TD.getTable(IsChapterTask(task.taskType) ? "ct_chapter_task" : "ct_daily_weekly_task").row(task.taskId);
}

Ref<TaskRecord> GetRecord(const HUDTask& task) {
  if (IsChapterTask(task.taskType)) return GetChapterSubTaskById(task.taskId);
  if (IsDailyTask(task.taskType)) return GetDailyTaskById(task.taskId);
  return GetWeeklyTaskById(task.taskId);
}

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
  if (record && !IsClaimable(task.taskType)) name += GetProgress(row, *record);
  const TextWidth shown = GetStringCharCount(name, kWidth);
  return shown.width > kWidth ? shown.prefix + "..." : name;
}

}  // namespace

void WindowTaskPreview::UpdateTaskList(bool isKeepPosition) {
  constexpr auto kRow = "bottom_frame_task_hud_btn.ani";
  if (!isOpenTask) return;
  prepareTaskList();
  const Ref<Node> area = task_panel->At("slider");
  NodeFlipXAdaptation(area, isForceNotFlipX);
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
               if (index == 0) idleGuideItem = row;
               PaintTask(taskList[index], row);
             },
         .click = [this](int index, const Ref<Node>&) { ClickTask(taskList[index]); }});
  }
  taskSlider->refresh(!isKeepPosition);
}

void WindowTaskPreview::prepareTaskList() {
  const DrawableChapter chapter = GetCanDrawChapterTask();
  const DrawableTasks daily = GetCanDrawDailyTask(), weekly = GetCanDrawWeeklyTask();
  taskList.clear();
  if (chapter.chapterId) {
    taskList.push_back({.taskType = HUDChapterTask, .chapterId = *chapter.chapterId, .subTaskCount = chapter.count});
  } else {
    AddTasks(HUDCompleteChapteSubTask, chapter.claimable, kAll);
  }
  AddTasks(HUDCompleteDailyTask, daily.claimable, kAll);
  AddTasks(HUDCompleteWeeklyTask, weekly.claimable, kAll);
  AddTasks(HUDNotCompleteChapteSubTask, chapter.unfinished, 2);
  AddTasks(HUDNotCompleteDailyTask, daily.unfinished, 1);
  AddTasks(HUDNotCompleteWeeklyTask, weekly.unfinished, 1);
  if (taskList.empty()) idleGuideItem.reset();
}

void WindowTaskPreview::AddTasks(int taskType, std::vector<std::int64_t> taskIds, std::size_t most) {
  SortTaskList(taskIds, IsChapterTask(taskType));
  if (taskIds.size() > most) taskIds.resize(most);
  for (const std::int64_t id : taskIds) taskList.push_back({.taskType = taskType, .taskId = id});
}

void WindowTaskPreview::PaintTask(const HUDTask& task, const Ref<Node>& row) {
  const Ref<Node> name = row->At("frame_task/name_label"), desc = row->At("frame_task/desc_label");
  NodeFlipXAdaptation(row, isForceNotFlipX);
  ButtonFlipXAdaptation(ButtonAt(row, "task"), isForceNotFlipX);
  LabelFlipXAdaptation(desc, isForceNotFlipX, true);

  const bool isClaimable = IsClaimable(task.taskType);
  row->At("frame_task/lihe_anim")->setVisible(isClaimable);
  name->setTextColor(isClaimable ? 0xc3ff8eff : 0xffffffff);
  desc->setTextColor(isClaimable ? 0xa6e761ff : 0xe6f1ffff);
  if (task.taskType == HUDChapterTask) {
    const std::string count = ToText(task.subTaskCount);
    name->setString(GetChapterName(task.chapterId) + " " + count + "/" + count);
    desc->setString(tr("loc_claim_chpt_reward"));
    return;
  }
  const Ref<ConfigRow> config = GetRow(task);  // none for a task that this version doesn't know
  name->setString(config ? GetTaskName(task, config) : "");
  desc->setString(config ? GetTaskDescById(config) : "");
}

void WindowTaskPreview::ClickTask(const HUDTask& task) {
  if (DataPlayer.IsInGuideStatus()) return;
  if (task.taskType == HUDChapterTask) return DrawChapterReward();
  if (IsClaimable(task.taskType)) return DrawTaskReward(GetServerType(task.taskType), task.taskId);
  if (const Ref<ConfigRow> row = GetRow(task)) TaskGoToFunction(row);
}

void WindowTaskPreview::DrawChapterReward() { RequestChapterReward(RewardPopup::First); }

void WindowTaskPreview::DrawTaskReward(int serverTaskType, std::int64_t taskId) {
  RequestTaskReward(serverTaskType, taskId, RewardPopup::First);
}

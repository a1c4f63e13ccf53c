/*
 * Paints the chapter page from gTaskData and the config tables, sends the claims, and keeps the
 * guide's focus on one task even when its row moves. ShowChapterPage picks the skin and has the
 * task ids sorted into chapterTasks; the list's callbacks then read that vector by index.
 * FocusChapterTask takes the focus and stops the window from being closed, and EndFocus gives the
 * closing back. FollowFocusedTask searches the sorted ids, so after a change of the tasks the page
 * has to be painted first.
 */
#include "game/task/windows/screen/chapter_tab.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/guide/focus.h"
#include "game/task/data_task.h"
#include "game/task/task_text.h"
#include "game/task/windows/screen/task_row.h"
#include "host/config_table.h"
#include "host/ui/focus_layer.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

namespace {

Ref<ConfigRow> GetChapter() { return TD.getTable("ct_chapter_list").row(gTaskData.chapterTask.chapterId); }

// Counts claimed rewards, not finished tasks: with 5 tasks finished and 4 of them claimed, the
// chapter isn't done yet. A count of 0 passes as done.
bool IsChapterDone() {
  const auto [count, claimed] = GetChapterSubTaskGetRewardCount();
  return claimed >= count;
}

void ShowChapterTask(std::int64_t taskId, const Ref<Node>& row) {
  const Ref<TaskRecord> task = GetChapterSubTaskById(taskId);
  const Ref<ConfigRow> config = TD.getTable("ct_chapter_task").row(taskId);
  if (!task || !config) return;
  const std::int64_t target = GetTaskMaxProgressById(config);
  NodeFlipXAdaptation(row);
  row->At("name_label")->setString(tr("loc_task_name_type_" + ToText(config->intValue("task_type"))));
  row->At("desc_label")->setString(GetTaskDescById(config));
  // Progress can run past the target, so it is capped: 12 of 10 is shown as 10 of 10.
  ShowTaskProgress(row, std::min(task->progress, target), target);
  ShowRowRewards(row, ReadTaskRewards(*config));
  ShowTaskState(GetTaskStatePart(row), {.state = task->state, .hasWay = TaskIsShowGoToFunction(config)});
}

}  // namespace

void TaskChapterTab::InitUI() { page_ = PanelAt(window_.root, "queren", "prop"); }

// FocusChapterTask turns scrolling off and EndFocus doesn't turn it on again, so it is restored
// here. Before the first painting there is no list yet.
void TaskChapterTab::OnOpenWindow() {
  EndFocus();
  if (chapterList) chapterList->setScrollEnabled(true);
}

void TaskChapterTab::ShowChapterPage() {
  const ChapterTaskRecord& current = gTaskData.chapterTask;
  if (current.chapterId == 0 && !current.isPass) return;  // not loaded
  // The skin also serves as state: FocusChapterTask points at nothing unless it is "chapter".
  window_.root->setSkin(current.isPass ? "wait" : "chapter");
  if (current.isPass) {
    const Ref<Node> page = window_.root->At("wait_page");
    page->At("title_label")->setString(tr("loc_task_chapter_finished_1"));
    page->At("desc_label")->setString(tr("loc_task_chapter_finished_2"));
  } else if (const Ref<ConfigRow> chapter = GetChapter()) {
    UpdateChapterTaskInfo(*chapter);
  }
}

void TaskChapterTab::UpdateChapterTaskInfo(const ConfigRow& chapter) {
  const auto [count, claimed] = GetChapterSubTaskGetRewardCount();
  page_->At("pic")->changeTextureName(chapter.strValue("pic"));
  page_->At("name_label")->setString(tr(chapter.strValue("name")));
  page_->At("desc_label")->setString(tr(chapter.strValue("content")));
  page_->At("goal_label")->setString(tr("loc_task_chapter_goal", {claimed, count}));
  UpdateChapterSubTaskList();

  const TaskRewards rewards = ReadTaskRewards(chapter, "rewards");
  const Ref<Node> claim = ButtonAt(window_.root, "queren"), face = GetButtonFace(claim);
  page_->At("reward_label")->setString(tr("loc_task_chapter_reward"));
  // The animation is named after the number of cells: three rewards play "3".
  ShowRewardCells(window_.root, rewards)->playAnimation(ToText(rewards.CountCells()));
  face->playAnimation("Push", 0, true);
  // Grey is only a look. A tap can still arrive, so ClaimChapter tests the same condition itself.
  face->setSkin(IsChapterDone() ? "green0" : "grey0");
  SetButtonText(claim, tr("loc_report_button_2"));
}

// Mirrored back within the mirrored window.
void TaskChapterTab::FlipX() const {
  NodeFlipXAdaptation(page_->At("pic"));
  NodeFlipXAdaptation(GroupAt(window_.root, "tanchuang"));
  LabelFlipXAdaptation(page_->At("desc_label"), {}, true);
}

void TaskChapterTab::ShowChapterRewardTips(const Ref<Node>& button) const {
  if (const Ref<ConfigRow> chapter = GetChapter()) {
    ShowRewardTips(button, ReadTaskRewards(*chapter, "rewards"), GetButtonNumber(*button));
  }
}

void TaskChapterTab::ClaimChapter() const {
  if (!GetChapter() || !IsChapterDone()) return;
  RequestChapterReward(RewardPopup::Last, window_.WhileOpen([this] { window_.GoBack(); }));
}

// ---- The tasks ----

// Claimable tasks first, claimed ones last.
void TaskChapterTab::SortChapterTaskList() {
  const ConfigTable& table = TD.getTable("ct_chapter_task");
  const auto rank = [&table](std::int64_t id) {
    // Indexed by the state, and the lowest rank comes first. The clamp keeps an unexpected state
    // inside the array: 5 is treated as 2 and ranks with the claimed ones.
    constexpr int kRanks[] = {2, 1, 3};  // of unfinished, claimable and claimed
    const Ref<ConfigRow> row = table.row(id);
    // Pairs compare by rank first, then by order: a claimable task with order 9 gives (1, 9) and
    // stands before an unfinished one with order 1, (2, 1). A task without a config row gets order
    // 0.
    return std::pair(kRanks[std::clamp(GetChapterSubTaskById(id)->state, 0, 2)], row ? row->intValue("task_order") : 0);
  };
  chapterTasks.clear();
  for (const auto& task : gTaskData.chapterTask.tasks) chapterTasks.push_back(task->taskId);
  // Stable, so tasks with equal rank and order keep the sequence they have in gTaskData.
  std::ranges::stable_sort(chapterTasks, {}, rank);
}

void TaskChapterTab::UpdateChapterSubTaskList() {
  SortChapterTaskList();
  // Built once. The callbacks look into chapterTasks at each call, so later changes need only the
  // sorting above and a refresh.
  if (!chapterList) {
    chapterList = CreateList(
        page_->At("slider"),
        {.count = [this] { return Count(chapterTasks); },
         .file = "res_specifics_task_chapter.ani",
         .heights = {72},
         .show = [this](int index, const Ref<Node>& row) { ShowChapterTask(chapterTasks[index], row); },
         .click = [this](int index, const Ref<Node>& button) { ClickChapterTask(chapterTasks[index], button); }});
  }
  chapterList->refresh(true);
}

void TaskChapterTab::ClickChapterTask(std::int64_t taskId, const Ref<Node>& button) {
  const Ref<TaskRecord> task = GetChapterSubTaskById(taskId);
  const Ref<ConfigRow> config = TD.getTable("ct_chapter_task").row(taskId);
  if (!task || !config) return;
  const std::string& type = button->buttonType();
  if (type == "tanchuang") ShowRewardTips(button, ReadTaskRewards(*config), GetButtonNumber(*button));
  // The button's type alone doesn't decide: the task's present state has to match as well, here
  // and for the claim below.
  if (type == "qianwang" && task->state == TaskRecord::kUnfinished) {
    window_.CloseAfter([this, button, config] {
      // When this tap follows the guide, the event is posted in place of the jump to the task's
      // function.
      if (FollowFocus(focusLayer, button)) {
        PostEvent(EVENT_TYPE::e_event_trigger_event_task_click_goto);
      } else {
        TaskGoToFunction(config);
      }
    });
  }
  if (type == "confirm" && task->state == TaskRecord::kClaimable) {
    if (focusLayer) {
      // While a focus is held, the claim goes out only if FollowFocus accepts this button. The
      // focus is then ended before the request, which also lets the window be closed again.
      if (!FollowFocus(focusLayer, button, false)) return;
      EndFocus();
    }
    RequestTaskReward(SERVER_TASK_TYPE::chapter, taskId, RewardPopup::Last);
  }
}

// ---- The guide ----

bool TaskChapterTab::IsLocked(const Ref<Node>& button) const { return focusLayer && !IsFocused(focusLayer, button); }

// Position 1 is list item 0. The result is also empty before the list has been built.
Ref<Node> TaskChapterTab::FindChapterButton(int position) const {
  const Ref<Node> row = chapterList ? chapterList->GetItem(position - 1) : Ref<Node>();
  return row ? GetTaskButton(GetTaskStatePart(row)) : Ref<Node>();
}

// The guide points at the button of a task. From now on the player can only leave the screen by that button, so its tab
// has to show. The list doesn't scroll any more until the screen is opened again.
void TaskChapterTab::FocusChapterTask(int position) {
  // Tested before select_, so that the tab isn't switched when there is nothing to point at.
  if (!FindChapterButton(position)) return;
  if (select_()) chapterList->ShowRow(position - 1);
  // Looked up again, because switching the tab and scrolling may have changed what the row shows.
  const Ref<Node> button = FindChapterButton(position);
  if (!button || window_.root->getSkin() != "chapter") return;
  // The id is kept, not the position, since sorting can move the task.
  focusedTask = chapterTasks[position - 1];
  chapterList->setScrollEnabled(false);
  focusLayer = HoldFocus(button, Is_FlipX);
  window_.SetCloseableMask(false);
  window_.SetAcceptBackKey(false);
}

// The task may have been finished meanwhile: then it stands in another row, with another button.
void TaskChapterTab::FollowFocusedTask() {
  if (!focusLayer) return;
  const auto task = std::ranges::find(chapterTasks, focusedTask);
  const int index = static_cast<int>(task - chapterTasks.begin());
  const Ref<Node> row = task == chapterTasks.end() ? Ref<Node>() : chapterList->ShowRow(index);
  const Ref<Node> button = row ? GetTaskButton(GetTaskStatePart(row)) : Ref<Node>();
  // Still the same button, so the focus stays as it is. Otherwise it is released and set anew: a
  // task that went from row 4 to row 1 by becoming claimable is focused again with position 1. If
  // the task has gone, the release alone lets the player close the window.
  if (button && IsFocused(focusLayer, button)) return;
  focusLayer->cleanFocusState();
  EndFocus();
  if (button) FocusChapterTask(index + 1);
}

void TaskChapterTab::OnUpdate() {
  // The focus can leave this window without the tab being told. Without this check the window
  // would stay locked against closing.
  if (focusLayer && !IsFocusHere(focusLayer, window_.root)) EndFocus();
}

void TaskChapterTab::OnGuideEnd() {
  if (focusLayer) EndFocus();
}

// Drops only this tab's hold on the layer; FollowFocusedTask therefore cleans the layer's focus
// state before it calls this.
void TaskChapterTab::EndFocus() {
  focusLayer.reset();
  window_.SetCloseableMask(true);
  window_.SetAcceptBackKey(true);
}

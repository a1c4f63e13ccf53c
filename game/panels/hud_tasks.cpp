/*
 * Runs a task list that folds in and out of a HUD panel. Unfold only starts the "Push" animation;
 * when that ends, the list becomes visible and Refresh loads the tasks. The row callbacks index
 * into tasks_, the copy taken at the last refresh on display, so what is drawn and what is tapped
 * come from the same vector. Install has to run first, since the other methods use the panel and
 * the functions it stores.
 */
#include "game/panels/hud_tasks.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/task/task_text.h"
#include "host/config_table.h"
#include "host/data/player.h"

void HudTaskList::Install(const Ref<Node>& panel, HudTasksParam param) {
  param_ = std::move(param);
  panel_ = panel;
  area_ = panel->At("slider");
  area_->setVisible(false);
  list_ = CreateList(
      area_,
      {.count = [this] { return Count(tasks_); },
       .file = "bottom_frame_task_hud_btn.ani",
       .heights = {38},
       .show = [this](int index, const Ref<Node>& row) { ShowTask(tasks_[index], row); },
       .click =
           [this](int index, const Ref<Node>& tapped) {
             if (param_.touched) param_.touched();
             const WarTaskView task = tasks_[index];
             if (tapped->buttonType() != "task" || DataPlayer.IsInGuideStatus()) return;
             if (task.state == ClaimState::Claimable) param_.claim(task.cfg->intValue("id"));
           }});
  panel_->OnAnimationEnd("Push", [this] {
    // Fold may have been called while the animation still ran; the list then has to stay hidden.
    if (!isOpen_) return;
    isShown_ = true;
    area_->setVisible(true);
    Refresh();
  });
}

void HudTaskList::Unfold() {
  isOpen_ = true;
  panel_->playAnimation("Push");
}

void HudTaskList::Fold() {
  // Clearing isShown_ too stops Refresh from rebuilding rows that are no longer visible.
  isOpen_ = isShown_ = false;
  panel_->playAnimation("Release");
  area_->setVisible(false);
}

void HudTaskList::Refresh() {
  const int count = param_.claimable();
  const Ref<Node> named = panel_->Find("btn_task"), face = named ? named : GetButtonFace(ButtonAt(panel_, "task"));
  face->At("reddot")->setVisible(count > 0);
  face->At("amount")->setString(ToText(count));
  // The dot and the count stay current even when folded; the tasks are asked for only while the
  // list shows.
  if (!isShown_) return;
  tasks_ = param_.tasks();
  list_->refresh();
}

void HudTaskList::ShowTask(const WarTaskView& task, const Ref<Node>& row) const {
  constexpr int kNameWidth = 18;
  constexpr std::uint32_t kDone = 0xa6e761ff, kOpenName = 0xffc248ff, kOpenText = 0xffffffff;
  const bool isDone = task.state == ClaimState::Claimable;
  std::string name = tr("loc_task_name_type_" + ToText(task.cfg->intValue("task_type")));
  // The progress is capped at its maximum, so 7 of 5 reads "5/5".
  if (!isDone)
    name +=
        param_.open + ToText(std::min(task.progress, task.progressMax)) + "/" + ToText(task.progressMax) + param_.close;
  if (const TextWidth width = GetStringCharCount(name, kNameWidth); width.width > kNameWidth)
    name = width.prefix + "...";
  const Ref<Node> label = row->At("frame_task/name_label"), desc = row->At("frame_task/desc_label");
  label->setString(name);
  label->setTextColor(isDone ? kDone : kOpenName);
  desc->setString(GetTaskDescById(task.cfg));
  desc->setTextColor(isDone ? kDone : kOpenText);
  row->At("frame_task/lihe_anim")->setVisible(isDone);
}

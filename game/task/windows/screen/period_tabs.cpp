/*
 * Draws the daily and the weekly tasks on one shared page and handles the taps on it. What differs
 * between the two stands in kKinds, and taskType_ picks the entry that the page shows.
 * ShowPeriodPage sets it, then draws the score with its boxes and the sorted list; a tap looks the
 * data up again before it sends a request. OnUpdate writes the countdown and, just after a reset,
 * asks the owner for new tasks. InitUI has to come first, since it sets page_.
 */
#include "game/task/windows/screen/period_tabs.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/icons/item_icon.h"
#include "game/task/task_text.h"
#include "game/task/windows/screen/task_row.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

namespace {

constexpr int kBoxes = 5;

// The differences between the two kinds.
struct Kind {
  int taskType;
  const char *look, *scoreText, *timeText;
  int boxType;  // of ct_daily_weekly_activation
  DailyWeeklyTaskRecord TaskData::* record;
  Ref<TaskRecord> (*find)(std::int64_t taskId);
  bool (*isBoxClaimed)(std::int64_t id);
};
// GetKind takes the entries by index, so daily has to stay first and weekly second.
constexpr Kind kKinds[] = {
    {SERVER_TASK_TYPE::daily, "daily", "loc_task_daily_activity", "loc_task_daily_countdown", 1, &TaskData::dailyTask,
     GetDailyTaskById, GetDailyTaskClaimedIsGet},
    {SERVER_TASK_TYPE::weekly, "weekly", "loc_task_weekly_activity", "loc_task_weekly_countdown", 2,
     &TaskData::weeklyTask, GetWeeklyTaskById, GetWeeklyTaskClaimedIsGet},
};

const Kind& GetKind(int taskType) { return kKinds[taskType == SERVER_TASK_TYPE::daily ? 0 : 1]; }

std::vector<Ref<ConfigRow>> GetBoxes(const Kind& kind) {
  std::vector<Ref<ConfigRow>> boxes = TD.getTable("ct_daily_weekly_activation").rowsInt("type", kind.boxType);
  if (boxes.size() > kBoxes) boxes.resize(kBoxes);
  return boxes;
}

// Reaching the score exactly is enough: a box at 40 opens with 40 and not with 39. A claimed box
// counts as not open, so callers have to ask isBoxClaimed to tell it from one out of reach.
bool IsBoxOpen(const Kind& kind, const ConfigRow& box) {
  return box.intValue("activation") <= (gTaskData.*kind.record).totalScore && !kind.isBoxClaimed(box.intValue("id"));
}

void ShowBox(const Kind& kind, const ConfigRow& box, const Ref<Node>& node) {
  const TaskRewards rewards = ReadTaskRewards(box);
  const Ref<Node> icon = node->At("prop_anim");
  node->At("number_label")->setString(ToText(box.intValue("activation")));
  if (!rewards.items.empty()) UpdateRewardIcon(icon, rewards.items[0]);
  if (IsBoxOpen(kind, box)) {
    icon->setSkin("effects");
    icon->playLoop("effects");
    node->playLoop("effects");
  } else {
    const bool isClaimed = kind.isBoxClaimed(box.intValue("id"));
    icon->setSkin(isClaimed ? "reward_complete" : "reward");
    icon->playAnimation("Push", 0, true);
    node->playAnimation(isClaimed ? "complete" : "idle");
  }
  NodeFlipXAdaptation(icon);
}

// The list's order: claimable, open, locked, claimed.
int GetRank(const TaskRecord& task) {
  // Claimed is tested before the lock, so a claimed task goes to the end whatever its lock says. A
  // locked task ranks 3 even if its state is claimable.
  if (task.state == TaskRecord::kClaimed) return 4;
  if (!DailyOrWeeklyTaskIsUnlock(task.taskId)) return 3;
  return task.state == TaskRecord::kUnfinished ? 2 : 1;
}

void ShowPeriodTask(const Kind& kind, std::int64_t taskId, const Ref<Node>& row) {
  const Ref<TaskRecord> task = kind.find(taskId);
  const Ref<ConfigRow> config = TD.getTable("ct_daily_weekly_task").row(taskId);
  if (!task || !config) return;
  NodeFlipXAdaptation(row);
  row->At("name_label")
      ->setString(tr("loc_task_activity", {tr("loc_task_name_type_" + ToText(config->intValue("task_type"))),
                                           config->intValue("activation")}));
  row->At("desc_label")->setString(GetTaskDescById(config));
  ShowRowRewards(row, ReadTaskRewards(*config));

  const bool isUnlocked = DailyOrWeeklyTaskIsUnlock(taskId);
  const Ref<Node> state = GetTaskStatePart(row);
  if (isUnlocked) {
    const std::int64_t target = GetTaskMaxProgressById(config);
    // Progress beyond the target is cut: 7 with a target of 5 shows as 5/5.
    ShowTaskProgress(row, std::min(task->progress, target), target);
    ShowTaskState(state, {.state = task->state, .hasWay = TaskIsShowGoToFunction(config)});
  } else {
    // The bar that is hidden here comes back through ShowTaskProgress when the row is drawn for an
    // unlocked task.
    row->At("number_label")->setString("");
    row->At("progress_bar")->setVisible(false);
    state->setSkin("wait");
    state->At("level_label")->setString(GetUnlockText(*config));
  }
}

}  // namespace

void TaskPeriodTabs::InitUI() { page_ = PanelAt(window_.root, "prop", "queren"); }

void TaskPeriodTabs::ShowPeriodPage(int taskType) {
  // Both updates below read taskType_, so it has to be set before them.
  taskType_ = taskType;
  const Kind& kind = GetKind(taskType_);
  window_.root->setSkin(kind.look);
  page_->At("activity_label")->setString(tr(kind.scoreText));
  UpdateActivation();
  UpdateDailyWeeklyTaskList();
}

// ---- The score and its boxes ----

void TaskPeriodTabs::UpdateActivation() const {
  const Kind& kind = GetKind(taskType_);
  const std::int64_t score = (gTaskData.*kind.record).totalScore;
  const std::vector<Ref<ConfigRow>> boxes = GetBoxes(kind);
  // The bar is measured against the highest box, not the sum: with boxes at 20, 60 and 100, a
  // score of 50 gives the share of 50 in 100.
  std::int64_t highest = 0;
  for (int i = 0; i < kBoxes; ++i) {
    const Ref<Node> node = GetScoreBox(i);
    node->setVisible(i < Count(boxes));
    if (i >= Count(boxes)) continue;
    ShowBox(kind, *boxes[i], node);
    highest = std::max(highest, boxes[i]->intValue("activation"));
  }
  page_->At("integral_label")->setString(ToText(score));
  ShowBar(page_->At("score_bar"), GetShare(static_cast<double>(score), static_cast<double>(highest)));
}

Ref<Node> TaskPeriodTabs::GetScoreBox(int index) const { return CellAt(page_, "box_anim", index + 1, kBoxes); }

void TaskPeriodTabs::ClickScoreBox(const Ref<Node>& button) const {
  const Kind& kind = GetKind(taskType_);
  const std::vector<Ref<ConfigRow>> boxes = GetBoxes(kind);
  // The button may lie deeper inside a box, so the loop climbs through its parents until it meets
  // the box's node. Running out of parents means that this box wasn't the one tapped.
  for (int i = 0; i < Count(boxes); ++i) {
    const Ref<Node> node = GetScoreBox(i);
    Ref<Node> above = button;
    while (above && above != node) above = above->getParent();
    if (!above) continue;
    const TaskRewards rewards = ReadTaskRewards(*boxes[i]);
    if (IsBoxOpen(kind, *boxes[i])) {
      // The type is copied at the tap, because the page may show the other tab by the time the
      // claim is answered.
      RequestScoreBox(taskType_, boxes[i]->intValue("id"),
                      window_.WhileOpen([this, taskType = taskType_] { updateBoxes_(taskType); }));
    } else if (!rewards.items.empty()) {
      ShowRewardItemView(node, rewards.items[0]);
    }
    return;
  }
}

// ---- The tasks ----

void TaskPeriodTabs::SortDailyOrWeeklyTaskList() {
  const Kind& kind = GetKind(taskType_);
  const ConfigTable& table = TD.getTable("ct_daily_weekly_task");
  const auto rank = [&](std::int64_t id) {
    const Ref<ConfigRow> row = table.row(id);
    // Pairs compare the rank first and task_order second: a claimable task with order 30, (1, 30),
    // comes before an unfinished one with order 10, (2, 10). Full ties keep the record's order.
    return std::pair(GetRank(*kind.find(id)), row ? row->intValue("task_order") : 0);
  };
  periodTasks.clear();
  for (const auto& task : (gTaskData.*kind.record).tasks) periodTasks.push_back(task->taskId);
  std::ranges::stable_sort(periodTasks, {}, rank);
}

void TaskPeriodTabs::UpdateDailyWeeklyTaskList() {
  SortDailyOrWeeklyTaskList();
  // The list is created once and kept for both tabs. Its callbacks read taskType_ and periodTasks
  // when they run, so a change of tab needs just a new sort and a refresh.
  if (!periodList) {
    periodList = CreateList(
        page_->At("slider"),
        {.count = [this] { return Count(periodTasks); },
         .file = "res_specifics_task_daily.ani",
         .heights = {52},
         .show =
             [this](int index, const Ref<Node>& row) { ShowPeriodTask(GetKind(taskType_), periodTasks[index], row); },
         .click = [this](int index, const Ref<Node>& button) { ClickPeriodTask(periodTasks[index], button); }});
  }
  periodList->refresh(true);
}

void TaskPeriodTabs::ClickPeriodTask(std::int64_t taskId, const Ref<Node>& button) const {
  const Ref<TaskRecord> task = GetKind(taskType_).find(taskId);
  const Ref<ConfigRow> config = TD.getTable("ct_daily_weekly_task").row(taskId);
  if (!task || !config) return;
  const std::string& type = button->buttonType();
  if (type == "tanchuang") ShowRewardTips(button, ReadTaskRewards(*config), GetButtonNumber(*button));
  if (type == "qianwang" && task->state == TaskRecord::kUnfinished) {
    window_.CloseAfter([config] { TaskGoToFunction(config); });
  }
  if (type == "confirm" && task->state == TaskRecord::kClaimable) {
    RequestTaskReward(taskType_, taskId, RewardPopup::Last);
  }
}

// ---- The next reset ----

// Each tab requests the new tasks in the second after its reset. When the screen is opened later, they are already
// there.
void TaskPeriodTabs::OnUpdate(int shownType) {
  constexpr std::int64_t kSecond = 1000;
  for (const Kind& kind : kKinds) {
    const std::int64_t reset = (gTaskData.*kind.record).refreshTime;
    const std::int64_t left = MillisecondsUntil(reset);
    if (reset == 0) continue;
    if (left >= 0) {
      // Both kinds share one label, so the one that doesn't show must not write to it.
      if (kind.taskType != shownType) continue;
      page_->At("time_label")->setString(tr(kind.timeText, {timeutils::FormatTimePeriod2(left / kSecond)}));
    } else if (left >= -kSecond && std::exchange(askedResets[kind.taskType], reset) != reset) {
      // Asks once per reset: the exchange notes the reset time and lets the call through if
      // another time stood there. At 400 ms past the reset the first frame asks, and the next
      // finds the same time noted. At 1500 ms past, nothing is asked or noted.
      renewTasks_();
    }
  }
}

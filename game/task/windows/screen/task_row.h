// What the lists and pages of the task screen share: rewards in a strip of cells, the progress, and the button of a
// task.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/ref.h"

class ConfigRow;
class Node;

// Items, then the player's experience in a cell of its own.
struct TaskRewards {
  std::vector<RewardEntry> items;
  std::int64_t exp = 0;

  int CountCells() const { return static_cast<int>(items.size()) + (exp > 0 ? 1 : 0); }
};
TaskRewards ReadTaskRewards(const ConfigRow& row, std::string_view column = "task_reward");

// Fills the cells of a row or page, and returns the part that holds them. That has a form for each number of cells,
// which the caller chooses: an animation or a look.
Ref<Node> ShowRewardCells(const Ref<Node>& row, const TaskRewards& rewards);
void ShowRewardTips(const Ref<Node>& button, const TaskRewards& rewards, int position);  // from 1
void ShowRowRewards(const Ref<Node>& row, const TaskRewards& rewards);

// "3/5" and the bar beside it.
void ShowTaskProgress(const Ref<Node>& row, std::int64_t progress, std::int64_t target);

// The part of a row with the button: the way there, the claim, or that it is claimed. The states are those of a
// TaskRecord.
struct TaskStateParam {
  int state = TaskRecord::kUnfinished;
  bool hasWay = true;
  const char* claimText = "loc_report_button_2";
};
Ref<Node> GetTaskStatePart(const Ref<Node>& row);
void ShowTaskState(const Ref<Node>& part, const TaskStateParam& param);
// The button that shows there; empty when none does.
Ref<Node> GetTaskButton(const Ref<Node>& part);

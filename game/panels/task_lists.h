// Lists of tasks with their rewards, a button to claim each and one to claim them all.
//
//   tasks_.Install(*this, {.tasks = GetCorpsBattleTask, .claim = [](std::int64_t taskId) { ... }, ...});
//   tasks_.Refresh();
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/panels/outcome_rewards.h"
#include "game/task/war_tasks.h"

class GUIScrollSlider;
class Node;
class WindowBase;

struct TaskListParam {
  std::function<std::vector<WarTaskView>()> tasks;
  std::function<std::vector<RewardEntry>(const WarTaskView& task)> rewards;
  std::function<std::string(const WarTaskView& task)> describe;  // absent: as tasks are described everywhere
  std::function<void(std::int64_t taskId)> claim;                // 0: all that can be claimed
  std::function<void()> unfinished;                              // a tap on the button of an unfinished task
};

// With bars, in the layout "task_reward_popup_common1.ani": one reward or two.
class TaskBarList {
 public:
  void Install(WindowBase& window, TaskListParam param);
  void Refresh(const std::string& title);  // the list stays where it is

 private:
  void ShowTask(int index, const Ref<Node>& row);

  TaskListParam param_;
  std::vector<WarTaskView> tasks_;
  Ref<GUIScrollSlider> list_;
  Ref<Node> root_;
};

// With any number of rewards, in the layout "alliancescout_activity_popup_task.ani".
class TaskRewardList {
 public:
  void Install(WindowBase& window, TaskListParam param);
  void Refresh(const std::string& title);

 private:
  void ShowTask(int index, const Ref<Node>& row);

  TaskListParam param_;
  std::vector<WarTaskView> tasks_;
  Ref<GUIScrollSlider> list_;
  Ref<Node> root_;
};

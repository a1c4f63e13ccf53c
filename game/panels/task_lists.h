// Lists of tasks with their rewards, a button to claim each and one to claim them all.
//
//   tasks_.InstallBars(*this, {.tasks = GetCorpsBattleTask, .claim = [](std::int64_t taskId) { ... }, ...});
//   tasks_.Refresh(tr("loc_corps_war_battle_task"));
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

class TaskRewardList {
 public:
  // With bars and one reward or two, in the layout "task_reward_popup_common1.ani".
  void InstallBars(WindowBase& window, TaskListParam param);
  // With any number of rewards, in the layout "alliancescout_activity_popup_task.ani".
  void InstallStrips(WindowBase& window, TaskListParam param);
  void Refresh(const std::string& title);  // an empty one keeps the title; the list stays where it is

 private:
  using ShowTask = void (*)(const TaskListParam& param, const WarTaskView& task, const Ref<Node>& row);
  void Install(WindowBase& window, TaskListParam param, const char* file, ShowTask show);
  void Click(const WarTaskView& task, const Ref<Node>& button) const;

  TaskListParam param_;
  std::vector<WarTaskView> tasks_;
  Ref<GUIScrollSlider> list_;
  Ref<Node> root_;
};

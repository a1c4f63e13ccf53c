// The tabs of the day and of the week. Both are one page: a score that claimed tasks raise, the boxes that it opens,
// and the tasks.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <utility>
#include <vector>

#include "game/task/data_task.h"

class GUIScrollSlider;
class Node;
class WindowBase;

class TaskPeriodTabs {
 public:
  // `updateBoxes` is called when a box of that type (of SERVER_TASK_TYPE) is claimed. `renewTasks` requests all tasks
  // and shows them.
  TaskPeriodTabs(WindowBase& window, std::function<void(int taskType)> updateBoxes, std::function<void()> renewTasks)
      : window_(window), updateBoxes_(std::move(updateBoxes)), renewTasks_(std::move(renewTasks)) {}

  void InitUI();
  void ShowPeriodPage(int taskType);
  void UpdateActivation() const;  // the score and its boxes
  void ClickScoreBox(const Ref<Node>& button) const;
  void OnUpdate(int shownType);  // each frame; the type of the tab that shows

 private:
  void SortDailyOrWeeklyTaskList();
  void UpdateDailyWeeklyTaskList();
  void ClickPeriodTask(std::int64_t taskId, const Ref<Node>& button) const;
  Ref<Node> GetScoreBox(int index) const;

  WindowBase& window_;
  std::function<void(int taskType)> updateBoxes_;
  std::function<void()> renewTasks_;
  Ref<Node> page_;
  int taskType_ = SERVER_TASK_TYPE::daily;  // that the page shows
  std::vector<std::int64_t> periodTasks;
  Ref<GUIScrollSlider> periodList;          // of both tabs
  std::map<int, std::int64_t> askedResets;  // by type: the reset for which the tasks were asked for
};

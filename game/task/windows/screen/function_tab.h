// The tab of the functions that the player gets to know through tasks: each has a group of them, and a box for the
// whole group.
#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "game/task/data_task.h"

class GUIScrollSlider;
class Node;
class WindowBase;

class TaskFunctionTab {
 public:
  // The function is called when a box is claimed.
  TaskFunctionTab(WindowBase& window, std::function<void()> updateBoxes)
      : window_(window), updateBoxes_(std::move(updateBoxes)) {}

  void InitUI();
  bool OnOpenWindow();  // false: there are no groups, and so no tab
  void UpdateFunctionTask();
  void FlipX() const;
  bool SelectFunction(int position);  // from 1; false: nothing changes
  void ClickFunctionBox(const Ref<Node>& button) const;

 private:
  void ShowFunctionGroups() const;
  void ShowFunctionBox() const;
  void ShowFunctionTasks();
  void ClickFunctionTask(FuncTaskEntry task, const Ref<Node>& button) const;
  int CountFinished() const;  // of the function's tasks

  WindowBase& window_;
  std::function<void()> updateBoxes_;
  Ref<Node> page_;
  std::vector<FuncGroupEntry> functionGroups;  // as they were at the opening
  std::int64_t selectedFunction = 0;
  std::vector<FuncTaskEntry> functionTasks;  // of the selected one
  Ref<GUIScrollSlider> functionList;
};

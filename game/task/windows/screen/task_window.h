// Window 500, the task screen. Only this folder includes this header; what others open it with stands in
// game/task/windows/window_500_task.h.
//
//   window_500_task.cpp  building, opening, tabs, events
//   chapter_tab.h        the current chapter, its tasks and its reward
//   period_tabs.h        the day's and the week's tasks, with the boxes that their score opens
//   function_tab.h       groups of tasks that introduce a function each
//   task_row.h           what the rows of the lists share
//
// The layout has a look for each page: chapter, wait (no chapter is left), daily, weekly, function, function_empty
// (that one is still locked).
#pragma once

#include <vector>

#include "game/task/data_task.h"
#include "game/task/windows/screen/chapter_tab.h"
#include "game/task/windows/screen/function_tab.h"
#include "game/task/windows/screen/period_tabs.h"
#include "host/ui/window.h"

class Window_Task final : public WindowBase {
 public:
  // window_500_task.cpp
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  struct Tab {
    int tabType = 0;  // of SERVER_TASK_TYPE
    const char* tabName = "";
  };

  void InitTabData();
  void UpdateUI();
  void UpdateBoxes(int tabType);  // when one is claimed; the list of that tab stays as it is
  void RenewTasks();
  void UpdateTabButtons();
  void UpdateTabButton(int position);  // from 1
  void UpdateRedPoint();
  void FlipX();
  void OnButton(const Ref<Node>& button);
  bool ShowTab(int position);  // false: it shows already
  int GetTabType() const { return tabData.at(curPageIndex - 1).tabType; }

  std::vector<Tab> tabData;  // those that are there
  int curPageIndex = 1;      // the one that shows
  TaskChapterTab chapter_{*this, [this] { return ShowTab(1); }};
  TaskPeriodTabs period_{*this, [this](int taskType) { UpdateBoxes(taskType); }, [this] { RenewTasks(); }};
  TaskFunctionTab function_{*this, [this] { UpdateBoxes(SERVER_TASK_TYPE::func); }};
};

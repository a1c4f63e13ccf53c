// The fold-out list of open tasks in the HUDs of the wars: what is done is claimed in place.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/task/war_tasks.h"

class GUIScrollSlider;
class Node;

struct HudTasksParam {
  std::function<std::vector<WarTaskView>()> tasks;  // without the claimed ones
  std::function<int()> claimable;
  std::function<void(std::int64_t taskId)> claim;
  std::function<void()> touched;          // called first, at any tap on a row; may be empty
  std::string open = "（", close = "）";  // around the progress
};

class HudTaskList {
 public:
  // The panel unfolds with its animation "Push" and folds with "Release". It holds the list's "slider". The dot and the
  // count are in its "btn_task" or, if it has none, in the face of its button "task".
  void Install(const Ref<Node>& panel, HudTasksParam param);
  void Unfold();
  void Fold();
  void Toggle() { isOpen_ ? Fold() : Unfold(); }
  void Refresh();  // the count, and the list when it shows

 private:
  void ShowTask(const WarTaskView& task, const Ref<Node>& row) const;

  HudTasksParam param_;
  Ref<Node> panel_, area_;
  Ref<GUIScrollSlider> list_;
  std::vector<WarTaskView> tasks_;
  bool isOpen_ = false, isShown_ = false;
};

// The tasks: what can be claimed, then the next few things to do. The player can fold them away. If he does nothing for
// a while in his city, an arrow points at them.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "host/ui/scroll_slider.h"

struct HUDTask {
  int taskType = 0;  // of HUDTaskType
  std::int64_t taskId = 0;
  std::int64_t chapterId = 0;  // these two for the chapter's reward
  int subTaskCount = 0;
};

class PreviewTaskList {
 public:
  void InitUI(const Ref<Node>& panel, std::function<void()> update);  // `update` is called when it has unfolded
  void OnOpenWindow(bool isShown, bool isForceNotFlipX);
  const Ref<Node>& GetPanel() const { return panel_; }
  void UpdateTaskList(bool isKeepPosition);
  void FoldTasks();

  void UpdateIdleGuide(std::int64_t curTime, bool isFlipX);  // each frame
  void ResettingIdleGuideTime();                             // the player does something

 private:
  void prepareTaskList();
  void AddTasks(int taskType, std::vector<std::int64_t> taskIds, std::size_t most);
  void PaintTask(const HUDTask& task, const Ref<Node>& row) const;

  Ref<Node> panel_;
  bool isOpenTask = true;
  bool isForceNotFlipX_ = false;
  std::vector<HUDTask> taskList;
  Ref<GUIScrollSlider> taskSlider;  // built when it shows for the first time
  Ref<Node> idleGuideItem;          // its first row
  double idlePatience_ = 0;         // seconds until the arrow shows; 0: it never does
  std::int64_t idleTime = 0;        // the second in which the player did something last
};

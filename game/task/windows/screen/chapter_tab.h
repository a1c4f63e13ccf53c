// The tab of the current chapter: its tasks, and the reward for all of them. The guide may point at one of the tasks:
// until that ends, no button outside the lists responds.
#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class FocusLayer;
class GUIScrollSlider;
class Node;
class WindowBase;

class TaskChapterTab {
 public:
  // The function brings the tab to the front; false when it is there already.
  TaskChapterTab(WindowBase& window, std::function<bool()> select) : window_(window), select_(std::move(select)) {}

  void InitUI();
  void OnOpenWindow();
  void ShowChapterPage();
  void FlipX() const;
  void ShowChapterRewardTips(const Ref<Node>& button) const;
  void ClaimChapter() const;

  // ---- The guide ----
  bool IsLocked(const Ref<Node>& button) const;  // the guide points elsewhere
  void FocusChapterTask(int position);           // from 1
  void FollowFocusedTask();                      // after each change of the tasks
  void OnUpdate();                               // each frame
  void OnGuideEnd();

 private:
  void UpdateChapterTaskInfo(const ConfigRow& chapter);
  void SortChapterTaskList();
  void UpdateChapterSubTaskList();
  void ClickChapterTask(std::int64_t taskId, const Ref<Node>& button);
  Ref<Node> FindChapterButton(int position) const;  // from 1; empty when its row doesn't show one
  void EndFocus();

  WindowBase& window_;
  std::function<bool()> select_;
  Ref<Node> page_;
  std::vector<std::int64_t> chapterTasks;
  Ref<GUIScrollSlider> chapterList;
  Ref<FocusLayer> focusLayer;  // while the guide points at a task
  std::int64_t focusedTask = 0;
};

// Window 215 lies beside the HUD: the tasks that can be claimed or done next, a row of quick entries, and the strip on
// which the server's news run. The city and the maps have one each. Only this folder includes this header.
//
//   window_215_task_preview.cpp  building, opening, buttons, events
//   task_list.cpp                the tasks
//   idle_hours.cpp               an arrow for idle players
//
// In the layout everything stands in "left_center", at the edge of the screen:
//
//   task_panel                        folds away; holds the list
//   a part with a button "task"       opens the task screen: btn_task, icon, reddot, amount
//   five with a button "kuaijie"      the quick entries, with the same parts
//   one with a button "btn"           the news: the button switches them, strip shows them
#pragma once

#include <cstdint>
#include <vector>

#include "game/task/windows/preview/news.h"
#include "game/task/windows/preview/quick_entries.h"
#include "host/ui/focus_layer.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

enum HUDTaskType {
  HUDChapterTask = 1,        // the reward of the whole chapter
  HUDCompleteChapteSubTask,  // from here on they can be claimed
  HUDCompleteDailyTask,
  HUDCompleteWeeklyTask,
  HUDNotCompleteChapteSubTask,  // and these have to be done
  HUDNotCompleteDailyTask,
  HUDNotCompleteWeeklyTask,
};

struct HUDTask {
  int taskType = 0;  // of HUDTaskType
  std::int64_t taskId = 0;
  std::int64_t chapterId = 0;  // these two for the chapter's reward
  int subTaskCount = 0;
};

class WindowTaskPreview final : public WindowBase {
 public:
  // window_215_task_preview.cpp
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void UpdateUI();
  void UpdateTask(bool isKeepPosition = false);
  void UpdateTaskRedPoint();

 private:
  void FlipX();
  void OnButton(const Ref<Node>& button);
  void FoldTasks();
  void OpenTasks();
  void PointAgain();
  void PlayUnlockStartEff();

  Ref<Node> left_center, task_panel, task_anim;
  int curSceneType = 0;  // of SCENE_TYPE
  bool isOpenTask = true;
  int shownLoads = 0;  // gTaskData.loads when the tasks were painted
  bool isForceNotFlipX = false, isFlipX = false;
  Ref<FocusLayer> focusLayer;     // while the guide points at the task button, the others don't respond
  Ref<FocusLayer> followedGuide;  // that the last tap on that button followed
  Ref<Node> funcUnlockEff;        // flies to what was unlocked

  // ---- The list ----

  // task_list.cpp
  void UpdateTaskList(bool isKeepPosition);
  void prepareTaskList();
  void AddTasks(int taskType, std::vector<std::int64_t> taskIds, std::size_t most);
  void PaintTask(const HUDTask& task, const Ref<Node>& row);
  void ClickTask(const HUDTask& task);
  void DrawChapterReward();
  void DrawTaskReward(int serverTaskType, std::int64_t taskId);

  std::vector<HUDTask> taskList;
  Ref<GUIScrollSlider> taskSlider;  // built when it shows for the first time

  const PreviewQuickEntries entries_{*this};
  PreviewNews news_;

  // ---- What runs by itself ----

  // idle_hours.cpp
  void OnUpdate(double delta);
  void UpdateIdleGuide(std::int64_t curTime);
  void ResettingIdleGuideTime();

  double idlePatience = 0;    // seconds until the arrow shows; 0: it never does
  std::int64_t idleTime = 0;  // the second in which the player did something last
  Ref<Node> idleGuideItem;    // the first row of the list
};

// Window 500, the task screen. Each tab is a part with a header of its own; the day and the week share one.
//
// The layout has a look for each page: chapter, wait (no chapter is left), daily, weekly, function, function_empty
// (that one is still locked).
#include "game/task/windows/window_500_task.h"

#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/common/while_shown.h"
#include "game/player/func_unlock.h"
#include "game/task/data_task.h"
#include "game/task/windows/screen/chapter_tab.h"
#include "game/task/windows/screen/function_tab.h"
#include "game/task/windows/screen/period_tabs.h"
#include "host/commands.h"
#include "host/ui/window.h"

using namespace EVENT_TYPE;

namespace {

// The layout has this many tab buttons. Fewer tabs may be there, so UpdateTabButtons goes through
// all four to hide the rest.
constexpr int kTabs = 4;

// Owns the three tab parts and decides which of them shows. Button taps and events arrive here and
// are passed on to the parts, which call back through the functions given to them. Positions count
// from 1 in tabData, which is filled at each opening, so a position has no fixed tab type.
class Window_Task final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  struct Tab {
    int tabType = 0;  // of SERVER_TASK_TYPE
    const char* tabName = "";
  };

  void InitTabData();
  // tabData has to be filled before this is called, since at() throws on an empty vector.
  int GetTabType() const { return tabData.at(curPageIndex - 1).tabType; }
  void UpdateUI();
  bool ShowTab(int position);     // from 1; false: it shows already
  void UpdateBoxes(int tabType);  // one of that tab is claimed
  void RenewTasks();
  void UpdateTabButtons();
  void UpdateTabButton(int position);
  void UpdateRedPoint();
  void FlipX();
  void OnButton(const Ref<Node>& button);

  std::vector<Tab> tabData;  // those that are there; the chapter's is the first
  int curPageIndex = 1;      // the one that shows

  TaskChapterTab chapter_{*this, [this] { return ShowTab(1); }};
  TaskPeriodTabs period_{*this, [this](int taskType) { UpdateBoxes(taskType); }, [this] { RenewTasks(); }};
  TaskFunctionTab function_{*this, [this] { UpdateBoxes(SERVER_TASK_TYPE::func); }};
};

void Window_Task::InitUI() {
  InitPopup("ui_task_chapter.ani", Size{620, 304});
  chapter_.InitUI();
  period_.InitUI();
  function_.InitUI();
  ClickBoundBox.x -= 3;
  ClickBoundBox.y -= 7;
  SetNeedMask(true);
  root->OnAnimationEnd("Push", [] { PostEvent(e_event_trigger_event_enter_task_ui); });
  root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
    if (event == YXButtonEventClick) return OnButton(button);
    const bool isReleased = event == YXButtonEventTouchUpInside || event == YXButtonEventTouchUpOutside;
    // A release inside or outside the tab sets its face again from curPageIndex, also when no
    // click follows.
    if (isReleased && button->buttonType() == "xuanze") UpdateTabButton(GetButtonNumber(*button));
  };
  callbackOnUpdate = [this](double) {
    period_.OnUpdate(GetTabType());
    chapter_.OnUpdate();
  };
}

void Window_Task::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  chapter_.OnOpenWindow();
  root->playAnimation("Push");
  const auto asked = ReadParam<TaskScreenParam>(param);
  // The tabs have to be known before the page is chosen, because the wanted position is checked
  // against their number.
  InitTabData();
  curPageIndex = asked->pageIndex.value_or(1);
  // The function tab is the last one when it is there, so its position equals the number of tabs.
  if (asked->openViewName == "func" && tabData.back().tabType == SERVER_TASK_TYPE::func) curPageIndex = Count(tabData);
  // A position without a tab falls back to the chapter: 3 becomes 1 when just the chapter is
  // there.
  if (curPageIndex < 1 || curPageIndex > Count(tabData)) curPageIndex = 1;
  UpdateUI();
}

void Window_Task::InitTabData() {
  tabData = {{SERVER_TASK_TYPE::chapter, "loc_task_chapter"}};
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::dailyAndWeekTask)) {
    tabData.push_back({SERVER_TASK_TYPE::daily, "loc_task_daily"});
    tabData.push_back({SERVER_TASK_TYPE::weekly, "loc_task_weekly"});
  }
  // This has to stay the last push, as OnOpenWindow looks for the function tab at the back.
  // Without the daily and weekly tabs it stands at position 2, not 4.
  if (function_.OnOpenWindow()) tabData.push_back({SERVER_TASK_TYPE::func, "loc_function_task"});
}

void Window_Task::UpdateUI() {
  switch (GetTabType()) {
    case SERVER_TASK_TYPE::chapter: chapter_.ShowChapterPage(); break;
    case SERVER_TASK_TYPE::func: function_.UpdateFunctionTask(); break;
    default: period_.ShowPeriodPage(GetTabType()); break;
  }
  UpdateTabButtons();
  UpdateRedPoint();
  FlipX();
}

bool Window_Task::ShowTab(int position) {
  // The position isn't checked against tabData here, so callers have to pass one that is there.
  if (position == curPageIndex) return false;
  curPageIndex = position;
  UpdateUI();
  return true;
}

void Window_Task::UpdateBoxes(int tabType) {
  UpdateRedPoint();
  // The player may have changed tabs since the claim was sent. The red points are updated in that
  // case too, but the page that shows now is left alone.
  if (GetTabType() != tabType) return;
  tabType == SERVER_TASK_TYPE::func ? function_.UpdateFunctionTask() : period_.UpdateActivation();
}

void Window_Task::RenewTasks() {
  // The answer redraws the tab that shows by then, which may differ from the one at the request.
  requestTaskData(WhileShown(this, [](Window_Task& window) { window.UpdateUI(); }));
}

void Window_Task::UpdateTabButtons() {
  for (int position = 1; position <= kTabs; ++position) UpdateTabButton(position);
}

void Window_Task::UpdateTabButton(int position) {
  const bool isThere = position <= Count(tabData);
  const Ref<Node> tab = ButtonAt(root, "xuanze", position), face = GetButtonFace(tab);
  ShowButton(tab, isThere);
  if (!isThere) return;
  face->playAnimation("Push", position == curPageIndex ? -1 : 0, true);
  SetButtonText(tab, tr(tabData[position - 1].tabName));
  NodeFlipXAdaptation(face);
}

void Window_Task::UpdateRedPoint() {
  for (int position = 1; position <= Count(tabData); ++position) {
    const Ref<Node> mark = GetButtonMark(ButtonAt(root, "xuanze", position));
    const int count = GetTaskRedPointByIndex(tabData[position - 1].tabType);
    mark->setVisible(count > 0);
    mark->At("num")->setString(ToText(count));
  }
}

void Window_Task::FlipX() {
  NodeFlipXAdaptation(root);
  chapter_.FlipX();
  function_.FlipX();
}

void Window_Task::OnButton(const Ref<Node>& button) {
  // This comes before the button types are read, so a locked button does nothing at all, whichever
  // type it has.
  if (chapter_.IsLocked(button)) {
    logger.debug("Window_Task 新手引导中不可点击");
    return;
  }
  const std::string& type = button->buttonType();
  const int number = GetButtonNumber(*button);
  if (type == "guanbi") GoBack();
  // ShowTab gives false for the tab that shows already. Then just its button is drawn again,
  // without rebuilding the page.
  if (type == "xuanze" && number >= 1 && number <= Count(tabData) && !ShowTab(number)) UpdateTabButton(number);
  if (type == "tanchuang") chapter_.ShowChapterRewardTips(button);
  if (type == "queren") chapter_.ClaimChapter();
  if (type == "prop") period_.ClickScoreBox(button);
  if (type == "gongneng" && function_.SelectFunction(number)) UpdateTabButtons();
  if (type == "function") function_.ClickFunctionBox(button);
}

bool Window_Task::OnDoEvent(const Event& event) {
  if (event.GetEvent() == e_event_type_task_updated) {
    // The page is redrawn from the new data first, and the chapter follows its focused task after
    // that.
    UpdateUI();
    chapter_.FollowFocusedTask();
  }
  if (event.GetEvent() == e_event_trigger_action_guide_end) chapter_.OnGuideEnd();
  if (const auto* focus = event.As<event_trigger_action_focus_chapter_task_button>()) {
    chapter_.FocusChapterTask(focus->m_taskIdx);
  }
  return true;
}

// The class is in an unnamed namespace and can't be named elsewhere; this object registers it
// under the number by which other code opens it.
const RegisterWindow<Window_Task> kTask(TaskScreenParam::kWindow);

}  // namespace

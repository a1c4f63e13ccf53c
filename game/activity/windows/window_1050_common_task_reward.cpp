/*
 * Shows the task list that an activity page shares with this window and claims its rewards.
 * GetTasks converts the shared rows afresh whenever the strips ask for them, so a change to the
 * list appears with the next Show. Claim sends the request, marks the shared rows when it calls
 * back, sorts them and repaints.
 */
#include "game/activity/windows/window_1050_common_task_reward.h"

#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/panels/task_lists.h"
#include "host/config_table.h"

namespace {

class WindowCommonTaskReward : public WindowBase {
 public:
  void InitUI() override {
    tasks_.InstallStrips(
        *this, {.tasks = [this] { return GetTasks(); },
                .rewards = [](const WarTaskView& task) { return GetRewardListByCfg(task.cfg); },
                .describe = [this](const WarTaskView& task) { return tr(param_.taskDescKey, {task.progressMax}); },
                .claim = [this](std::int64_t taskId) { Claim(taskId); },
                .unfinished = [] { OpenPayShopView(); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CommonTaskRewardParam>(param);
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    // Either event repaints from the shared list; nothing is fetched here.
    if (event.GetEvent() == EVENT_TYPE::e_event_activity_reward_update ||
        event.GetEvent() == EVENT_TYPE::e_event_type_activity_red_point_update) {
      Show();
    }
    return true;
  }

 private:
  void Show() { tasks_.Refresh(tr(param_.titleKey)); }

  std::vector<WarTaskView> GetTasks() const {
    std::vector<WarTaskView> tasks;
    // A page without a list gets an empty window.
    if (!param_.taskList) return tasks;
    for (const ActivityRewardRow& row : *param_.taskList) {
      tasks.push_back({.cfg = row.cfg,
                       .state = row.state,
                       .progress = static_cast<std::int64_t>(row.progress),
                       .progressMax = static_cast<std::int64_t>(row.progressMax)});
    }
    return tasks;
  }

  // Task id 0 stands for claiming everything at once; other ids name a single task.
  void Claim(std::int64_t taskId) {
    ActivityTaskRewardRequest request{.actId = param_.actId};
    if (taskId == 0) {
      request.allClaim = true;
    } else {
      request.id = taskId;
    }
    // The callback holds the shared list itself, so the page's rows are marked even if this window
    // has closed; only the repainting is bound to the window.
    RequestGetReward(request, [taskId, tasks = param_.taskList, show = WhileOpen([this] { Show(); })](auto&&...) {
      for (ActivityRewardRow& task : *tasks) {
        const bool isIt = taskId == 0 || task.cfg->intValue("id") == taskId;
        // Rows that can't be claimed keep their state. If tasks 1 and 3 are claimable and 2 is
        // unfinished, claiming everything marks 1 and 3.
        if (isIt && task.state == ClaimState::Claimable) {
          task.state = ClaimState::Claimed;
        }
      }
      // Sorting has to follow the marking, as it goes by the new states.
      SortByState(*tasks);
      show();
    });
  }

  CommonTaskRewardParam param_;
  TaskRewardList tasks_;
};

const RegisterWindow<WindowCommonTaskReward> kCommonTaskReward(CommonTaskRewardParam::kWindow);

}  // namespace

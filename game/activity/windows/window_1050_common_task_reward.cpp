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
    tasks_.Install(*this,
                   {.tasks = [this] { return param_.taskList ? *param_.taskList : std::vector<WarTaskView>(); },
                    .rewards = [](const WarTaskView& task) { return GetRewardListByCfg(task.cfg); },
                    .describe = [this](const WarTaskView& task) { return tr(param_.taskDescKey, {task.progressMax}); },
                    .claim = [this](std::int64_t taskId) { Claim(taskId); },
                    .unfinished = [] { OpenPayShopView(); }});
  }

  int OnGetWindowType() const override { return 1050; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CommonTaskRewardParam>(param);
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_activity_reward_update ||
        event.GetEvent() == EVENT_TYPE::e_event_type_activity_red_point_update) {
      Show();
    }
    return true;
  }

 private:
  void Show() { tasks_.Refresh(tr(param_.titleKey)); }

  void Claim(std::int64_t taskId) {
    ActivityTaskRewardRequest request{.actId = param_.actId};
    if (taskId == 0) {
      request.allClaim = true;
    } else {
      request.id = taskId;
    }
    RequestGetReward(request,
                     [taskId, tasks = param_.taskList, show = WhileOpen([this] { Show(); })](auto&&...) mutable {
                       for (WarTaskView& task : *tasks) {
                         const bool isIt = taskId == 0 || task.cfg->intValue("id") == taskId;
                         if (isIt && task.state == kWarTaskClaimable) task.state = kWarTaskClaimed;
                       }
                       SortWarTasks(*tasks);
                       show();
                     });
  }

  CommonTaskRewardParam param_;
  TaskRewardList tasks_;
};

const RegisterWindow<WindowCommonTaskReward> kCommonTaskReward(1050);

}  // namespace

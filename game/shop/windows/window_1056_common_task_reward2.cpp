/*
 * Lists advert rewards and claims one or all of them. The window works on its own copy of the list
 * in param_. When a claim is answered, the claimed ids go into the cached shop first and then, if
 * the window is still open, into the copy, which is sorted and shown again.
 */
#include "game/shop/windows/window_1056_common_task_reward2.h"

#include "game/activity/config/config_activity_model.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/panels/task_lists.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowCommonTaskReward2 : public WindowBase {
 public:
  void InitUI() override {
    tasks_.InstallStrips(
        *this, {.tasks = [this] { return param_.taskList; },
                .rewards = [](const WarTaskView& task) { return GetRewardListByCfg2(task.cfg->strValue("rewards")); },
                .describe = [this](const WarTaskView& task) { return tr(param_.taskDescKey, {task.progressMax}); },
                .claim = [this](std::int64_t taskId) { Claim(taskId); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Must be set before Show: the functions installed in InitUI read the list and the text keys
    // from param_.
    param_ = *ReadParam<TaskRewardListParam>(param);
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_activity_reward_update:
      case EVENT_TYPE::e_event_type_activity_red_point_update: Show(); break;
    }
    return true;
  }

  // The shop below shows what is next.
  void OnClose() override { PostEvent(EVENT_TYPE::e_event_type_shop_update); }

 private:
  void Show() { tasks_.Refresh(tr(param_.titleKey)); }

  // 0: all that wait.
  void Claim(std::int64_t taskId) {
    std::vector<std::int64_t> claimed;
    for (const AdvertRewardEntry& entry : param_.taskList) {
      const std::int64_t id = entry.cfg->intValue("id");
      // The ids are settled before sending, so that the answer marks what was claimable then. With
      // rewards 1 and 2 claimable and 3 not, taskId 0 gives 1 and 2, and taskId 2 gives just 2.
      if (entry.state == ClaimState::Claimable && (taskId == 0 || taskId == id)) claimed.push_back(id);
    }
    RequestAccumulateReceive(taskId, [claimed, mark = WhileOpen([this, claimed] { MarkClaimed(claimed); })] {
      // Done even if the window has closed meanwhile, as the reward is claimed all the same; mark
      // alone is tied to the open window, because it touches its members.
      if (const auto shop = FindRecord(gShopData.shopCache, ShopType::AdShop)) {
        shop->adClaimed.insert(shop->adClaimed.end(), claimed.begin(), claimed.end());
      }
      mark();
    });
  }

  void MarkClaimed(const std::vector<std::int64_t>& claimed) {
    for (AdvertRewardEntry& entry : param_.taskList) {
      if (Holds(claimed, entry.cfg->intValue("id"))) entry.state = ClaimState::Claimed;
    }
    // Claimed entries have changed their state, and the order depends on it.
    SortWarTasks(param_.taskList);
    Show();
  }

  TaskRewardListParam param_;
  TaskRewardList tasks_;
};

const RegisterWindow<WindowCommonTaskReward2> kCommonTaskReward2(TaskRewardListParam::kWindow);

}  // namespace

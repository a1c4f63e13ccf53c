// The table war's tasks.
#include "game/activity/config/config_activity_model.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/while_shown.h"
#include "game/corps_card/data_corps_card.h"
#include "game/panels/task_lists.h"
#include "host/config_table.h"

namespace {

// Puts the contribution in front of the configured rewards, if it is above 0. The task must have
// its cfg, which is dereferenced here.
std::vector<RewardEntry> GetRewards(const WarTaskView& task) {
  std::vector<RewardEntry> rewards = GetRewardListByCfg(task.cfg);
  if (task.cfg->intValue("single_contribution") > 0) rewards.insert(rewards.begin(), GetContributionReward(*task.cfg));
  return rewards;
}

class WindowCorpsCardTaskReward : public WindowBase {
 public:
  void InitUI() override {
    tasks_.InstallStrips(
        *this, {.tasks = GetCorpsCardTask, .rewards = GetRewards, .claim = [this](std::int64_t taskId) {
                  // A claim redraws the list only when its reply comes. WhileShown passes the
                  // window in, so the inner callback holds no pointer of its own.
                  RequestTaskReward(taskId, WhileShown(this, [](auto& window) { window.Show(); }));
                }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Show();
  }

 private:
  // Serves both the opening and the redraw after a claim.
  void Show() { tasks_.Refresh(tr("loc_corps_war_battle_task")); }

  TaskRewardList tasks_;
};

const RegisterWindow<WindowCorpsCardTaskReward> kTasks(1115);

}  // namespace

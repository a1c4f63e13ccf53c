// The scrum war's tasks that are still open.
#include "game/activity/config/config_activity_model.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/panels/task_lists.h"
#include "host/config_table.h"

namespace {

// The contribution, and the first item.
std::vector<RewardEntry> GetRewards(const WarTaskView& task) {
  // The contribution is added without looking at its amount, so the list is never empty.
  std::vector<RewardEntry> rewards{GetContributionReward(*task.cfg)};
  if (const std::string& items = task.cfg->strValue("item_reward"); !items.empty()) {
    // Takes the front of the parsed list, so a text that isn't empty must yield at least one
    // entry.
    rewards.push_back(GetRewardListByCfg2(items).front());
    // Applies to the item just added; the contribution keeps its own skin.
    rewards.back().skin = "reward";
  }
  return rewards;
}

// TaskRewardList does the drawing and gets three callbacks: one for the open tasks, one for their
// rewards and one to claim. Claiming changes nothing here; the list is drawn again when an update
// event arrives.
class WindowCorpsBattleTask : public WindowBase {
 public:
  void InitUI() override {
    // The server's next update of the player takes claimed tasks from the list.
    tasks_.InstallBars(*this, {.tasks = [] { return gCorpsBattle4Data.GetTaskShow(); },
                               .rewards = GetRewards,
                               .claim = [](std::int64_t taskId) { RequestCorpsBat4ReciveTaskReward(taskId); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    // Either update may change the tasks, so both lead to a full refresh.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_battle4_update_alliance ||
        event.GetEvent() == EVENT_TYPE::e_event_type_corps_battle4_update_player) {
      Show();
    }
    return true;
  }

 private:
  // Sets the title along with the list, both at opening and after each update.
  void Show() { tasks_.Refresh(tr("loc_corps_war_battle_task")); }

  TaskRewardList tasks_;
};

const RegisterWindow<WindowCorpsBattleTask> kTasks(1207);

}  // namespace

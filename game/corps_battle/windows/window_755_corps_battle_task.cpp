// The legion war's tasks.
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/while_shown.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/panels/task_lists.h"
#include "game/task/data_task.h"
#include "host/config_table.h"

namespace {

// Marks as claimed what could be claimed when the player asked for it.
void MarkClaimed(const std::vector<WarTaskView>& shown, std::int64_t taskId) {
  // One call updates the store for the whole batch, so claiming several tasks causes a single
  // update; with no match the list is empty.
  std::vector<Ref<TaskRecord>> claimed;
  for (const WarTaskView& task : shown) {
    const std::int64_t id = task.cfg->intValue("id");
    // A taskId of 0 stands for every claimable task. With taskId 7, task 7 alone passes, and only
    // if it was Claimable in the list handed in.
    if (task.state != ClaimState::Claimable || (taskId != 0 && taskId != id)) continue;
    claimed.push_back(MakeRef(TaskRecord{id, TaskRecord::kClaimed, task.progress}));
  }
  UpdateCorpsBattleTask(claimed);
}

// TaskRewardList does the drawing; this class supplies the tasks, their rewards, the claim and a
// title that follows the war's stage.
class WindowCorpsBattleTask : public WindowBase {
 public:
  void InitUI() override {
    tasks_.InstallBars(
        *this,
        {.tasks = GetCorpsBattleTask,
         .rewards = [](const WarTaskView& task) { return std::vector{GetContributionReward(*task.cfg)}; },
         .claim =
             [this](std::int64_t taskId) {
               // The task list is copied as the request goes out, so a task that becomes claimable
               // before the reply isn't marked. Only the repaint is wrapped in WhileShown; the
               // store is updated without that condition.
               RequestReciveTaskReward(taskId, [taskId, shown = GetCorpsBattleTask(),
                                                repaint = WhileShown(this, [](auto& window) { window.Show(); })] {
                 MarkClaimed(shown, taskId);
                 repaint();
               });
             }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Show();
  }

 private:
  // The normal and the crazy battle stage share one title, while stages without war tasks of their
  // own get an empty one.
  void Show() {
    switch (gCorpsBattleData.stage) {
      case CorpsBattleStage::Stage_Battle_PrePare: return tasks_.Refresh(tr("loc_corps_war_prepare_task"));
      case CorpsBattleStage::Stage_Battle_Start:
      case CorpsBattleStage::Stage_Battle_Crazy: return tasks_.Refresh(tr("loc_corps_war_battle_task"));
      default: return tasks_.Refresh("");
    }
  }

  TaskRewardList tasks_;
};

const RegisterWindow<WindowCorpsBattleTask> kTasks(755);

}  // namespace

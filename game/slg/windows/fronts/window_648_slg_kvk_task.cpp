// The tasks on the map of several servers: the player's own part and that of his alliance.
#include <algorithm>
#include <map>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/while_shown.h"
#include "game/icons/item_icon.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/task/data_task.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

constexpr std::int64_t kScore = 7;  // the resource code of the war's own score

// Fills one numbered line of a task row, with the target from para2 for the player or para3 for
// the alliance. A score of 30 out of 120 gives a share of 0.25; the casts matter, as whole numbers
// would give 0. At 150 out of 120 the bar stops at full while the label still reads "150/120". A
// target of zero or less counts as reached.
void ShowProgress(const Ref<Node>& row, const std::string& number, const ConfigRow& task, bool isAlliance,
                  std::int64_t score) {
  constexpr double kFull = 330;
  const std::int64_t target = task.intValue(isAlliance ? "para3" : "para2");
  const double share = target > 0 ? std::clamp(static_cast<double>(score) / static_cast<double>(target), 0.0, 1.0) : 1;
  row->At("task_label" + number)->setString(GetSLGKVKTaskDesc(task, isAlliance));
  row->At("progress_label" + number)->setString(ToText(score) + "/" + ToText(target));
  ShowBar(row->At("progress_bar" + number), kFull, share);
}

// Drawing a row and clicking on a reward both build this list anew, so its order must not depend
// on anything but the task: the configured rewards first, then the score if there is one. The skin
// is set last so that the score gets it too.
std::vector<RewardEntry> GetRewards(const ConfigRow& task) {
  auto rewards = GetRewardListByCfg2(task.strValue("task_reward"));
  if (const std::int64_t score = task.intValue("task_score"); score > 0) {
    rewards.push_back({.rewardId = kScore, .rewardCount = score});
  }
  for (RewardEntry& reward : rewards) reward.skin = "reward";
  return rewards;
}

// The window works on copies of the tasks and scores, taken when it opens and after a claim. Rows
// and clicks both read these copies, so an index means the same task for both. Each task needs its
// kvkTaskCfg, which is used without a test.
class WindowSLGKVKTask : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_task_corps_kvk.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_task"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(tasks_); },
         .file = "popup_task_corps_kvk_res_btn.ani",
         .heights = {86},
         .show = [this](int index, const Ref<Node>& row) { ShowTask(tasks_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               const SLGKVKTaskEntry& task = tasks_[index];
               if (button->buttonType() == "lingqu") return Act(task);
               const auto rewards = GetRewards(*task.kvkTaskCfg);
               const int reward = GetButtonNumber(*button);
               // Buttons count from 1 and the list from 0, so button 2 shows rewards[1]. A number
               // beyond the rewards of this task is ignored.
               if (button->buttonType() == "item" && reward >= 1 && reward <= std::ssize(rewards)) {
                 ShowRewardItemView(GetButtonFace(button), rewards[reward - 1]);
               }
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI();
  }

 private:
  // Scores that arrive in the meantime wait for the next claim, so that no row moves away from under the finger.
  void UpdateUI() {
    // All three are copied together, so that a task's state and its scores come from the same
    // moment.
    tasks_ = gSLGData.kvkTaskData;
    ownScores_ = gSLGData.kvkTaskSelfScoreMap;
    alliScores_ = gSLGData.kvkTaskAlliScoreMap;
    list_->refresh(true);
  }

  void ShowTask(const SLGKVKTaskEntry& task, const Ref<Node>& row) const {
    const ConfigRow& cfg = *task.kvkTaskCfg;
    const std::int64_t group = cfg.intValue("group");
    // A task without a target for the player has only the alliance's line, and the row then takes
    // a skin of its own.
    const bool hasOwnPart = cfg.intValue("para2") > 0;
    row->setSkin(hasOwnPart ? "ordinary" : "corps");
    // Scores are kept by group, not by task: tasks of one group show the same score against their
    // own targets.
    if (hasOwnPart) ShowProgress(row, "1", cfg, false, FindRecord(ownScores_, group));
    ShowProgress(row, "2", cfg, true, FindRecord(alliScores_, group));

    const auto rewards = GetRewards(cfg);
    // The skin goes by the number of rewards, so three of them give "prop3". A reward for which
    // the layout has no slot is passed over below.
    GroupAt(row, "item")->setSkin("prop" + ToText(rewards.size()));
    for (std::size_t i = 0; i < rewards.size(); ++i) {
      if (const auto slot = FindButton(row, "item", ToText(i + 1))) UpdateRewardIcon(GetButtonFace(slot), rewards[i]);
    }

    const Ref<Node> button = ButtonAt(row, "lingqu");
    // A running task has a button only if it leads somewhere. Claimable and claimed ones always
    // show it.
    ShowButton(button, task.taskState != SLGKVKTaskEntry::kRunning || cfg.intValue("jump_type") > 0);
    // The grey look is the starting value and stays for a task whose rewards have all been
    // claimed.
    const char *look = "grey0", *label = "loc_growth_fund_state_already_get";
    if (task.taskState == SLGKVKTaskEntry::kClaimable) look = "green0", label = "loc_growth_fund_dimond_back";
    if (task.taskState == SLGKVKTaskEntry::kRunning) look = "blue0", label = "loc_task_button_goto";
    SetButtonLook(button, look);
    SetButtonText(button, tr(label));
  }

  void Act(const SLGKVKTaskEntry& task) {
    // A claimed task still shows its button, so clicks on it do arrive and are dropped here.
    if (task.taskState == SLGKVKTaskEntry::kAllClaimed) return;
    const std::int64_t id = task.kvkTaskCfg->intValue("id");
    if (task.taskState == SLGKVKTaskEntry::kClaimable) {
      RequestReciveSLGKVKTaskReward(
          {gSLGData.mapId, id},
          [update = WhileShown(this, [](auto& window) { window.UpdateUI(); })](const Ref<Award>& award) {
            // Only the redraw is tied to this window. The reward is shown outside that guard, so
            // it does not depend on the window still being there.
            update();
            if (award && award->HasGoods()) ShowReward(award);
          });
    } else if (task.taskState == SLGKVKTaskEntry::kRunning) {
      TaskGoToFunction(task.kvkTaskCfg);
      GoBack();
    }
  }

  std::vector<SLGKVKTaskEntry> tasks_;
  std::map<std::int64_t, std::int64_t> ownScores_, alliScores_;  // by task group
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGKVKTask> kTasks(kWarTasksWindow);

}  // namespace

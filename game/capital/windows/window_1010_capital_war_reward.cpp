/*
 * Shows the tasks of the capital war in a scrolling list and lets the player claim what each
 * finished one pays. Opening the window rebuilds the rows: each task record is joined with its
 * config row and a claim state, then the rows are sorted. The list reads them back by index
 * through its callbacks. A claim goes to the server, and its reply changes only the state of the
 * matching row before the list is redrawn.
 */
#include "game/capital/windows/window_1010_capital_war_reward.h"

#include <algorithm>
#include <tuple>

#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_events.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/panels/reward_strip.h"
#include "game/task/task_text.h"
#include "game/task/war_tasks.h"
#include "host/config_table.h"

namespace {

class WindowCapitalWarReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reward_corps_imperialism.ani");
    root->At("title/title_label")->setString(tr("loc_activity_slg_res_war_join_reward"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rows_); },
         .file = "popup_reward_corps_imperialism_res.ani",
         .heights = {55},
         .show = [this](int index, const Ref<Node>& row) { ShowTask(rows_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "lingqu") Claim(index);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // A press on "guanbi" also gets this far after GoBack, and leaves here.
      if (button->buttonType() != "info") return;
      OpenWindow(RuleTextParam{tr("loc_intro"), tr("loc_slg_kvk2_battle_score_intro")});
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CapitalWarTasksParam>(param);
    actId_ = opened->actId;
    rows_.clear();
    for (const CapitalScoreTaskRecord& task : opened->tasks) {
      rows_.push_back({task, GetCapitalScoreCfg(task.taskId), GetTaskRewardState(task.state)});
    }
    // Sorts by the numeric value of ClaimState, then by the config's "order". A row without config
    // counts as order 0, and the stable sort leaves ties as they arrived: within one state, orders
    // 3, 1, 1 become 1, 1, 3 with the two 1s unswapped.
    std::ranges::stable_sort(rows_, {}, [](const Row& row) {
      return std::tuple(row.state, row.cfg ? row.cfg->intValue("order") : 0);
    });
    list_->refresh(true);
    root->At("info_anim")->setVisible(true);
  }

 private:
  struct Row {
    CapitalScoreTaskRecord task;
    Ref<ConfigRow> cfg;  // empty for a task that config lacks
    ClaimState state;
  };

  static void ShowTask(const Row& task, const Ref<Node>& row) {
    row->At("desc_label")->setString(task.cfg ? GetTaskDescById(task.cfg, task.task.progress) : "");
    const Ref<Node> button = ButtonAt(row, "lingqu"), face = GetButtonFace(button);
    SetButtonText(
        button, tr(task.state == ClaimState::Claimed ? "loc_growth_fund_state_already_get" : "loc_guild_gift_get"));
    // A claimed task and one not yet finished look alike here; only the button's text tells them
    // apart.
    face->setSkin(task.state == ClaimState::Claimable ? "green0_effect" : "grey0");
    if (task.state == ClaimState::Claimable) {
      face->playLoop("effect");
    } else {
      face->playAnimation("Push", 0, true);
    }
    ShowRewardStrip(
        row->At("slider"), {.rewards = GetRewardListByCfg2(task.cfg ? task.cfg->strValue("task_reward") : "")});
  }

  // The row keeps its place.
  void Claim(int index) {
    const Row& row = rows_[index];
    // A row without config has no id to send, so a press on it is ignored like one on a grey
    // button.
    if (row.state != ClaimState::Claimable || !row.cfg) return;
    RequestActivitySSTaskReward(
        {{.activityId = actId_, .id = row.cfg->intValue("id")}},
        WhileOpen([this, taskId = row.task.taskId](const ActivityAwardReply&) {
          // The row is found by task id, not by index, because reopening the window refills and
          // sorts rows_ while the request is under way.
          const auto claimed = std::ranges::find(rows_, taskId, [](const Row& shown) { return shown.task.taskId; });
          if (claimed == rows_.end()) return;
          claimed->state = ClaimState::Claimed;
          list_->refresh();
        }));
  }

  std::int64_t actId_ = 0;
  std::vector<Row> rows_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCapitalWarReward> kCapitalWarReward(CapitalWarTasksParam::kWindow);

}  // namespace

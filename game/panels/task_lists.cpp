/*
 * Shows tasks in one of two row designs that share the same list and taps. InstallBars and
 * InstallStrips each open a layout and hand their drawing function to Install, which keeps it in
 * the list's callback. Refresh fetches the tasks into tasks_, and the rows are drawn from that
 * copy. Claiming goes out through the caller's function and changes nothing here, so new states
 * appear at the next Refresh.
 */
#include "game/panels/task_lists.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/icons/item_icon.h"
#include "game/panels/reward_strip.h"
#include "game/task/task_text.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

void ShowBars(const TaskListParam& param, const WarTaskView& task, const Ref<Node>& row) {
  constexpr double kFullWidth = 252;
  row->At("name_label")->setString(tr("loc_task_name_type_" + ToText(task.cfg->intValue("task_type"))));
  row->At("desc_label")->setString(GetTaskDescById(task.cfg));
  const auto rewards = param.rewards(task);
  GroupAt(row, "item")->setSkin(rewards.size() > 1 ? "prop2" : "prop1");
  // The row has two places, numbered from 1; rewards beyond the second aren't drawn.
  for (int i = 0; i < std::min(Count(rewards), 2); ++i) UpdateRewardIcon(FaceAt(row, "item", i + 1), rewards[i]);
  // These values suit a claimable task. The other states replace them below, though a claimed one
  // keeps the label.
  const char *skin = "ordinary", *label = "loc_growth_fund_dimond_back";
  if (task.state == ClaimState::Unreached) skin = "unlocked", label = "loc_not_reach";
  if (task.state == ClaimState::Claimed) skin = "receive";
  row->setSkin(skin);
  SetButtonText(ButtonAt(row, "queren"), tr(label));
  row->At("claimed_label")->setString(tr("loc_growth_fund_state_already_get"));
  ShowBar(row->At("progress_bar"), kFullWidth,
          GetShare(static_cast<double>(task.progress), static_cast<double>(task.progressMax), 1));
  row->At("progress_label")->setString(ToText(task.progress) + " / " + ToText(task.progressMax));
}

void ShowStrip(const TaskListParam& param, const WarTaskView& task, const Ref<Node>& row) {
  row->At("desc_label")->setString(param.describe ? param.describe(task) : GetTaskDescById(task.cfg));
  row->At("progress_label")->setString(ToText(task.progress) + "/" + ToText(task.progressMax));
  row->At("claimed_label")->setString(tr("loc_shop_item_name_month_card_reward_got"));
  const Ref<Node> claim = ButtonAt(row, "lingqu"), face = GetButtonFace(claim);
  if (task.state == ClaimState::Claimable) {
    row->setSkin("ordinary");
    face->playAnimation("effect");
    face->setSkin("green0_effect");
    SetButtonText(claim, tr("loc_report_button_2"));
  } else if (task.state == ClaimState::Unreached) {
    row->setSkin("unlocked");
    face->setSkin("grey0");
    SetButtonText(claim, tr("loc_not_reach"));
  } else {
    row->setSkin("receive");
  }
  // With no icon name the whole cell is the icon. Keeping the position stops a Refresh from
  // throwing a scrolled strip back to its start.
  ShowRewardStrip(
      row->At("slider"),
      {.rewards = param.rewards(task),
       .file = "btn_package_prop_single.ani",
       .icon = "",
       .width = 50,
       .isKeepPosition = true});
}

}  // namespace

void TaskRewardList::InstallBars(WindowBase& window, TaskListParam param) {
  // Has to come first: Install looks its parts up in the layout named here.
  window.InitPopup("task_reward_popup_common1.ani");
  Install(window, std::move(param), "task_reward_popup_common1_progress_res_btn.ani", ShowBars);
}

void TaskRewardList::InstallStrips(WindowBase& window, TaskListParam param) {
  window.InitModal("alliancescout_activity_popup_task.ani");
  Install(window, std::move(param), "recur_activity_popup_task_res.ani", ShowStrip);
}

void TaskRewardList::Install(WindowBase& window, TaskListParam param, const char* file, ShowTask show) {
  param_ = std::move(param);
  root_ = window.root;
  root_->At("title/title_label")->setString("");
  SetButtonText(ButtonAt(root_, "yijian"), tr("loc_claim_all"));
  root_->OnClick([this, &window](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") window.GoBack();
    // Asks for the tasks anew, as tasks_ may be older than the tap.
    if (button->buttonType() == "yijian" && CountClaimableTasks(param_.tasks()) > 0) param_.claim(0);
  });
  // Click gets a copy of its task, because claim may lead to a Refresh that replaces tasks_ while
  // Click still reads from it.
  list_ = CreateList(
      root_->At("slider"),
      {.count = [this] { return Count(tasks_); },
       .file = file,
       .heights = {72},
       .show = [this, show](int index, const Ref<Node>& row) { show(param_, tasks_[index], row); },
       .click = [this](int index, const Ref<Node>& button) { Click(WarTaskView(tasks_[index]), button); }});
}

void TaskRewardList::Refresh(const std::string& title) {
  tasks_ = param_.tasks();
  if (!title.empty()) root_->At("title/title_label")->setString(title);
  // This changes just the look; the button's handler checks for claimable tasks itself.
  SetButtonLook(ButtonAt(root_, "yijian"), CountClaimableTasks(tasks_) > 0 ? "green_xc1" : "grey_xc1");
  list_->refresh();
}

void TaskRewardList::Click(const WarTaskView& task, const Ref<Node>& button) const {
  const std::string& type = button->buttonType();
  // The claim button is "queren" in rows with bars and "lingqu" in rows with strips. For a claimed
  // task neither condition below holds, so the tap does nothing.
  if (type == "queren" || type == "lingqu") {
    if (task.state == ClaimState::Claimable) param_.claim(task.cfg->intValue("id"));
    if (task.state == ClaimState::Unreached && param_.unfinished) param_.unfinished();
  }
  if (type == "item") {
    const auto rewards = param_.rewards(task);
    // A number below 1 counts as the first place. Place 2 opens rewards[1], and a place past the
    // end does nothing.
    const int place = std::max(GetButtonNumber(*button), 1);
    if (place <= Count(rewards)) ShowRewardItemView(GetButtonFace(button), rewards[place - 1]);
  }
}

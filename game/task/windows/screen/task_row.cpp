/*
 * Turns a config row's rewards, a task's progress and its state into the parts of a row. Rewards
 * are read once into a TaskRewards, whose order of items first and experience last gives both the
 * drawn cells and the positions of taps. The look that ShowTaskState sets is what GetTaskButton
 * later reads to find the button.
 */
#include "game/task/windows/screen/task_row.h"

#include "game/activity/config/config_activity_model.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/icons/item_icon.h"
#include "game/tips/item_tips.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

constexpr auto kRewardCell = "tanchuang";

TaskRewards ReadTaskRewards(const ConfigRow& row, std::string_view column) {
  TaskRewards rewards{.items = GetCommonRewardByCfg(row.strValue(column)), .exp = row.intValue("player_exp")};
  // Entries with ID 0 go before anything is counted, so they take up no cell and shift no tap
  // position.
  std::erase_if(rewards.items, [](const RewardEntry& item) { return item.rewardId == 0; });
  for (RewardEntry& item : rewards.items) item.skin = "reward";
  return rewards;
}

Ref<Node> ShowRewardCells(const Ref<Node>& row, const TaskRewards& rewards) {
  const int items = static_cast<int>(rewards.items.size());
  for (int i = 0; i < rewards.CountCells(); ++i) {
    const Ref<Node> cell = FaceAt(row, kRewardCell, i + 1);
    // With two items and 50 experience there are three cells: 1 and 2 show the items, 3 the
    // experience.
    if (i < items) {
      UpdateRewardIcon(cell, rewards.items[i]);
    } else {
      UpdateExpIcon(cell, rewards.exp);
    }
  }
  return GroupAt(row, kRewardCell);
}

void ShowRewardTips(const Ref<Node>& button, const TaskRewards& rewards, int position) {
  const Ref<Node> cell = GetButtonFace(button);
  // Follows the cells of ShowRewardCells: with two items, position 3 is the experience. A position
  // outside the items shows nothing when there is no experience.
  if (position >= 1 && position <= static_cast<int>(rewards.items.size())) {
    ShowRewardItemView(cell, rewards.items[position - 1]);
  } else if (rewards.exp > 0) {
    ShowExpTips(cell, rewards.exp);
  }
}

void ShowRowRewards(const Ref<Node>& row, const TaskRewards& rewards) {
  const Ref<Node> strip = ShowRewardCells(row, rewards);
  strip->playAnimation("idle");
  // The look is named after the number of cells, such as "3".
  strip->setSkin(ToText(rewards.CountCells()));
}

void ShowTaskProgress(const Ref<Node>& row, std::int64_t progress, std::int64_t target) {
  row->At("number_label")->setString(ToText(progress) + "/" + ToText(target));
  row->At("progress_bar")->setVisible(true);
  ShowBar(row->At("progress_bar"), GetShare(static_cast<double>(progress), static_cast<double>(target)));
}

Ref<Node> GetTaskStatePart(const Ref<Node>& row) {
  return GroupAt(row, {ButtonAt(row, "qianwang"), ButtonAt(row, "confirm")});
}

void ShowTaskState(const Ref<Node>& part, const TaskStateParam& param) {
  if (param.state == TaskRecord::kClaimed) {
    part->setSkin("collect");
    part->At("collected_label")->setString(tr("loc_growth_fund_state_already_get"));
    return;
  }
  const bool isClaimable = param.state == TaskRecord::kClaimable;
  part->setSkin(isClaimable ? "confirm" : "go");
  const Ref<Node> button = ButtonAt(part, isClaimable ? "confirm" : "qianwang");
  SetButtonText(button, tr(isClaimable ? param.claimText : "loc_task_button_goto"));
  // A claim button shows whatever hasWay says; the way there shows only if the task has one.
  ShowButton(button, isClaimable || param.hasWay);
}

Ref<Node> GetTaskButton(const Ref<Node>& part) {
  const std::string& look = part->getSkin();
  const Ref<Node> button =
      look == "go"        ? FindButton(part, "qianwang")
      : look == "confirm" ? FindButton(part, "confirm")
                          : Ref<Node>();
  // A hidden button counts as none, so a task without a way gives an empty result.
  return button && button->isVisible() ? button : Ref<Node>();
}

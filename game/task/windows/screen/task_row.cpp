#include "game/task/windows/screen/task_row.h"

#include "game/activity/config/config_activity_model.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/icons/item_icon.h"
#include "game/tips/item_tips.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

TaskRewards ReadTaskRewards(const ConfigRow& row, std::string_view column) {
  TaskRewards rewards{.items = GetCommonRewardByCfg(row.strValue(column)), .exp = row.intValue("player_exp")};
  std::erase_if(rewards.items, [](const RewardEntry& item) { return item.rewardId == 0; });
  for (RewardEntry& item : rewards.items) item.skin = "reward";
  return rewards;
}

void ShowRewardCells(const Ref<Node>& strip, const TaskRewards& rewards) {
  constexpr int kMost = 5;
  const int items = static_cast<int>(rewards.items.size());
  for (int i = 0; i < kMost; ++i) {
    const Ref<Node> cell = strip->At("prop_anim" + ToText(i + 1));
    cell->setVisible(i < rewards.CountCells());
    if (i < items) {
      UpdateRewardIcon(cell, rewards.items[i]);
    } else if (i < rewards.CountCells()) {
      UpdateExpIcon(cell, rewards.exp);
    }
  }
}

void ShowRewardTips(const Ref<Node>& cell, const TaskRewards& rewards, int position) {
  if (position >= 1 && position <= static_cast<int>(rewards.items.size())) {
    ShowRewardItemView(cell, rewards.items[position - 1]);
  } else if (rewards.exp > 0) {
    ShowExpTips(cell, rewards.exp);
  }
}

void ShowRowRewards(const Ref<Node>& row, const TaskRewards& rewards) {
  const Ref<Node> strip = row->At("reward_anim");
  strip->playAnimation("idle");
  strip->setSkin(ToText(rewards.CountCells()));
  ShowRewardCells(strip, rewards);
}

void ShowTaskProgress(const Ref<Node>& row, std::int64_t progress, std::int64_t target) {
  constexpr double kFullBar = 96;
  row->At("progress_label")->setString(ToText(progress) + "/" + ToText(target));
  row->At("progress_bar")->setVisible(true);
  ShowBar(row->At("progress_bar"), kFullBar, GetShare(static_cast<double>(progress), static_cast<double>(target)));
}

void ShowTaskState(const Ref<Node>& part, const TaskStateParam& param) {
  constexpr const char* kLooks[] = {"go", "confirm", "collect"};
  const char* const texts[] = {"loc_task_button_goto", param.claimText, "loc_growth_fund_state_already_get"};
  const int state = param.state == 1 || param.state == 2 ? param.state : 0;
  part->setSkin(kLooks[state]);
  part->At("go_btn")->setVisible(state == 0 && param.hasWay);
  part->At("confirm_btn")->setVisible(state == 1);
  part->At("btn_label")->setVisible(state != 0 || param.hasWay);
  part->At("btn_label")->setString(tr(texts[state]));
}

Ref<Node> GetTaskButton(const Ref<Node>& part) {
  for (const char* name : {"go_btn", "confirm_btn"}) {
    if (const Ref<Node> button = part->At(name); button->IsShown()) return button;
  }
  return {};
}

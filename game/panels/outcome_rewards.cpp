/*
 * Builds the contribution reward from a table row and shows a list of rewards in up to four icons.
 * Icons without a reward are hidden, and rewards after the fourth aren't shown.
 */
#include "game/panels/outcome_rewards.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/icons/item_icon.h"
#include "game/player/resources.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

RewardEntry GetContributionReward(const ConfigRow& row) {
  return {
      .rewardId = RESOURCE_CODE::CONTRIBUTION, .rewardCount = row.intValue("single_contribution"), .skin = "reward"};
}

void ShowOutcomeRewards(const Ref<Node>& row, std::vector<RewardEntry> rewards, bool isFromRight) {
  constexpr int kIcons = 4;
  for (RewardEntry& reward : rewards) reward.skin = "reward";
  for (int icon = 1; icon <= kIcons; ++icon) {
    // From the right, icon 4 takes the first reward: two rewards fill icons 4 and 3 and leave 1
    // and 2 hidden.
    const auto place = static_cast<std::size_t>(isFromRight ? kIcons - icon : icon - 1);
    const bool isUsed = place < rewards.size();
    const Ref<Node> button = ButtonAt(row, "item", icon), named = row->Find("prop_anim" + ToText(icon));
    const Ref<Node> shown = named ? named : GetButtonFace(button);
    ShowButton(button, isUsed);
    shown->setVisible(isUsed);
    if (!isUsed) continue;
    UpdateRewardIcon(shown, rewards[place]);
    // The icon is held weakly so that the button's handler doesn't keep it alive; the reward is
    // copied because the vector ends with this call.
    button->OnClick([shown = shown.weak(), reward = rewards[place]](const Ref<Node>&) {
      ShowRewardItemView(shown, reward);
    });
  }
}

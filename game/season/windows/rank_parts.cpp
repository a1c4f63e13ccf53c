/*
 * Draws military ranks and their rewards for the season's windows. GetRankRewards builds the list
 * that ShowRankRewards lays out in slots, and ShowRankRewardTip finds the clicked entry by its
 * slot, so both must get the same list in the same order.
 */
#include "game/season/windows/rank_parts.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/icons/item_icon.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/node.h"

void ShowRankIcon(const Ref<Node>& icon, int tier) {
  const auto rank = TD.getTable("ct_new_rank").row(tier);
  icon->changeTextureName(rank ? rank->strValue("icon_name") : "");
}

// A tier without a row in ct_new_rank gets an empty picture name and 0 badges.
void ShowMilitaryRank(const Ref<Node>& node, int tier) {
  const auto rank = TD.getTable("ct_new_rank").row(tier);
  ShowRankIcon(node->At("icon"), tier);
  node->At("name_label")->setString(Local::GetRankName(tier));
  node->At("badge_label")->setString(GlobleFunc.FormatThousand(rank ? rank->doubleValue("badge") : 0));
}

std::vector<RewardEntry> GetRankRewards(const ConfigRow& row) {
  std::vector<RewardEntry> rewards;
  for (const ItemCount& item : row.Parsed("item_reward", SplitItemRewards)) {
    if (item.id) rewards.push_back({.rewardId = *item.id, .rewardCount = item.count, .skin = "reward"});
  }
  RewardEntry resource;
  const std::vector<double>& numbers = row.Parsed("res_reward", SplitNumberArray);
  if (!numbers.empty()) resource.rewardId = static_cast<std::int64_t>(numbers[0]);
  if (numbers.size() > 1) resource.rewardCount = static_cast<std::int64_t>(numbers[1]);
  // Added even when res_reward is empty, as an entry with ID 0 that counts in the list's size.
  rewards.push_back(resource);
  // Entries with ID 0 go last, the others by ascending ID: 30, 0, 12 becomes 12, 30, 0.
  std::ranges::stable_sort(rewards, {}, [](const RewardEntry& reward) {
    return std::pair(reward.rewardId == 0, reward.rewardId);
  });
  return rewards;
}

void ShowRankRewards(const Ref<Node>& row, const std::vector<RewardEntry>& rewards, const std::string& prefix) {
  constexpr int kSlots = 4;
  // The list's size picks the animation, so three entries play the prefix followed by "3".
  GroupAt(row, "daoju")->playAnimation(prefix + ToText(rewards.size()));
  for (int i = 0; i < kSlots; ++i) {
    const Ref<Node> slot = ButtonAt(row, "daoju", i + 1);
    const bool isShown = i < Count(rewards) && rewards[i].rewardId != 0;
    ShowButton(slot, isShown);
    if (isShown) UpdateRewardIcon(GetButtonFace(slot), rewards[i]);
  }
}

void ShowRankRewardTip(const std::vector<RewardEntry>& rewards, const Ref<Node>& button) {
  const int slot = GetButtonNumber(*button);
  // Slots count from 1 and the list from 0. Entries with ID 0 have no tip, as they have no visible
  // slot.
  if (slot < 1 || slot > Count(rewards) || rewards[slot - 1].rewardId == 0) return;
  ShowRewardItemView(GetButtonFace(button), rewards[slot - 1]);
}

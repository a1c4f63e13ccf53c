/*
 * Turns config rows and the player's progress into list entries, each with a claim state, and
 * orders them by that state.
 */
#include "game/activity/reward_rows.h"

#include <algorithm>
#include <utility>

#include "game/common/record_list.h"
#include "host/config_table.h"

void SortByState(std::vector<ActivityRewardRow>& rewards, std::string_view column) {
  std::ranges::stable_sort(rewards, {}, [column](const auto& reward) {
    // States are compared first, by the numeric order of ClaimState; the column only breaks ties.
    return std::pair(reward.state, reward.cfg->intValue(column));
  });
}

bool HasClaimable(const std::vector<ActivityRewardRow>& rewards) {
  return std::ranges::find(rewards, ClaimState::Claimable, &ActivityRewardRow::state) != rewards.end();
}

std::vector<ActivityRewardRow> ListScoreRewards(const ConfigRows& rows, std::string_view column, std::int64_t reached,
                                                const std::vector<std::int64_t>& claimed, std::string_view sortColumn) {
  std::vector<ActivityRewardRow> rewards;
  for (const auto& row : rows) {
    const std::int64_t needed = row->intValue(column);
    const bool isClaimed = Holds(claimed, row->intValue("id"));
    // Meeting the number exactly is enough: with 10 needed, 10 passes and 9 doesn't. The progress
    // isn't capped, so it can exceed progressMax.
    rewards.push_back(
        {.cfg = row,
         .state = GetReachedState(reached >= needed, isClaimed),
         .progress = static_cast<double>(reached),
         .progressMax = static_cast<double>(needed)});
  }
  SortByState(rewards, sortColumn);
  return rewards;
}

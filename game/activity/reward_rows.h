// Entries of the lists on the activities' pages: a config row, and the player's progress with it.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "game/activity/config/config_activity_model.h"
#include "game/task/war_tasks.h"

struct ActivityRewardRow {
  Ref<ConfigRow> cfg;
  ClaimState state = ClaimState::Unreached;
  // Where the list has them:
  double progress = 0, progressMax = 0;
  std::int64_t completedTimes = 0;
};

enum class EventGiftState { Open = 1, SoldOut = 2 };  // or bought today
struct EventGift {
  Ref<ConfigRow> cfg;
  EventGiftState state = EventGiftState::Open;
};

// Claimable rewards come first and claimed ones last; within that, sorted by a column.
void SortByState(std::vector<ActivityRewardRow>& rewards, std::string_view column = "id");
bool HasClaimable(const std::vector<ActivityRewardRow>& rewards);

// Rewards for reaching a number in a column of their rows.
std::vector<ActivityRewardRow> ListScoreRewards(
    const ConfigRows& rows, std::string_view column, std::int64_t reached, const std::vector<std::int64_t>& claimed,
    std::string_view sortColumn = "id");

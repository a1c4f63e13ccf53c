// The events that are played: tasks, the war for the fronts, the northern battlefield, the dice board, the invasion.
// Lists begin with what can be claimed.
#pragma once

#include <cstdint>
#include <vector>

#include "game/activity/activity_records.h"
#include "game/activity/event_records.h"
#include "game/activity/reward_rows.h"
#include "game/items/award.h"

// ---- The war for the fronts ----

ConfigRows GetSLGKingWarTask(std::int64_t actId);
std::vector<ActivityRewardRow> GetKingWarTaskList(std::int64_t actId);

// ---- The northern battlefield ----

ConfigRows GetSLGNorthBattleTask(std::int64_t actId);

// ---- The dice board ----

std::vector<ActivityRewardRow> GetMonopolyRewardCfg(std::int64_t actId);

// ---- The invasion ----

std::vector<ActivityRewardRow> UpdateActivityInvadeTask(std::int64_t actId);  // lists its rewards

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::vector<ActivityRewardRow> GetActivityTask(std::int64_t actId, const std::vector<Ref<TaskRecord>>& tasks);
void UpdateActivityTask(const std::vector<Ref<TaskRecord>>& tasks, std::int64_t taskId);  // its reward was taken

// What the contested buildings yield together, the best first.
struct FrontGift : RewardEntry {
  int haveCount = 0, cap = 0;  // packages left to hand out, and all of them
  Ref<ConfigRow> itemCfg;      // empty for a resource
};
std::vector<FrontGift> GetAllGiftByBuild(const FrontScrambleRecord& frontScramble);
void UpdateActivityMonopoly(std::int64_t actId, const Ref<ScoreRecord>& rich);
bool IsShowIosLink(std::int64_t activityId);

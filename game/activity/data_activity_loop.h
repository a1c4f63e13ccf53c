// The daily-cycle activities: tasks that come back every day, and rankings. Several can run at once.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/activity/reward_rows.h"

struct ActivityRecord;
struct TaskPush;

// ---- Tasks ----

std::vector<ActivityRewardRow> GetActivityLoopTask(std::int64_t actId);  // rows of ct_activity_daily_cycle
// Marks a task as claimed, or without taskId all that can be.
void UpdataActivityLoopTaskState(std::int64_t actId, std::optional<std::int64_t> taskId = {});
void UpdateActivityLoopTaskRed(const TaskPush& push);  // tasks that have changed
bool GetActivityLoopTaskRed(std::int64_t actId);

// ---- Rankings: an activity has several, by their range ----

ConfigRows GetActivityLoopReward(std::int64_t actId, int rankRange);
void OpenActivityLoopRankView(std::int64_t actId, int rankRange, int activityType);  // asks for it and opens window 966

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::vector<Ref<ActivityRecord>> GetActivityLoopList(int activityType);              // the running ones
std::int64_t GetActivityLoopFight(std::int64_t actId);                               // the player's highest power
Ref<ConfigRow> GetActivityLoopRankCfg(std::int64_t actId, int rankRange, int rank);  // empty when it has no reward

// The tasks of the first seven days: each day opens some, claimed ones bring points, and points bring rewards.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct TaskPush;
struct TaskRecord;

int GetSevenTaskCurrentDay(std::int64_t actId);  // tasks of later days aren't open yet

// ---- Tasks ----

struct SevenTaskEntry {
  Ref<ConfigRow> cfg;    // of ct_activity_seven_days
  Ref<TaskRecord> data;  // never empty: a task that the server hasn't mentioned isn't finished
};
// The tasks of a day and a tab: claimable ones first, claimed ones last.
std::vector<SevenTaskEntry> GetSevenTaskData(std::int64_t actId, std::int64_t day, std::int64_t tab);
Ref<TaskRecord> GetSevenTaskById(std::int64_t actId, std::int64_t taskId);
void UpdateSevenTaskData(const TaskPush& push);  // tasks that have changed

// ---- Points and their rewards, rows of ct_activity_seven_days_score ----

std::int64_t GetSevenTaskTotalScore(std::int64_t actId);

enum class SevenProgressState { TooLittle = 1, Claimable = 2, Claimed = 3 };
SevenProgressState GetSevenTaskProgressRewardState(std::int64_t actId, const Ref<ConfigRow>& cfg);
void UpdateSevenTaskClaimed(std::int64_t actId, std::int64_t rewardId);  // it was claimed

// ---- Given by the game's interfaces; nothing here calls them yet ----

void AddSevenTaskTotalScore(std::int64_t actId, std::int64_t score);
std::vector<std::int64_t> GetSevenTaskClaimed(std::int64_t actId);

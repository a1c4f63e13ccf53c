// Red points within the pages of single activities: on their tabs and on what they list.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

struct TaskRecord;

bool HasClaimableTask(const std::vector<Ref<TaskRecord>>& tasks);

// ---- Bingo: nine lines with a reward each ----

bool GetBingoRed(std::int64_t actId);
bool GetBingoRedRewardByIdx(std::int64_t actId, int idx);  // of one line, from 1

// ---- Limited gifts ----

bool GetLimitGift(std::int64_t actId);  // a free one can still be taken

// ---- The holiday wheels ----

bool GetFestivalTurnTableRed(std::int64_t actId);  // a reward for points waits

// ---- Battle passes ----

// The first level with a reward to claim, or -1. The second function is for passes with a box behind the last level.
int GetBattlePassLevelRed(std::int64_t actId);
int GetBattlePassLevelRed2(std::int64_t actId);

// Whether a reward of a level is unclaimed. The caller checks whether the player has reached that level.
enum class BattlePassReward { Free = 1, Paid = 2 };
bool GetBattlePassLevelRedByLevel(std::int64_t actId, int level);
bool GetBattlePassLevelRedByType(std::int64_t actId, int level, BattlePassReward rewardType);

bool GetBattlePassTaskRed(std::int64_t actId);
bool GetBattlePassTaskRed2(const std::vector<Ref<TaskRecord>>& tasks);

// One flag for the shops of all passes: new goods, until the player has seen them.
bool GetBattlePassShopRed(std::int64_t actId = 0);

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool BattlePassTaskIsUnlock(std::int64_t taskId);  // row of ct_activity_battle_pass_task

// The flag that GetBattlePassShopRed reads.
void CheckGetBattlePassShopRed(std::int64_t actId, int oldLevel, int newLevel);  // sets it when levels unlocked goods
void SetBattlePassShopRed(bool isRed);

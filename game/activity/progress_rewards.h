// Rewards that open as something grows: draws, the level of the headquarters, days logged in, purchases, and what the
// alliance has paid.
//
// The page records here what the server has granted, until the next details come.
#pragma once

#include <cstdint>
#include <vector>

#include "game/activity/reward_rows.h"

// ---- The limited recruitment ----

std::int64_t GetRecruitLimitActPro(std::int64_t actId);                 // draws
bool GetRecruitLimitActReward(std::int64_t actId, std::int64_t cfgId);  // whether a reward is taken

// ---- The race of the headquarters ----

bool GetCityUpActReward(std::int64_t actId, std::int64_t cfgId);
void SetCityUpActReward(std::int64_t actId, std::int64_t cfgId);

// ---- Days logged in ----

bool GetAccLoginReward(std::int64_t actId, std::int64_t cfgId);
void SetAccLoginReward(std::int64_t actId, std::int64_t cfgId);
int GetAccLoginDay(std::int64_t actId);

// ---- The double gift: each purchase brings a reward to claim ----

std::vector<ActivityRewardRow> GetDoubleGift(std::int64_t actId);

// ---- The alliance's treasure ----

// The targets of the alliance (1) in their order, or the player's own (2) with what he can claim first.
std::vector<ActivityRewardRow> GetAllianceRewardCfg(std::int64_t actId, int type);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::int64_t GetAccLoginRewardNum(std::int64_t actId);  // how many items were taken in all
ConfigRows GetAllianceCorpsReward(std::int64_t actId);
ConfigRows GetAllianceSelfReward(std::int64_t actId);

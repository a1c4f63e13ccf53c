// The wheels: one an activity, and the holiday wheels, several an activity by their type.
//
// A wheel is a ring of slots, rows of its table. Some slots hold one reward; for the others the player chooses among
// several, and the wheel can't start before he has done so for each. Choices count from 0. Spins, and points on the
// holiday wheels, bring further rewards.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/activity_records.h"
#include "game/activity/reward_rows.h"
#include "game/items/award.h"

// ---- Slots ----

bool IsTurntableStart(std::int64_t actId);  // nothing is left to choose

// ---- Further rewards, and the odds ----

std::vector<ActivityRewardRow> GetTurntableRewardCfg(std::int64_t actId);         // for spins
std::vector<ActivityRewardRow> GetHolidayTurntableRewardCfg(std::int64_t actId);  // for points

// A line for each slot. One that waits for its choice shows the first.
std::vector<std::string> GetTurntableRewardRule(std::int64_t actId);
std::vector<std::string> GetHolidayTurntableRewardRule(std::int64_t actId, int type);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// What the server has answered to a spin or a choice; it replaces all that was held.
void UpdateActivityTurnTable(std::int64_t actId, const Ref<TurntableRecord>& turntable);
void UpdateActivityHolidayTurnTable(std::int64_t actId, const Ref<HolidayTurntableRecord>& holidayTurntable);

ConfigRows GetTurnTableCfg(std::int64_t actId);  // in their order on the wheel
ConfigRows GetHolidayTurnTableCfg(std::int64_t actId, int type);

// What the player has chosen for a slot; nothing before that.
std::optional<RewardEntry> GetTurnTableIndexData(std::int64_t actId, std::int64_t cfgId);
std::optional<RewardEntry> GetHolidayTurnTableIndexData(std::int64_t actId, std::int64_t cfgId, int type);

// The items to choose from, by their choice: one that this version doesn't know leaves an empty place.
ConfigRows GetTurntableReward(std::int64_t cfgId);

bool IsHolidayTurntableStart(std::int64_t actId, int type);

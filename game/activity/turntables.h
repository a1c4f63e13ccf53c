// The wheels: ordinary activities have one each; holiday activities have several, by type.
//
// A wheel is a ring of slots, rows of its table. Some slots hold one reward; for the others the player chooses among
// several, and the wheel can't start until he has chosen for all of them. Choices count from 0. Spins, and points on
// the holiday wheels, bring further rewards.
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

// A line for each slot. A slot without a choice shows its first option.
std::vector<std::string> GetTurntableRewardRule(std::int64_t actId);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// Stores the server's answer to a spin or a choice; it replaces everything held before.
void UpdateActivityTurnTable(std::int64_t actId, const Ref<TurntableRecord>& turntable);
void UpdateActivityHolidayTurnTable(std::int64_t actId, const Ref<HolidayTurntableRecord>& holidayTurntable);

ConfigRows GetTurnTableCfg(std::int64_t actId);  // in their order on the wheel
ConfigRows GetHolidayTurnTableCfg(std::int64_t actId, int type);

// What the player has chosen for a slot; nothing before that.
std::optional<RewardEntry> GetTurnTableIndexData(std::int64_t actId, std::int64_t cfgId);
std::optional<RewardEntry> GetHolidayTurnTableIndexData(std::int64_t actId, std::int64_t cfgId, int type);

// The items to choose from; a choice is a position in this list. Items that this version doesn't know are empty Refs.
ConfigRows GetTurntableReward(std::int64_t cfgId);

bool IsHolidayTurntableStart(std::int64_t actId, int type);
std::vector<std::string> GetHolidayTurntableRewardRule(std::int64_t actId, int type);  // see GetTurntableRewardRule

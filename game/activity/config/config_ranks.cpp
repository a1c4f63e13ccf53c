/*
 * Finds the rewards for ranks in an activity. The module_id of the activity's row picks the table,
 * and its rows are then narrowed to one ranking by range or type. The GetActRankCfg functions
 * build on these lists and take a single row from them, so they can't find what a list leaves out.
 * A kind without a table gives an empty list.
 */
#include "game/activity/config/config_ranks.h"

#include <algorithm>

#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

std::int64_t GetKind(std::int64_t activityId) {
  const Ref<ConfigRow> activity = GetActivityCfgById(activityId);
  return activity ? activity->intValue("module_id") : 0;
}

const char* GetRankTable(std::int64_t kind) {
  switch (kind) {
    case ActivityType::bossChallenge: return "ct_activity_challenge_rank";
    case ActivityType::eventArtillery: return "ct_slg_boss_rank_reward";
    case ActivityType::northBattlefield: return "ct_slg_upgrade_monster_rank";
    case ActivityType::festivalTurnTable: return "ct_holiday_rank";
    case ActivityType::millionaire: return "ct_activity_rich_rank";
    case ActivityType::invade: return "ct_slg_invasion_rank";
    default: return nullptr;
  }
}

// Shrinks the given list itself, so callers pass a list of their own.
void Keep(ConfigRows& rows, std::string_view column, std::int64_t value) {
  std::erase_if(rows, [&](const auto& row) { return row->intValue(column) != value; });
}

}  // namespace

ConfigRows GetActCommonRankReward(std::int64_t activityId, std::int64_t rankRange) {
  const char* table = GetRankTable(GetKind(activityId));
  if (!table) return {};
  ConfigRows rows = GetActivityCommonCfg(table, activityId, "id");
  Keep(rows, "rank_range", rankRange);
  return rows;
}

// Handles three kinds, each in its own way: northBattlefield is narrowed by range and type,
// kingWar by type alone, and capitalWar returns before the filter, without regard to activity,
// range or type.
ConfigRows GetActCommonRankReward2(std::int64_t activityId, std::int64_t rankRange, std::int64_t rankType) {
  ConfigRows rows;
  switch (GetKind(activityId)) {
    case ActivityType::northBattlefield: rows = GetActCommonRankReward(activityId, rankRange); break;
    case ActivityType::kingWar: rows = GetActivityCommonCfg("ct_activity_kingwar_rank", activityId, "id"); break;
    case ActivityType::capitalWar: return GetActivityCommonCfg2("ct_slg_kvk_2_rank", "id");
    default: return {};
  }
  Keep(rows, "rank_type", rankType);
  return rows;
}

Ref<ConfigRow> GetActRankCfg(std::int64_t activityId, std::int64_t rankRange, std::int64_t rank) {
  return FindRankRow(GetActCommonRankReward(activityId, rankRange), rank);
}

Ref<ConfigRow> GetActRankCfg2(std::int64_t activityId, std::int64_t rankRange, std::int64_t rankType,
                              std::int64_t rank) {
  return FindRankRow(GetActCommonRankReward2(activityId, rankRange, rankType), rank);
}

Ref<ConfigRow> GetActRankCfg3(std::int64_t activityId, std::int64_t rankRange, std::int64_t rankType,
                              std::int64_t rank) {
  const ConfigRows rows = GetActCommonRankReward2(activityId, rankRange, rankType);
  // The column must equal the rank: with rows for 1, 2 and 3, rank 3 gives the third and rank 4
  // gives nothing. The first match counts.
  const auto found = std::ranges::find(rows, rank, [](const auto& row) { return row->intValue("rank"); });
  return found == rows.end() ? Ref<ConfigRow>() : *found;
}

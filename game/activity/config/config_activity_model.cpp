/*
 * Reads rows from the config tables and turns their texts into ranges and rewards. The general
 * getters select rows by activity and sort them by one column. For rewards, GetRewardListByCfg
 * adds the resource to what GetRewardListByCfg2 reads, which in turn handles the empty text before
 * GetCommonRewardByCfg splits it. The VIP bonuses are kept in gActivityCfg, which
 * config_events.cpp also uses and ClearActivityCfg empties.
 */
#include "game/activity/config/config_activity_model.h"

#include <algorithm>

#include "game/activity/data_activity.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

ActivityCfg gActivityCfg;

namespace {

Bounds ReadBounds(const std::string& text) {
  const auto parts = split(text, ",");
  // With a single number front and back are the same part, so "7" gives 7 to 7. If either end is
  // unreadable the default 1 to 0 remains, which holds no value.
  const auto first = ToWholeNumber(parts.front()), last = ToWholeNumber(parts.back());
  return first && last ? Bounds{*first, *last} : Bounds();
}

}  // namespace

// Ends the life of the kept lists, so references from GetVipBuffByLevel and the battle pass lists
// must not be used afterwards.
void ClearActivityCfg() { gActivityCfg = {}; }

Ref<ConfigRow> GetActivityCfgById(std::int64_t activityId) { return TD.getTable("ct_activity").row(activityId); }

ConfigRows GetActivityAllCfg() { return GetActivityCommonCfg2("ct_activity"); }

Ref<ConfigRow> GetActivityModuleCfg(std::int64_t module) { return TD.getTable("ct_activity_module").row(module); }

ConfigRows GetActivityCommonCfg(std::string_view table, std::int64_t activityId, std::string_view sortColumn) {
  return SortRows(TD.getTable(table).rowsInt("activity_id", activityId), sortColumn);
}

ConfigRows GetActivityCommonCfg2(std::string_view table, std::string_view sortColumn) {
  return SortRows(TD.getTable(table).m_rows, sortColumn);
}

const Bounds& GetBounds(const ConfigRow& row, std::string_view column) { return row.Parsed(column, ReadBounds); }

bool IsWithinBounds(const ConfigRow& row, std::string_view column, std::int64_t value) {
  const Bounds& bounds = GetBounds(row, column);
  return bounds.first <= value && value <= bounds.last;
}

Ref<ConfigRow> FindRankRow(const ConfigRows& rows, std::int64_t rank) {
  // With rows "1,1" and "2,10", rank 5 finds the second. If ranges overlap, the order of the rows
  // decides.
  const auto found = std::ranges::find_if(rows, [rank](const auto& row) { return IsWithinBounds(*row, "rank", rank); });
  return found == rows.end() ? Ref<ConfigRow>() : *found;
}

std::vector<RewardEntry> GetRewardListByCfg(const Ref<ConfigRow>& row) {
  if (!row) return {};
  std::vector<RewardEntry> rewards = GetRewardListByCfg2(row->strValue("item_reward"));
  const auto resource = split(row->strValue("res_reward"), ",");
  // "3,500" gives 500 of resource 3, while "3" alone counts as 0 and adds nothing.
  const std::int64_t count = resource.size() > 1 ? ToWholeNumber(resource[1]).value_or(0) : 0;
  if (count > 0) {
    rewards.insert(rewards.begin(), {.rewardId = ToWholeNumber(resource[0]).value_or(0), .rewardCount = count});
  }
  return rewards;
}

std::vector<RewardEntry> GetRewardListByCfg2(const std::string& text) {
  return text.empty() ? std::vector<RewardEntry>() : GetCommonRewardByCfg(text);
}

std::vector<RewardEntry> GetCommonRewardByCfg(const std::string& text) {
  std::vector<RewardEntry> rewards;
  for (const ItemCount& reward : SplitItemRewards(text)) {
    rewards.push_back({.rewardId = reward.id.value_or(0), .rewardCount = reward.count});
  }
  return rewards;
}

const ConfigRows& GetVipBuffByLevel(int vipLevel) {
  // An empty result is kept too, so a level without bonuses is looked up once. Adding other levels
  // to the map leaves references already given out valid.
  const auto [kept, isNew] = gActivityCfg.vipLevelCfg.try_emplace(vipLevel);
  if (isNew) kept->second = SortRows(TD.getTable("ct_vip_level").rowsInt("vip", vipLevel), "order");
  return kept->second;
}

Ref<ConfigRow> GetVipByLevel(int vipLevel) { return TD.getTable("ct_vip").row(vipLevel); }

std::int64_t GetInstanceMaxCount(std::int64_t instanceType) {
  const Ref<ConfigRow> instance = GetInstanceConfig(instanceType);
  const double count = instance ? instance->doubleValue("para") : 0;
  // Returns before the bonus is added: with a bonus of 2, a count of 3 becomes 5, but 0 stays 0.
  if (count <= 0) return static_cast<std::int64_t>(count);
  return static_cast<std::int64_t>(
      count + GetVipBuffValue(0, ENUM_BUFFER_TYPE::BUFFER_TYPE_INSTANCE_TIMES, GetVipLevel()));
}

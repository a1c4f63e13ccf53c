/*
 * Reads the tables of goods, gifts and rewards that activities sell, mostly as plain look-ups of
 * one row by its ID or of an activity's rows. Optional gifts are also filtered by the month. For
 * daily gifts, GetDailyPayRewardSelect lists the rewards to choose from, and GetDailyPay takes the
 * chosen one. The two UnlockJudge functions share IsReached, but treat an unknown kind of
 * condition in opposite ways.
 */
#include "game/activity/config/config_recharge.h"

#include <algorithm>

#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/building.h"

// ---- Rewards for recharging ----

ConfigRows GetRechargeTotalCfg(std::int64_t activityId) { return GetActivityCommonCfg("ct_recharge_mall", activityId); }

Ref<ConfigRow> GetDiamondShopCfg(std::int64_t id) { return TD.getTable("ct_recharge_mall").row(id); }

ConfigRows GetRechargeFirstCfg(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_recharge_first", activityId, "tab_order");
}

ConfigRows GetRechargeAccumulateCfg(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_recharge_accumulate", activityId, "id");
}

ConfigRows GetAccumulateDailyCfg(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_recharge_daily_first", activityId, "tab_order");
}

// Should several rows share a tab, the first counts; without one the result is empty.
Ref<ConfigRow> GetAccumulateDailyCfgByTab(std::int64_t activityId, std::int64_t tab) {
  const ConfigRows rows = GetAccumulateDailyCfg(activityId);
  const auto found = std::ranges::find(rows, tab, [](const auto& row) { return row->intValue("tab_order"); });
  return found == rows.end() ? Ref<ConfigRow>() : *found;
}

ConfigRows GetGrowthCfg() { return GetActivityCommonCfg2("ct_recharge_growth", "id"); }

// ---- Packs and gifts ----

Ref<ConfigRow> GetRechangeConditionGiftCfg(std::int64_t id) {
  return TD.getTable("ct_recharge_condition_gift").row(id);
}

Ref<ConfigRow> GetValuePackCfgById(std::int64_t id) { return TD.getTable("ct_recharge_super").row(id); }

ConfigRows GetValuePackCfg(std::int64_t activityId) { return GetActivityCommonCfg("ct_recharge_super", activityId); }

Ref<ConfigRow> GetValuePackCfgScoreById(std::int64_t id) { return TD.getTable("ct_recharge_super_score").row(id); }

ConfigRows GetValuePackScoreCfg() { return GetActivityCommonCfg2("ct_recharge_super_score", "id"); }

ConfigRows GetZeroBuy(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_zero", activityId, "tab_order");
}

ConfigRows GetActivityTokenMall(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_recharge_token_mall", activityId);
}

ConfigRows GetRechargeOptional(std::int64_t activityId) {
  constexpr int kAlways = 1;
  // The month is that of the server's clock in UTC, so the player's own date and time zone don't
  // count.
  const int month = timeutils::TimeStampToUTCDate(ServerSeconds()).month;
  ConfigRows rows = GetActivityCommonCfg("ct_recharge_optional", activityId);
  // Type 1 stays all year. Other types need a para equal to the month: in month 3, para 3 stays
  // and para 4 goes.
  std::erase_if(rows, [month](const auto& row) {
    return row->intValue("type") != kAlways && row->intValue("para") != month;
  });
  return rows;
}

Ref<ConfigRow> GetRechargeOptionaGoods(std::int64_t id) { return TD.getTable("ct_recharge_optional_group").row(id); }

std::vector<DailyPayChoice> GetDailyPayRewardSelect(std::int64_t activityId) {
  std::vector<DailyPayChoice> choices;
  for (const auto& row : TD.getTable("ct_activity_buyout_price").rowsInt("activity_id", activityId)) {
    const std::int64_t rewardId = row->intValue("choose");
    // Of the rows that share a reward, the first unlocked one sets its order. Unlocked rows with
    // choose 5, 5, 7 and order 2, 1, 1 give 5 with order 2 and 7 with order 1, which the sort
    // turns into 7, 5.
    if (!UnlockJudgeReward(row) || std::ranges::count(choices, rewardId, &DailyPayChoice::rewardId) > 0) continue;
    choices.push_back({rewardId, row->intValue("order")});
  }
  std::ranges::stable_sort(choices, {}, &DailyPayChoice::order);
  return choices;
}

// Locked rows come too: the conditions are only checked for the list of choices.
ConfigRows GetDailyPay(std::int64_t activityId, std::int64_t choice) {
  ConfigRows rows = GetActivityCommonCfg("ct_activity_buyout_price", activityId, "gift_order");
  std::erase_if(rows, [choice](const auto& row) { return row->intValue("choose") != choice; });
  return rows;
}

// ---- What unlocks a row ----

namespace {

// Empty for a kind that isn't a condition.
std::optional<bool> IsReached(std::int64_t kind, double para) {
  switch (kind) {
    case 1: return DataBuilding.GetPlayerHQLevel() >= para;
    case 2: return gPlayerData.zoneDay >= para;
    default: return {};
  }
}

}  // namespace

bool UnlockJudgeReward(const Ref<ConfigRow>& row) {
  // A kind other than 1 and 2 counts as not met, so such a row stays locked.
  return IsReached(row->intValue("unlock"), row->doubleValue("unlock_para")).value_or(false);
}

bool UnlockJudgeReward2(const Ref<ConfigRow>& row) {
  const auto kinds = split(row->strValue("unlock"), ","), paras = split(row->strValue("unlock_para"), ",");
  // The two columns pair up by position: unlock 1,2 with unlock_para 10,3 asks for a headquarters
  // of level 10 and for day 3 of the server. Entries without a partner are ignored.
  for (std::size_t i = 0; i < std::min(kinds.size(), paras.size()); ++i) {
    const auto para = ToNumber(paras[i]);
    // A para that is no number, or a kind other than 1 and 2, sets no condition and is passed
    // over.
    if (para && !IsReached(ToWholeNumber(kinds[i]).value_or(0), *para).value_or(true)) return false;
  }
  return true;
}

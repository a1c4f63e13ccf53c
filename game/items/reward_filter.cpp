/*
 * Decides whether a config row is on offer by comparing a condition code and its parameter with
 * the player's progress or the server's time. The public functions all go through HasReached,
 * whose empty result means no condition; the box filters then let the row open and don't make it
 * disappear.
 */
#include "game/items/reward_filter.h"

#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"

namespace {

constexpr int kPvpTier = 8;

// The code in a column; anything that isn't a number means no condition.
int GetCondition(const ConfigRow& row, const char* column) {
  return static_cast<int>(ToWholeNumber(row.strValue(column)).value_or(0));
}

// Whether the value that a condition watches has reached its parameter; empty for a code without a condition.
std::optional<bool> HasReached(int condition, const std::string& param) {
  const double wanted = ToNumber(param).value_or(0);
  switch (condition) {
    case 1: return gPlayerData.zoneDay >= wanted;
    // createTime is in milliseconds; adding 1 makes the day of creation day 1.
    case 2: return timeutils::diffDayNum(gPlayerData.createTime / 1000, ServerSeconds()) + 1 >= wanted;
    case 4: return DataPlayer.GetPlayerLevel() >= wanted;
    case 5: return DataBuilding.GetPlayerHQLevel() >= wanted;
    case kPvpTier: return gShopData.pvpTier >= wanted;
    // Here the parameter is a date, and the condition holds from the start of that day.
    case 99: return ServerSeconds() >= timeutils::ToUnixTimeStamp(param + " 0:00:00");
    default: return {};
  }
}

}  // namespace

bool FilterRewardBox(const Ref<ConfigRow>& row) {
  return FilterRewardBox2(GetCondition(*row, "open_condition"), row->strValue("open_param")) &&
         !IsConditionReached(*row, "disappear_condition", "disappear_param").value_or(false);
}

bool FilterRewardBox2(int openCondition, const std::string& openParam) {
  return HasReached(openCondition, openParam).value_or(true);
}

std::optional<bool> IsConditionReached(const ConfigRow& row, const char* conditionColumn, const char* paramColumn) {
  const int condition = GetCondition(row, conditionColumn);
  // So a row with this code in its disappear column stays, however high the tier.
  return condition == kPvpTier ? std::nullopt : HasReached(condition, row.strValue(paramColumn));
}

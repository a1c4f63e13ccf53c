/*
 * Splits the "buff" text of a building's config row into an id, an amount and a percent flag, and
 * words them for display.
 */
#include "game/slg/stronghold_buff.h"

#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"

std::string StrongholdBuff::GetName() const { return tr("loc_slg_building_buff_" + buffId); }

std::string StrongholdBuff::GetAmount() const { return "+" + ToText(amount) + (isPercent ? "%" : ""); }

std::optional<StrongholdBuff> GetStrongholdBuff(std::int64_t cfgId) {
  const auto row = GetSLGBuildingCfgById(cfgId);
  if (!row || row->strValue("buff").empty()) return {};
  auto parts = split(row->strValue("buff"), ",");
  // Missing parts become empty, so "7,5" still reads as 5 without a percent sign.
  parts.resize(3);
  return StrongholdBuff{parts[0], ToNumber(parts[1]).value_or(0), ToNumber(parts[2]) == 1};
}

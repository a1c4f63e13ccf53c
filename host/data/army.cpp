/*
 * Answers questions about troop types, support weapons and model groups from the config tables,
 * and about research from the records in GameScriptDataCenter. The objects defined here are thin:
 * rows come from host::FindModelRow, attributes from host::InfoOfRow, and changes to research are
 * passed on to the city functions. Where a method takes no nation but needs one, it uses the
 * player's current one, so its answers change with DataPlayer.
 */
#include "host/data/army.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "host/city.h"
#include "host/data/center.h"
#include "host/data/models.h"
#include "host/data/player.h"

HostDataArmy DataArmy;
HostDataArmyTechnology DataArmyTechnology;
HostDataSupportWeapon DataSupportWeapon;
HostDataNation DataNation;

Ref<ConfigRow> HostDataArmy::GetArmyDataByGroupID(std::int64_t group, int nation, int level) const {
  return host::FindModelRow(group, nation, level);
}

Ref<ConfigRow> HostDataArmy::GetSelfArmyDataByGroupID(std::int64_t group, int level) const {
  return host::FindModelRow(group, DataPlayer.GetNationType(), level);
}

Ref<ConfigRow> HostDataArmy::GetArmyCountryData(std::int64_t group, int nation) const {
  const Ref<ConfigRow> row = TD.getTable("ct_country_model").row(group);
  const std::string key(host::NationKey(nation));
  // Nations without a key have no column to read, so they give an empty row, as unknown groups do.
  if (!row || key.empty()) return {};
  return TD.getTable("ct_new_army_country").row(row->intValue(key + "_army_country_id"));
}

double HostDataArmy::getArmyDataByInfoIndex(std::int64_t group, int level, int infoId) const {
  const auto values = host::InfoOfRow(GetSelfArmyDataByGroupID(group, level));
  const auto found = values.find(infoId);
  // An attribute that the row lacks reads as 0, so callers cannot tell it from a real 0.
  return found == values.end() ? 0 : found->second;
}

std::string HostDataArmy::GetSpeedStr(double speed) const {
  // One decimal at most, without a trailing zero: 1.25 becomes "1.3" and 4.0 becomes "4".
  return fmt::format("{:.14g}", std::round(speed * 10) / 10);
}

std::string HostDataArmy::GetGunRangeStr(double range) const {
  return fmt::format("{:.14g}", std::round(range * 10) / 10);
}

// ---- Research ----

int HostDataArmyTechnology::getTechnologyLevelByGroupID(std::int64_t group) const {
  // Starts at 1, so a troop type without research, or with a record that has no level, counts as
  // level 1. Of several records the highest counts: levels 2 and 3 give 3.
  int level = 1;
  for (const TRBTechnology& technology : GameScriptDataCenter.technologies) {
    if (technology.modelId == group) level = std::max(level, technology.level.value_or(0));
  }
  return level;
}

void HostDataArmyTechnology::speedupUpgrade() { host::SpeedUpResearch(); }

void HostDataArmyTechnology::technologyUpLevel(std::int64_t group) { host::EndResearch(group); }

// ---- Weapons, nations ----

Ref<ConfigRow> HostDataSupportWeapon::GetWeaponDataByGroupID(std::int64_t group, int nation, int level) const {
  return host::FindModelRow(group, nation, level);
}

std::map<int, double> HostDataSupportWeapon::getWeaponInfoData(std::int64_t group, int nation, int level) const {
  return host::InfoOfRow(GetWeaponDataByGroupID(group, nation, level));
}

int HostDataNation::GetTypeByGroupID(std::int64_t group) const {
  const Ref<ConfigRow> row = GetGroupDataByGroupID(group);
  return row ? row->int32Value("type") : 0;
}

std::vector<std::int64_t> HostDataNation::GetGroupDataIDsByType(int kind) const {
  std::vector<std::int64_t> ids;
  for (const auto& row : TD.getTable("ct_country_model").rowsInt("type", kind)) ids.push_back(row->intValue("id"));
  return ids;
}

Ref<ConfigRow> HostDataNation::GetGroupDataByGroupID(std::int64_t group) const {
  return TD.getTable("ct_country_model").row(group);
}

Ref<ConfigRow> HostDataNation::GetConuntryDataByGroupId(std::int64_t group, int nation) const {
  // Works for any group in ct_country_model, not just for armies, as the lookup does not check the
  // group's type.
  return DataArmy.GetArmyCountryData(group, nation);
}

/*
 * Builds display names from config rows, or from player records where the thing is a city. A
 * lookup that finds nothing gives an empty name.
 */
#include "game/slg/map_names.h"

#include "game/common/localization.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/unit_kinds.h"
#include "host/config_table.h"

namespace {

std::string NameOfPlayer(std::int64_t playerId) {
  const auto player = GetSLGPlayerById(playerId);
  return player ? player->name : "";
}

std::string NameWithLevel(const Ref<ConfigRow>& row) {
  return row ? tr(row->strValue("name"), {row->intValue("level")}) : "";
}

}  // namespace

std::string GetSLGBuildingName(std::int64_t cfgId) {
  const auto row = GetSLGBuildingCfgById(cfgId);
  return row ? tr(row->strValue("name")) : "";
}

std::string GetNameAddServerID(std::int64_t serverId, const std::string& name) {
  return tr("loc_commander_battle_server1", {serverId}) + name;
}

std::string GetSLGUnitName(const SLGUnitData& unit) {
  for (const auto& city : {unit.city, unit.shadowCity}) {
    // The first city present decides. If its owner is unknown, the result is empty and no config
    // name is tried.
    if (city) return NameOfPlayer(city->pid);
  }
  const SLGUnitKind kind = GetSLGUnitKind(unit);
  // Buildings are recognised by the lookup that their kind uses, and get their name without a
  // level.
  if (kind.findCfg == GetSLGBuildingCfgById) return GetSLGBuildingName(kind.cfgId);
  return unit.box ? "" : NameWithLevel(kind.FindCfg());
}

std::string GetMarchTargetName(const SLGMarchData& march) {
  // A city is named after its owner, so it must be handled before the config lookup for buildings.
  if (march.target == SLGObjectType::city) return march.city ? NameOfPlayer(march.city->pid) : "";
  const auto building = GetTargetBuilding(march);
  return building ? tr(building->strValue("name")) : "";
}

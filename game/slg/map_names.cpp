#include "game/slg/map_names.h"

#include <utility>

#include "game/common/localization.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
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
    if (city) return NameOfPlayer(city->pid);
  }
  for (const auto& building : {unit.kvkFlag, unit.kvkDoor, unit.kvkFront, unit.kvkThrone, unit.kvkAlliBase,
                               unit.capitalBuilding, unit.capitalCenter}) {
    if (building) return GetSLGBuildingName(building->cfgId);
  }
  for (const auto& front : {unit.front, unit.alliFront}) {
    if (front) return GetSLGBuildingName(front->cfgId);
  }
  for (const auto& monster : {unit.monster, unit.rebelsBoss}) {
    if (monster) return NameWithLevel(GetMonsterById(monster->cfgId));
  }
  for (const auto& monster : {unit.placementBoss, unit.assembleMonster}) {
    if (monster) return NameWithLevel(GetAssembleMonsterById(monster->cfgId));
  }
  if (unit.resource) return NameWithLevel(GetSLGResourceCfgById(unit.resource->cfgId));
  if (!unit.radarUnit) return "";
  const auto& [resource, monster] = std::pair(unit.radarUnit->resource, unit.radarUnit->monster);
  if (resource) return NameWithLevel(GetSLGResourceCfgById(resource->cfgId));
  return monster ? NameWithLevel(GetMonsterById(monster->cfgId)) : "";
}

std::string GetMarchTargetName(const SLGMarchData& march) {
  if (march.target == SLGObjectType::city) return march.city ? NameOfPlayer(march.city->pid) : "";
  const auto building = GetTargetBuilding(march);
  return building ? tr(building->strValue("name")) : "";
}

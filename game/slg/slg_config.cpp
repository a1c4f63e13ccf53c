/*
 * Finds rows of the shared maps' config tables, mostly straight by ID. Where the caller holds no
 * such ID, it is derived first: from the target that a march or rally names, or from the invasion
 * wave behind a march's sender. A failed search gives an empty Ref, so callers test the result
 * before they read a column.
 */
#include "game/slg/slg_config.h"

#include <utility>

#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/slg/slg_records.h"
#include "host/config_table.h"

Ref<ConfigRow> GetMonsterById(std::int64_t id) { return TD.getTable("ct_slg_monster").row(id); }
Ref<ConfigRow> GetAssembleMonsterById(std::int64_t id) { return TD.getTable("ct_slg_monster_assemble").row(id); }
Ref<ConfigRow> GetSLGResourceCfgById(std::int64_t id) { return TD.getTable("ct_slg_resource").row(id); }
Ref<ConfigRow> GetSLGBuildingCfgById(std::int64_t id) { return TD.getTable("ct_slg_map_building").row(id); }
Ref<ConfigRow> GetSLGKVKDayById(std::int64_t id) { return TD.getTable("ct_slg_kvk_stage").row(id); }

Ref<ConfigRow> GetSLGBuildingCfgByTypeAndLevel(int type, int level) {
  for (const auto& row : TD.getTable("ct_slg_map_building").rowsInt("type", type)) {
    if (row->intValue("building_level") == level) return row;
  }
  return {};
}

Ref<ConfigRow> GetSLGKVKDoorCfg(std::int64_t doorId, int zone) {
  return TD.getTable("ct_slg_kvk_door").row(doorId, zone);  // the column `level` holds the zone
}

// Needs both the name in `target` and the member it names: with target "kvkDoor" and a kvkDoor
// whose cfgId is 7, row 7 of ct_slg_map_building comes back. Cities, monsters and bosses aren't
// listed, so they end in the empty Ref.
Ref<ConfigRow> GetTargetBuilding(const SLGTargets& targets) {
  for (const auto& [target, building] :
       {std::pair("front", targets.front),
        {"kvkBuilding", targets.kvkBuilding},
        {"kvkFlag", targets.kvkFlag},
        {"kvkDoor", targets.kvkDoor},
        {"kvkFront", targets.kvkFront},
        {"kvkThrone", targets.kvkThrone},
        {"capitalBuilding", targets.capitalBuilding},
        {"capitalCenter", targets.capitalCenter}}) {
    if (targets.target == target && building) return GetSLGBuildingCfgById(building->cfgId);
  }
  return {};
}

std::vector<Ref<ConfigRow>> GetSLGAssembleAutonCfg() {
  return SortRows(TD.getTable("ct_slg_assemble_auto").m_rows, "id");
}

std::string GetSLGCfgById(std::int64_t id) {
  const auto row = TD.getTable("ct_slg_config").row(id);
  return row ? row->strValue("value") : "";
}

// Text that ToNumber can't read counts as 0, so callers can't tell it from a configured 0.
double GetSLGCfgNumberById(std::int64_t id) { return ToNumber(GetSLGCfgById(id)).value_or(0); }

Ref<ConfigRow> GetSLGMarchNpcCfg(const SLGMarchData& march) {
  const auto wave = GetSLGInvasionWave(march.senderId);  // an invasion's march names its wave
  return wave ? GetAssembleMonsterById(wave->intValue("monster_id")) : Ref<ConfigRow>();
}

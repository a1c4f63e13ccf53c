#include "game/radar/data_radar.h"

#include "host/config_table.h"

RadarData gRadarData;

void ArdarClearData() { gRadarData = RadarData(); }

int RadarGetUnitDetailsMax(const RadarUnitDetails& unit) {
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  if (!map) return 0;
  const int mapKind = map->type == "capital" ? 5 : 4;
  const bool isBox = unit.type == 1;
  const ConfigTable& table = TD.getTable(isBox ? "ct_slg_map_box" : "ct_slg_map_special_monster");
  for (const Ref<ConfigRow>& row : table.rowsInt(isBox ? "element_id" : "monster_list", unit.cfgId)) {
    if (row->intValue(isBox ? "map_id" : "type") == mapKind) return static_cast<int>(row->intValue("num"));
  }
  return 0;
}

std::optional<int> RadarIsUnitDetails(std::int64_t monsterCfgId) {
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  if (!map) return {};
  const int mapKind = map->type == "kvk" ? 4 : map->type == "capital" ? 5 : 0;
  for (const Ref<ConfigRow>& row : TD.getTable("ct_slg_map_special_monster").rowsInt("monster_list", monsterCfgId)) {
    if (row->intValue("type") == mapKind) return static_cast<int>(row->intValue("monster_type"));
  }
  return {};
}

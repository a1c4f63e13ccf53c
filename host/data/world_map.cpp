/*
 * Keeps the points of the campaign map and answers which of them can be attacked. Points are
 * looked up by ctCloudId in m_pLevel_Data, areas in the config table ct_worldmap_area. Selecting
 * copies a point, so the points must be filled first, and later changes to them don't reach the
 * selection.
 */
#include "host/data/world_map.h"

#include <algorithm>

#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/scene.h"

HostDataWorldMap DataWorldMap;
HostDataBattleHistory DataBattleHistory;

void HostDataWorldMap::SetSelectLevelKey(std::int64_t ctCloudId) {
  const auto level = std::ranges::find(m_pLevel_Data, ctCloudId, &WorldMapLevel::ctCloudId);
  // An ID of 0 clears the selection even if a point carries 0, the default of ctCloudId.
  selected = ctCloudId == 0 || level == m_pLevel_Data.end() ? WorldMapLevel() : *level;
}

void HostDataWorldMap::DoShowWorldMap() { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP); }

void HostDataWorldMap::ClearGvePointData() { GameScriptDataCenter.gvePoints.clear(); }

Ref<ConfigRow> HostDataWorldMap::GetArea(std::int64_t areaId) const {
  const ConfigTable& areas = TD.getTable("ct_worldmap_area");
  const bool isNumbered = areas.columns().positions.contains("area_id");  // otherwise the rows' IDs are the areas'
  const auto& rows = areas.rowsInt(isNumbered ? "area_id" : "id", areaId);
  return rows.empty() ? Ref<ConfigRow>() : rows.front();
}

bool HostDataWorldMap::checkPointCanAttack(std::int64_t areaId, std::int64_t ctCloudId) const {
  const auto level = std::ranges::find(m_pLevel_Data, ctCloudId, &WorldMapLevel::ctCloudId);
  if (level == m_pLevel_Data.end() || level->isOccupied) return false;
  const Ref<ConfigRow> area = GetArea(areaId);
  // An area without a row can't be attacked. With a radar_level of 3, a radar of level 2 is
  // refused and one of level 3 is enough.
  return area && area->intValue("radar_level") <= DataBuilding.GetRadarLevel();
}

bool HostDataWorldMap::checkAreaCanAttack(std::int64_t areaId) const {
  // False, too, for an area without points.
  return std::ranges::any_of(m_pLevel_Data, [areaId](const WorldMapLevel& level) {
    return level.areaId == areaId && !level.isOccupied;
  });
}

bool HostDataWorldMap::isInCurHistoryBattle(std::int64_t entityId) const {
  return std::ranges::find(curHistoryBattles, entityId) != curHistoryBattles.end();
}

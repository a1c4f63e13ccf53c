// What the zoom shows: the detail level that belongs to it, and sizes that stay the same while zooming.
#include <algorithm>
#include <cmath>

#include "game/common/logger.h"
#include "game/slg/windows/map/map_stage.h"
#include "host/scene.h"

double MapStage::GetZoom() { return SceneManager.GetCurScene()->GetGame()->GetCameraScale(); }

bool MapStage::CheckMapViewIdx() {
  // A zoom of 0.0058 is 58, although the product is slightly off.
  const double zoom = std::round(GetZoom() * 1e10) / 1e6;
  const auto& levels = TD.getTable("ct_slg_hv_setting").m_rows;
  const auto found = std::ranges::find_if(levels, [zoom](const Ref<ConfigRow>& row) {
    return row->doubleValue("vision_min") <= zoom && zoom <= row->doubleValue("vision_max");
  });
  Ref<ConfigRow> level;
  if (found != levels.end()) {
    level = *found;
  } else if (mapMaxViewCfg && zoom > mapMaxViewCfg->doubleValue("vision_max")) {
    level = mapMaxViewCfg;
  } else if (mapMinViewCfg && zoom < mapMinViewCfg->doubleValue("vision_min")) {
    level = mapMinViewCfg;
  }
  if (!level || level->intValue("ID") == mapViewIdx) return false;  // between two levels the current one stays
  mapViewIdx = level->int32Value("ID");
  mapViewCfg = level;
  logger.debug("the map's detail level is %d now", mapViewIdx);
  return true;
}

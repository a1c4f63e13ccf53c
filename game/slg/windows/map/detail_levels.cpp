// What the zoom shows: the detail level that belongs to it, and sizes that stay the same while zooming.
#include <algorithm>
#include <cmath>

#include "game/common/logger.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/scene.h"

namespace {

double GetZoom() { return SceneManager.GetCurScene()->GetGame()->GetCameraScale(); }

// A thumbnail shown from afar keeps its size on the screen.
double GetScale(bool isWhole) { return isWhole ? 1 : 1 / GetZoom(); }

constexpr std::string_view kScaled[] = {
    SLGObjectType::city,          SLGObjectType::shadowCity,      SLGObjectType::monster,
    SLGObjectType::resource,      SLGObjectType::radarUnit,       SLGObjectType::assembleMonster,
    SLGObjectType::placementBoss, SLGObjectType::capitalBuilding, SLGObjectType::capitalCenter};

// Whether it keeps its size on the screen at every zoom.
bool KeepsSize(const MapObject& object) {
  return !object.IsWhole() && std::ranges::find(kScaled, object.objType) != std::end(kScaled);
}

void ScaleOverlays(const WindowSLGUnionMap& window, const MapById<Ref<Node>>& nodes) {
  for (const auto& [unitId, node] : nodes) {
    const auto object = window.unitMap.find(unitId);
    if (object != window.unitMap.end()) node->setScale(GetScale(object->second.IsWhole()));
  }
}

}  // namespace

bool WindowSLGUnionMap::CheckMapViewIdx() {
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

void WindowSLGUnionMap::ScaleObject(const MapObject& object) const {
  object.node->setScale(KeepsSize(object) ? GetScale(false) : object.initScale);
  if (const Ref<Node> flag = FindOverlay(Overlay::unitFlag, object.unit->id))
    flag->setScale(GetScale(object.IsWhole()));
}

void WindowSLGUnionMap::UpdateObjectScale() {
  if (const double zoom = GetZoom(); zoom != scaledZoom) {  // new objects already have the right size
    scaledZoom = zoom;
    for (const auto& [unitId, object] : unitMap) object.node->setScale(KeepsSize(object) ? 1 / zoom : object.initScale);
  }
  UpdateBuildingFlagScale();
  UpdateAssembleScale();
  UpdateSelfPlayerScale();
}

void WindowSLGUnionMap::ScaleMarch(const MarchObject& march) const {
  if (march.anim) march.anim->setScale(GetScale(march.viewParam == "default"));
}

void WindowSLGUnionMap::UpdateMarchScale() {
  const double zoom = GetZoom();
  if (std::exchange(scaledMarchZoom, zoom) == zoom) return;  // new ones already have the right size
  for (const auto& [key, march] : marchMap) ScaleMarch(march);
}

void WindowSLGUnionMap::UpdateBuildingFlagScale() { ScaleOverlays(*this, GetOverlays(Overlay::unitFlag)); }

void WindowSLGUnionMap::UpdateAssembleScale() {
  if (unitMapAssembleTip) unitMapAssembleTip->setScale(GetScale(false));
}

void WindowSLGUnionMap::UpdateSelfPlayerScale() { ScaleOverlays(*this, GetOverlays(Overlay::selfPlayerHead)); }

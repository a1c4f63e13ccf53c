// Where the scene's camera looks, and what the HUD is told about it.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/slg/march_way.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/commands.h"

namespace {

constexpr double kReturnSeconds = 0.5;

// The direction from one point to another: from 0 up to 360, counter-clockwise from the x axis.
double GetBearing(const Point& from, const Point& to) {
  const double degrees = std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi;
  return degrees < 0 ? degrees + 360 : degrees;
}

}  // namespace

// A player who asks for a place stops following a march, and stops waiting for another place.
void WindowSLGUnionMap::MoveCameraToPos(double tileX, double tileY, double time, std::optional<double> scale) {
  marches.ClearSelectMarch();
  troopTilePos.reset();
  SendCamera(tileX, tileY, time, scale);
}

void WindowSLGUnionMap::SendCamera(double tileX, double tileY, double time, std::optional<double> scale) {
  constexpr int kPosition = 1, kZoom = 2;
  constexpr double kBeyond = 1000;  // tiles around the map, where an airplane may be followed to
  tileX = std::clamp(tileX, -kBeyond, stage.GetTileNum() + kBeyond);
  tileY = std::clamp(tileY, -kBeyond, stage.GetTileNum() + kBeyond);
  m_posBase = {tileX, tileY};
  // Positions are relative to the middle of the map, which is the lower corner of this tile.
  const int middle = stage.GetTileNum() / 2 - 1;
  const auto [centre, block] = stage.TileToMapPos(middle, middle, true);
  const Point target = stage.TileToMapPos(tileX, tileY, true).position;

  event_scene_camera command;
  command.m_bInSLG = true;
  command.m_fTransitionTime = time;
  command.m_nModifyFlag = kPosition;
  if (scale.value_or(0) > 0) {
    command.m_nModifyFlag |= kZoom;
    command.m_fCameraZoom = *scale;
  }
  command.m_posBase = {centre.x - target.x, centre.y - block.height / 20 - target.y};
  EventManager.PushEvent_Immiditly(command.Make(), 3);
}

void WindowSLGUnionMap::MoveCameraToSelfPos() {
  const SLGMapDesc* desc = GetCurrentSLGMapDesc();
  if (desc && desc->coord) MoveCameraToPos(desc->coord->x, desc->coord->y);
}

void WindowSLGUnionMap::RestoreSavedCameraPosition() {
  const auto tile = std::exchange(gSLGData.savedCenterTile, {});
  const auto scale = std::exchange(gSLGData.savedCameraScale, {});
  if (!tile && !scale) return MoveCameraToSelfPos();
  const auto [x, y] = tile ? *tile : stage.ScreenToTilePos(GetScreenCenter());
  MoveCameraToPos(x, y, kReturnSeconds, scale);
}

void WindowSLGUnionMap::UpdateSelfCityDistance() {
  if (quitSLG) return;
  gSLGData.selfCityIsInScreen = true;
  if (const SLGMapDesc* desc = GetCurrentSLGMapDesc(); desc && desc->coord) {
    const auto toScreen = [this](const TilePoint& tile) {
      return stage.GetMap()->convertToWorldSpace(stage.TileToMapPos(tile).position);
    };
    const Point city = toScreen(*desc->coord);
    const auto [width, height] = GetScreenSize();
    gSLGData.selfCityIsInScreen = city.x >= 0 && city.x <= width && city.y >= 0 && city.y <= height;
    if (!gSLGData.selfCityIsInScreen) {
      const TilePoint centre = gSLGData.centerTile ? *gSLGData.centerTile : stage.ScreenToTilePos(GetScreenCenter());
      gSLGData.selfCityAngle = -GetBearing(toScreen(centre), city);
      gSLGData.selfCityDistance = std::floor(GetTileDistance(centre, *desc->coord));
    }
  }
  PostEvent(EVENT_TYPE::e_event_type_slg_update_self_city_distance);
}

void WindowSLGUnionMap::UpdateMiniMap() {
  if (!quitSLG) PostEvent(EVENT_TYPE::e_event_type_slg_update_mini_map);
}

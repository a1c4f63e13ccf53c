// The part of the map that the player looks at: what the server is asked for, and how its answer is used.
#include <algorithm>

#include "game/slg/march_way.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/map/slg_map.h"

void WindowSLGUnionMap::AddViewArea() {
  const auto [width, height] = GetScreenSize();
  viewArea = {stage.ScreenToTilePos({0, 0}), stage.ScreenToTilePos({0, height}), stage.ScreenToTilePos({width, height}),
              stage.ScreenToTilePos({width, 0})};
}

void WindowSLGUnionMap::UpdateChangeView() {
  if (!viewArea || quitSLG) return;
  SLGViewArea view = *viewArea;
  viewArea.reset();
  view.p1.y = std::min(view.p1.y, stage.GetTileNum());
  view.p2.x = std::max(view.p2.x, 0);
  view.p3.y = std::max(view.p3.y, 0);
  view.p4.x = std::min(view.p4.x, stage.GetTileNum());
  isHvChange = stage.CheckMapViewIdx() || isHvChange;
  RequestSLGChangeView(view, stage.GetLevel(),
                       WhileOpen([this, view] { UpdateSLGChangeViewChunked(view, std::exchange(isHvChange, false)); }));
}

void WindowSLGUnionMap::UpdateSLGChangeViewChunked(const SLGViewArea& requestView, bool isNewLevel) {
  if (quitSLG) return;
  decorations.ShowView(requestView, isNewLevel);
  marches.UpdateMarchAnims();
  marches.UpdateHeadVisible();
  marches.UpdateMarchLines();
  units.UpdateObjectScale();
  overlays.UpdateScale();
  marches.UpdateMarchScale();
  ShowTroopPlace();
}

// Opens the tip of a place that was looked up, once the camera and the units have arrived there.
void WindowSLGUnionMap::ShowTroopPlace() {
  if (!troopTilePos || !decorations.IsInView(*troopTilePos)) return;
  if (GetTileDistance(stage.ScreenToTilePos(GetScreenCenter()), *troopTilePos) >= 2) return;
  SceneClick(*std::exchange(troopTilePos, {}));
}

// Window 620, the map that the player is on, as other code sees it while it is open. It opens with the map's scene;
// everything else controls it through events and the hand-off fields of `gSLGData`.
#pragma once

#include <cstdint>
#include <vector>

#include "game/slg/slg_records.h"
#include "host/ui/window.h"

// A thing that the map shows: a unit or a march.
struct ShownMapObject {
  Ref<SLGUnitData> unit;
  Ref<SLGMarchData> march;
  Point tile;                     // where it is now; a march is between tiles
  std::vector<Ref<Node>> labels;  // what hangs over a unit
};

// ---- What its events carry ----

struct SLGMarchChoice {  // e_event_type_slg_select_march
  std::int64_t marchId = 0;
};
struct SLGSearchGuildParam {  // e_event_type_slg_search_guild: an arrow points there
  TilePoint pos;
};
// Moves the camera to the tile, and has the arrow point there.
void PointAtSLGTile(const TilePoint& tile);
struct RadarOneKeyParam {  // e_event_type_radar_one_key
  std::vector<std::int64_t> helpTasksId;
};

class SLGUnionMapView : public WindowScene {
 public:
  static constexpr int kWindow = 620;
  virtual void UpdateMarchSelect(std::int64_t marchId) = 0;  // the player chooses a march
  virtual Point TileToScreen(const Point& tile) const = 0;
  virtual std::vector<ShownMapObject> GetShownObjects() const = 0;  // the nearest to the middle of the screen first
};

// The open map; empty when there is none.
inline Ref<SLGUnionMapView> GetSLGUnionMap() {
  return RefCast<SLGUnionMapView>(WindowManager.GetCurrentWindowManager().GetWindowByID(SLGUnionMapView::kWindow));
}

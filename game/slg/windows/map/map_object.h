// A unit as the map shows it.
#pragma once

#include <string>

#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/tile_grid.h"
#include "host/ui/node.h"

// References to it are valid until another one is created.
struct MapObject {
  Ref<Node> node;
  std::string objType;            // of SLGObjectType
  int mapViewIdx = 0;             // the detail level that it was dressed for
  std::string viewParam;          // "default" shows all of it, otherwise a file in its place; some kinds have no levels
  double initScale = 1;           // at "default"
  TileClaim claim;                // on the tiles of its footprint
  Ref<SLGUnitData> unit;          // the records that it was dressed from: it is stale when newer ones are held
  Ref<PlayerSimpleRecord> owner;  // kept by UpdateOneUnit2

  bool IsWhole() const { return viewParam == "default"; }
};

// The occupant of a tile: a unit, or a decoration that blocks it.
struct SLGTileHolder {
  Ref<SLGUnitData> unit;
  const SLGDecorationData* decoration = nullptr;  // of the window's layout
};
using MapTiles = TileOccupancy<SLGTileHolder>;

// What stands on a map from the start, and what map objects look like and cover.
//
// The layout of a map (decorations, the zone of each tile, where its chunks of 10 by 10 tiles begin) comes from config
// tables. It is built once for each map and kept until it is cleared. To use it for longer, hold a reference.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/slg/tile_grid.h"
#include "host/config_table.h"
#include "host/ref.h"

class Node;

// One decoration on the map.
struct SLGDecorationData {
  std::int64_t id = 0;  // its row in ct_slg_map_decoration
  TilePoint point;      // the first of its tiles
  int width = 1, height = 1;
  std::string_view anim;              // its file, without ".ani"; held by its row
  bool isBlock = false;               // may block tiles
  std::vector<TilePoint> blockTiles;  // those that it does block
};

struct SLGChunkTileData {
  std::int64_t tileId = 0;  // the chunk's ID, counted row by row
  int zone = 0;
  int bigTileX = 0, bigTileY = 0;  // its first tile
};

struct SLGMapLayout {
  static constexpr std::int16_t kNoZone = INT16_MIN;
  static constexpr std::int32_t kNoDecoration = -1;

  std::map<std::int64_t, Ref<ConfigRow>> decorationCfgMap;  // the rows of ct_slg_map_decoration by ID
  TileGrid<std::int16_t> mapPosCfg;                         // the zone of each tile; below 0: no cities allowed
  std::vector<SLGDecorationData> decorationData;
  TileGrid<std::int32_t> decorationAt;  // an index into decorationData, on a decoration's first tile and on those
                                        // it blocks; a large one that blocks none has all its tiles
  std::map<std::int64_t, SLGChunkTileData> tileData;        // by chunk ID
  std::map<std::int64_t, TilePoint> capitalBuildingPosMap;  // by building
  std::map<int, TilePoint> alliStartPosMap;                 // where the alliances of a home zone begin
  std::map<int, std::int64_t> capitalBuildingZoneMap;       // the building that rules a zone
};

// What the layout places in a chunk.
struct SLGPlaced {
  TilePoint offset;  // from the chunk's first tile
  std::int64_t cfgId = 0;
};

namespace DataSLGCreateUnit {

// ---- What the tables tell ----

TilePoint ReadTile(const std::string& text);                 // or a size: "3,4" or "3|4"
std::vector<SLGPlaced> ReadPlaced(const std::string& text);  // "2,3,101|..."

// ---- The layout ----

// Builds it for the map named in `gSLGData`, unless that has been done.
Ref<const SLGMapLayout> InitDecorationData();
void ClearDecorationData();
Ref<const SLGMapLayout> GetLayout();                            // empty before it is built
std::optional<int> GetMapTileLevelByPos(const TilePoint& pos);  // the zone; builds the layout when it must
std::optional<TilePoint> GetCapitalBuildingPos(std::int64_t cfgId);
std::optional<TilePoint> GetAlliStartPosByZone(int zone);  // where an alliance's home zone begins
// The middle of a building that every alliance has in its home zone. rowId is its row in ct_slg_map_3, the map of one
// alliance; without a zone, the place is on that map.
std::optional<TilePoint> GetHomeBuildingPos(std::int64_t rowId, std::optional<int> zone);

// ---- Looks and footprints ----

// A city as the maps show it: in its owner's skin, or in his nation's style at the level of his headquarters. Without
// an owner it looks like a beginner's. A skin without a picture leaves the current look, or falls back to the nation's
// city.
void ShowCityLook(const Ref<Node>& picture, const Ref<PlayerSimpleRecord>& owner, bool orNation = false);
// The kind that determines a unit's look: a radar unit looks like the goal of its task. Empty for a task that shows
// nothing.
std::string_view GetLookType(const SLGUnitData& unit);
Ref<ConfigRow> GetUnitCfg(const SLGUnitData& unit);  // of that kind; cities have none
void UpdateCitySkin(const Ref<Node>& city, const SLGUnitData& unit);
std::string GetSLGCurMarchSkin(const SLGMarchData& march);  // the file of a march without a skin of its own
// Empty for kinds and sizes that cover no tiles. Not clipped to the map.
TileRect GetObjAllTilePos(const SLGUnitData& unit);
TileRect GetObjTilesBySize2(const TilePoint& point, const Ref<ConfigRow>& cfg);

}  // namespace DataSLGCreateUnit

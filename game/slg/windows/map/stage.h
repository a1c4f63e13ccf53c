// What everything on the map stands on: places, the detail level that belongs to the zoom, and nodes that are used
// again. It knows nothing of what is shown.
//
// Nodes that leave the map are parked under the file that they show, and come back unchanged: after taking one, reset
// it or set up all of it.
#pragma once

#include <boost/unordered/unordered_flat_map.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "game/slg/slg_records.h"
#include "host/config_table.h"
#include "host/ui/tiled_map.h"

struct TilePlace {
  Point position;  // in the map's space
  Size block;      // the size of 10 by 10 tiles
};

class MapStage {
 public:
  void Open(int scene, int tiles, const Ref<TiledMap>& ground);  // at the nearest detail level
  void BeginToLeave() { isInQuitSLG = true; }
  bool IsLeaving() const { return isInQuitSLG; }  // nothing new is created then

  int GetSceneType() const { return sceneType; }
  int GetTileNum() const { return TileNum; }           // tiles a side
  const Ref<TiledMap>& GetMap() const { return map; }  // its middle is at (0, 0); everything hangs in it

  // ---- Places (coordinates.cpp) ----

  TilePlace TileToMapPos(double posX, double posY, bool isFloat = false) const;
  TilePlace TileToMapPos(const TilePoint& tile) const { return TileToMapPos(tile.x, tile.y); }
  TilePoint ScreenToTilePos(const Point& screen) const;
  Point ScreenToTilePosFloat(const Point& screen) const;
  Point TileToScreen(const Point& tile) const;
  int CheckTileXValid(int tileX, int offsetX = 0) const;
  int CheckTileYValid(int tileY, int offsetY = 0) const;

  // ---- Detail levels: rows of ct_slg_hv_setting ----

  bool CheckMapViewIdx();  // whether the zoom has changed the level
  int GetLevel() const { return mapViewIdx; }
  const Ref<ConfigRow>& GetLevelRow() const { return mapViewCfg; }  // may be empty
  bool IsOn(const char* column) const { return mapViewCfg && mapViewCfg->intValue(column) == 1; }
  static double GetZoom();
  static double GetScale(bool isWhole) { return isWhole ? 1 : 1 / GetZoom(); }  // thumbnails keep their size

  // ---- Nodes ----

  Ref<Node> GetAnimByName(std::string_view fileName, bool isReset = false);  // or as it was when it was parked
  void RemoveAnim(const Ref<Node>& node);                                    // parks it; its actions stop
  void ClearAnimCache() { aniFileCache.clear(); }
  void PrintAnimCache() const;

 private:
  int sceneType = 0, TileNum = 0;
  Ref<TiledMap> map;
  bool isInQuitSLG = false;
  int mapViewIdx = 1;
  Ref<ConfigRow> mapViewCfg, mapMaxViewCfg, mapMinViewCfg;  // of this level, the nearest and the farthest
  boost::unordered_flat_map<std::string, std::vector<Ref<Node>>, host::TextHash, std::equal_to<>> aniFileCache;
};

// Without what its previous user has left on it.
Ref<Node> BeginAnew(Ref<Node> node);

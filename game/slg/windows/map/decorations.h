// What stands on the map for good. Decorations come and go with the chunk that their first tile lies in.
#pragma once

#include <boost/unordered/unordered_flat_map.hpp>
#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "game/slg/map_messages.h"
#include "game/slg/windows/map/map_object.h"
#include "game/slg/windows/map/stage.h"

class MapDecorations {
 public:
  MapDecorations(MapStage& stage, MapTiles& tiles) : stage(stage), spawnPoolObjTile(tiles) {}
  void Open(const Ref<const SLGMapLayout>& mapLayout);

  // What the player looks at now. What is new shows within the next frames, or all at once at another level.
  void ShowView(const SLGViewArea& view, bool isNewLevel);
  void OnMapFrameUpdate();  // each frame
  bool IsInView(const TilePoint& tile) const;

 private:
  struct Shown {
    Ref<Node> node;
    int mapViewIdx = 0;
  };
  // How a kind of decoration shows at a detail level.
  struct Look {
    int mapViewIdx = 0;
    int sameAs = 0;  // another level that shows the same file
    bool isHidden = false;
    bool makesRoom = false;     // for what stands there already
    std::string file, skin;     // the skin, if the file has it
    std::optional<int> zOrder;  // empty: among the units
  };

  void BuildDecorationSpatialIndex();
  const Look& GetDecorationLook(const SLGDecorationData& decoration);  // at the present level
  void CreateOrUpdateOneDecoration(const SLGDecorationData& decoration);
  void RemoveDecorationByPosKey(const TilePoint& anchor);
  void ShowBlockedTiles(const Ref<Node>& node, const SLGDecorationData& decoration) const;
  void UpdateBlockDecorationTilePos(const SLGDecorationData& decoration);

  MapStage& stage;
  MapTiles& spawnPoolObjTile;
  Ref<const SLGMapLayout> layout;
  TileRect currentVisibleChunks;             // counted in chunks
  TileGrid<std::vector<int>> spatialChunks;  // a cell a chunk: indexes into the layout's decorations
  std::deque<std::vector<int>> loadQueue;    // lists of them that are still to be shown
  boost::unordered_flat_map<TilePoint, Shown> decorationMap;
  MapById<Look> decorationLooks;   // by the decorations' IDs
  bool showsBlockedTiles = false;  // for developers, who switch it on in their menu
};

// Tiled maps in the TMX format: isometric, and not infinite. The files stand in data/<feature>/maps/.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ui/node.h"

// One layer of a map. It is a node of the map under its name.
class TiledLayer : public Node {
 public:
  // The lower left corner of a block's rectangle in the map's space, also for blocks outside the map. Block (0, 0) is
  // the top corner, x grows to the right and down, y to the left and down.
  Point getPositionAt(int x, int y) const;
  bool HasTile(int x, int y) const;  // false outside the map
  // As in the file: its number among the tiles of all the file's sets, with the upper bits for how it is turned. 0:
  // none.
  std::uint32_t GetTile(int x, int y) const;

 private:
  friend class TiledMap;

  int width_ = 0, height_ = 0;  // in blocks
  Size block_;
  std::vector<std::uint32_t> tiles_;  // row by row
};

// Named after its file, which also names the pictures of the tiles.
class TiledMap : public Node {
 public:
  static Ref<TiledMap> create(const std::string& file);     // throws when there is no such map, or it can't be read
  Ref<TiledLayer> getLayer(const std::string& name) const;  // empty when the map has none with that name
  const Size& getMapSize() const { return mapSize_; }       // in blocks

 private:
  Size mapSize_;
  std::vector<Ref<TiledLayer>> layers_;  // quicker to find than among all that stands on the map
};

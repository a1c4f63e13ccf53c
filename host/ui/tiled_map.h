// Tiled maps in the TMX format: isometric, with their tiles as comma-separated numbers. The files stand in
// data/<feature>/maps/.
#pragma once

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

 private:
  friend class TiledMap;

  int width_ = 0, height_ = 0;  // in blocks
  Size block_;
  std::vector<bool> tiles_;  // row by row
};

class TiledMap : public Node {
 public:
  static Ref<TiledMap> create(const std::string& file);     // throws when there is no such map, or it can't be read
  Ref<TiledLayer> getLayer(const std::string& name) const;  // empty when the map has none with that name
  const Size& getMapSize() const { return mapSize_; }       // in blocks

 private:
  Size mapSize_;
  std::vector<Ref<TiledLayer>> layers_;  // quicker to find than among all that stands on the map
};

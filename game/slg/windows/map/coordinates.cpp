// Tiles, places on the map and points of the screen.
//
// Tile (0, 0) is the map's top corner. x grows to the right and down, y to the left and down.
#include <algorithm>
#include <cmath>

#include "game/slg/tile_grid.h"
#include "game/slg/windows/map/stage.h"
#include "host/scene.h"

namespace {

// Splits a coordinate into its block and the place within it, 0 to 9.
struct BlockPlace {
  int block;
  double inside;

  BlockPlace(double tile, bool isFloat)
      : block(static_cast<int>(std::floor(tile / kChunk))), inside(tile - static_cast<double>(block) * kChunk) {
    if (!isFloat) inside = std::floor(inside);
  }
};

// The camera may have been sent to a tile far beyond the map.
TilePoint Floor(const Point& point) {
  constexpr double kFarthest = 1e9;
  const auto floor = [&](double tile) { return static_cast<int>(std::clamp(std::floor(tile), -kFarthest, kFarthest)); };
  return {floor(point.x), floor(point.y)};
}

}  // namespace

TilePlace MapStage::TileToMapPos(double posX, double posY, bool isFloat) const {
  const Ref<TiledLayer> layer = map->getLayer("layer2");
  if (!layer) return {};
  const BlockPlace x(posX, isFloat), y(posY, isFloat);
  const Point corner = layer->getPositionAt(x.block, y.block), next = layer->getPositionAt(x.block, y.block - 1);
  const Size block{(next.x - corner.x) * 2, (next.y - corner.y) * 2};
  return {{corner.x + block.width * 0.1 * (5 - 0.5 * y.inside + 0.5 * x.inside),
           corner.y + block.height * 0.1 * (9.5 - 0.5 * x.inside - 0.5 * y.inside)},
          block};
}

Point MapStage::ScreenToTilePosFloat(const Point& screen) const {
  const Point point = SceneManager.GetCurScene()->GetGame()->WorldToRenderPosition(screen);
  const Size blocks = map->getMapSize();
  const Rect box = map->getBoundingBox();
  const double across = point.x / (box.width / blocks.width), up = point.y / (box.height / blocks.height);
  const double x = blocks.height - up + across - blocks.width / 2;
  const double y = blocks.height - up - across + blocks.width / 2 - static_cast<double>(TileNum) / kChunk;
  return {x * kChunk, y * kChunk};
}

TilePoint MapStage::ScreenToTilePos(const Point& screen) const { return Floor(ScreenToTilePosFloat(screen)); }

Point MapStage::TileToScreen(const Point& tile) const {
  return map->convertToWorldSpace(TileToMapPos(tile.x, tile.y, true).position);
}

int MapStage::CheckTileXValid(int tileX, int offsetX) const {
  return std::min(std::max(tileX, offsetX), TileNum - 1 - offsetX);
}

int MapStage::CheckTileYValid(int tileY, int offsetY) const { return CheckTileXValid(tileY, offsetY); }

// Territories: the ground is owned by chunks of 10 by 10 tiles, and every owned area has an outline in its owner's
// colour.
//
// On the screen a chunk is a diamond. It draws a line along each side that borders on another owner's ground, a corner
// where two such lines meet, and a small piece at the notch where its lines meet a neighbour's.
#include "game/slg/windows/map/borders.h"

#include "game/common/logger.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "host/enums.h"
#include "host/wrapping_sum.h"

namespace {

// The chunks around one, clockwise from its top corner, as bits.
enum Neighbour : unsigned {
  kTop = 1,
  kUpperRight = 2,
  kRight = 4,
  kLowerRight = 8,
  kBottom = 16,
  kLowerLeft = 32,
  kLeft = 64,
  kUpperLeft = 128
};
struct Step {
  Neighbour neighbour;
  int x, y;  // chunks
};
constexpr Step kSteps[] = {{kTop, -1, -1},  {kUpperRight, 0, -1}, {kRight, 1, -1}, {kLowerRight, 1, 0},
                           {kBottom, 1, 1}, {kLowerLeft, 0, 1},   {kLeft, -1, 1},  {kUpperLeft, -1, 0}};

// From the middle of a corner's tile: a number of half tiles, plus a few units that make the pictures fit.
struct Offset {
  double halvesX, x, halvesY, y;
};

// A line goes from its corner to the next one, and is shorter where a corner piece stands.
struct Line {
  Offset afterCorner;    // where the line begins after a corner piece
  unsigned first, last;  // the neighbours that decide about corner pieces at its ends
  double scales[4];      // with both, with the first, with the last, with none

  double GetScale(unsigned others) const { return scales[(others & first ? 0 : 2) + (others & last ? 0 : 1)]; }
};

struct Piece {
  const char* name;
  const char* picture;
  double skewX, skewY;
  TilePoint corner;          // its tile in the chunk
  unsigned different, same;  // the neighbours that must have another owner, and the same one
  Offset offset;
  const Line* line = nullptr;

  bool IsShown(unsigned others) const { return (others & different) == different && (others & same) == 0; }
  const Offset& GetOffset(unsigned others) const { return line && (others & line->first) ? line->afterCorner : offset; }
};

constexpr const char *kCorner = "base_tile/map_basetile_edge_a.png", *kSide = "base_tile/map_basetile_edge_b.png",
                     *kNotch = "base_tile/map_basetile_edge_c.png";
constexpr TilePoint kTopTile{0, 0}, kRightTile{9, 0}, kBottomTile{9, 9}, kLeftTile{0, 9};

constexpr Line kRightTop{{0, 26.09, 0, -7.68}, kUpperLeft, kLowerRight, {4.46, 5.5, 5.46, 6.505}};
constexpr Line kRightBottom{{0, -10.1, 0, -18.35}, kUpperRight, kLowerLeft, {4.445, 5.505, 5.448, 6.504}};
constexpr Line kLeftBottom{{0, -26.1, 0, 7.75}, kLowerRight, kUpperLeft, {4.44, 5.5, 5.448, 6.505}};
constexpr Line kLeftTop{{0, 10.63, 0, 18.17}, kLowerLeft, kUpperRight, {4.45, 5.505, 5.45, 6.507}};

constexpr Piece kPieces[] = {
    {"up_angle", kCorner, -54.51, 324.6, kTopTile, kUpperRight | kUpperLeft, 0, {0, 0, 1, -1}},
    {"right_top_line", kSide, 54.92, 34.84, kTopTile, kUpperRight, 0, {0, -0.2, 1, -1.1}, &kRightTop},
    {"right_angle", kCorner, 55.09, 34.51, kRightTile, kUpperRight | kLowerRight, 0, {1, -1, 0, 0}},
    {"bottom_angle", kCorner, -234.51, 144.6, kBottomTile, kLowerRight | kLowerLeft, 0, {0, 0.05, -1, 1.05}},
    {"right_bottom_line", kSide, 124.34, 145.13, kRightTile, kLowerRight, 0, {1, -1.2, 0, 0.1}, &kRightBottom},
    {"left_angle", kCorner, -124.91, -145.49, kLeftTile, kLowerLeft | kUpperLeft, 0, {-1, 1.45, 0, -0.15}},
    {"left_bottom_line", kSide, -125.08, -145.16, kBottomTile, kLowerLeft, 0, {0, 0, -1, 1}, &kLeftBottom},
    {"left_top_line", kSide, -54.96, -34.82, kLeftTile, kUpperLeft, 0, {-1, 1.55, 0, -0.25}, &kLeftTop},
    {"up_out_angle", kNotch, -55.51, 324.6, kTopTile, kTop, kUpperLeft | kUpperRight, {0, 1.3, 1, -0.2}},
    {"right_out_angle", kNotch, 54.50, 34.51, kRightTile, kRight, kUpperRight | kLowerRight, {1, 0, 0, -0.9}},
    {"bottom_out_angle", kNotch, -235.51, 144.6, kBottomTile, kBottom, kLowerLeft | kLowerRight, {0, -1.3, -1, 0.1}},
    {"left_out_angle", kNotch, -124.91, -145.49, kLeftTile, kLeft, kLowerLeft | kUpperLeft, {-1, -0.13, 0, 0.975}},
};

Ref<Node> CreatePiece(const Piece& piece, std::int64_t chunk) {
  const Ref<Node> node = Node::create();
  node->setName(std::to_string(chunk) + piece.name);
  node->changeTextureName(piece.picture);
  node->setSkewX(piece.skewX);
  node->setSkewY(piece.skewY);
  node->setAnchorPoint(piece.line ? Point{0, 1} : Point{1, 1});
  return node;
}

// ---- Who owns what ----

bool HasTerritories(int sceneType) {
  return sceneType == SCENE_TYPE::SCENE_SLG_KVK || sceneType == SCENE_TYPE::SCENE_SLG_CAPITAL;
}

// Chunks are counted row by row. The end of a row isn't treated specially: the next row follows.
std::int64_t GetNeighbour(std::int64_t chunk, const Step& step, int sceneType) {
  const int row = sceneType == SCENE_TYPE::SCENE_SLG_CAPITAL ? 41 : 35;
  return WrappingSum(chunk, step.x + static_cast<std::int64_t>(step.y) * row);
}

unsigned FindOtherOwners(std::int64_t chunk, std::int64_t owner, int sceneType) {
  unsigned others = 0;
  for (const Step& step : kSteps) {
    const auto found = gSLGData.slgChunkMap.find(GetNeighbour(chunk, step, sceneType));
    if (found == gSLGData.slgChunkMap.end() || found->second != owner) others |= step.neighbour;
  }
  return others;
}

// Empty for an unknown alliance.
std::optional<std::uint32_t> FindColor(std::int64_t owner, int sceneType) {
  constexpr std::uint32_t kPalette[] = {0x78d7ff, 0x4cffdf, 0x0e97ff, 0xf4ff22, 0xffca0a, 0xff0000, 0xff5a78, 0xa058ff,
                                        0xff0096, 0xff6600, 0x000000, 0x7d2714, 0x273d92, 0x248145, 0x827c0e, 0xeada91};
  const auto pick = [&](std::int64_t number, std::int64_t last, std::uint32_t other) {
    return number >= 1 && number <= last ? kPalette[number - 1] : other;
  };
  if (sceneType == SCENE_TYPE::SCENE_SLG_CAPITAL) {
    constexpr std::int64_t kFirstBuilding = 2101;
    constexpr std::uint32_t kOther = 0xffffff;
    if (owner < 0) return kOther;  // the ground of a building
    const SLGMapAlliance* alliance = GetCapitalAlliInfoByAlliId(owner);
    if (!alliance) return {};
    const std::int64_t building = alliance->firstCfgId != 0 ? alliance->firstCfgId : kFirstBuilding;
    return pick(building - kFirstBuilding + 1, 10, kOther);
  }
  const SLGMapAlliance* alliance = GetSLGKVKAlliInfoByAlliId(owner);
  if (!alliance) return {};
  const auto base = GetSLGBuildingCfgById(alliance->baseCfgId);
  return pick(base ? base->intValue("building_zone") : 0, std::size(kPalette), 0xff0096);
}

}  // namespace

void MapBorders::Open(const Ref<const SLGMapLayout>& mapLayout) {
  layout = mapLayout;
  kvkAlliLineNode = Node::create();
  stage.GetMap()->addChild(kvkAlliLineNode, 20);
  UpdateKVKAlliOccupyLine(gSLGData.slgChunkMap);
}

void MapBorders::UpdateKVKAlliOccupyLine(const std::map<std::int64_t, std::int64_t>& chunkMap) {
  if (!HasTerritories(stage.GetSceneType())) return;
  for (const auto& [chunk, owner] : chunkMap) UpdateOneTileOccupyLine(chunk, owner);
}

// A changed chunk also changes the outlines around it.
void MapBorders::UpdatePartKVKAlliOccupyLine() {
  if (!HasTerritories(stage.GetSceneType())) return;
  std::map<std::int64_t, std::int64_t> chunks = gSLGData.updateSLGChunkMap;
  for (const auto& [chunk, owner] : gSLGData.updateSLGChunkMap) {
    for (const Step& step : kSteps) {
      const auto neighbour = gSLGData.slgChunkMap.find(GetNeighbour(chunk, step, stage.GetSceneType()));
      if (neighbour != gSLGData.slgChunkMap.end()) chunks.insert(*neighbour);
    }
  }
  UpdateKVKAlliOccupyLine(chunks);
}

void MapBorders::UpdateOneTileOccupyLine(std::int64_t tileId, std::int64_t alliId) {
  const auto chunk = layout->tileData.find(tileId);
  if (chunk == layout->tileData.end()) return;
  if (alliId == 0) {
    const auto drawn = borderPieces.find(tileId);
    if (drawn == borderPieces.end()) return;
    for (const Ref<Node>& piece : drawn->second) {
      if (piece) piece->setVisible(false);
    }
    return;
  }
  const auto color = FindColor(alliId, stage.GetSceneType());
  if (!color) return logger.debug("nothing is known of the owner %lld", static_cast<long long>(alliId));

  const unsigned others = FindOtherOwners(tileId, alliId, stage.GetSceneType());
  const auto& [id, zone, left, top] = chunk->second;
  auto& nodes = borderPieces[tileId];
  for (std::size_t i = 0; i < std::size(kPieces); ++i) {
    const Piece& piece = kPieces[i];
    Ref<Node>& node = nodes[i];
    if (!piece.IsShown(others)) {
      if (node) node->setVisible(false);
      continue;
    }
    if (!node) {
      node = CreatePiece(piece, tileId);
      kvkAlliLineNode->addChild(node);
    }
    node->setVisible(true);
    const auto [place, block] = stage.TileToMapPos(left + piece.corner.x, top + piece.corner.y);
    const Offset& offset = piece.GetOffset(others);
    node->setPosition(place.x + offset.halvesX * block.width / 20 + offset.x,
                      place.y + offset.halvesY * block.height / 20 + offset.y);
    if (piece.line) node->setScaleX(piece.line->GetScale(others));
    node->setColor(*color);
  }
}

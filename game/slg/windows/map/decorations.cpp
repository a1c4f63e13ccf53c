// The permanent parts of the map. Decorations come and go with the chunk that their first tile lies in; when chunks
// come into view, a few of their lists are created per frame.
#include <algorithm>

#include "game/common/localization.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/clock.h"

namespace {

constexpr int kChunk = 10;  // tiles
constexpr auto kBlockedTile = "blocked_tile";

// Whether a detail level leaves a decoration out.
bool IsHidden(const ConfigRow& cfg, const Ref<ConfigRow>& level) {
  if (!level) return false;
  switch (cfg.intValue("dec_type")) {
    case 1: return level->strValue("small_dec_show") == "hide";
    case 2: return level->strValue("big_dec_show") == "hide";
    default: return false;
  }
}

std::string GetFile(const SLGDecorationData& decoration, const ConfigRow& cfg, const Ref<ConfigRow>& level) {
  const std::int64_t gear = level && cfg.intValue("resolution") == 1 ? level->intValue("resolution_gear") : 0;
  return std::string(decoration.anim) + (gear > 0 ? "_hv_thumbnail" + ToText(gear) : "") + ".ani";
}

std::optional<int> GetZOrder(const SLGDecorationData& decoration, const ConfigRow& cfg) {
  constexpr int kBelowAll = 9, kGround = 900;
  const std::int64_t kind = cfg.intValue("dtype");
  if (kind == 2) return decoration.id == 601 || decoration.id == 602 ? kBelowAll : kGround;
  if (kind == 1 && decoration.id == 303) return kGround;  // a road
  return {};
}

// Large grounds may still show from another level, and have to be removed when this one hides them.
bool IsLargeGround(std::string_view anim) {
  constexpr std::string_view kGrounds[] = {"slg_map_castle_ground_decor_snow_40x40",
                                           "slg_map_fortrees_ground_decor_snow_20x20", "slg_map_building_castle_moat",
                                           "slg_map_castle_building_decor_capital_war"};
  return std::ranges::find(kGrounds, anim) != std::end(kGrounds);
}

}  // namespace

void WindowSLGUnionMap::InitDecorationData() {
  DataSLGCreateUnit::ClearDecorationData();
  layout = DataSLGCreateUnit::InitDecorationData();
  spawnPoolObjTile = TileOccupancy<SLGTileHolder>(TileNum);
  BuildDecorationSpatialIndex();
}

void WindowSLGUnionMap::BuildDecorationSpatialIndex() {
  spatialChunks = TileGrid<std::vector<int>>(TileNum / kChunk + 1);
  std::vector<bool> isKnown(layout->decorationData.size());
  TileGrid<char> hasAnchor(TileNum + kChunk);
  const int side = layout->decorationAt.GetSide();
  TileRect{0, 0, side, side}.ForEach([&](int x, int y) {
    const int index = layout->decorationAt.At(x, y);
    if (index == SLGMapLayout::kNoDecoration || isKnown[index]) return;
    isKnown[index] = true;
    const TilePoint& anchor = layout->decorationData[index].point;
    if (hasAnchor.At(anchor.x, anchor.y)) return;
    hasAnchor.Set(anchor.x, anchor.y, 1);
    if (std::vector<int>* chunk = spatialChunks.Find(anchor.x / kChunk, anchor.y / kChunk)) chunk->push_back(index);
  });
}

void WindowSLGUnionMap::OnMapFrameUpdate() {
  constexpr std::int64_t kMaxUpdateTime = 5'000;  // µs
  if (quitSLG) return;
  const auto isTaken = [this](const SLGDecorationData& decoration) {
    bool isTaken = false;
    TileRect{decoration.point.x, decoration.point.y, decoration.width, decoration.height}.ForEach(
        [&](int x, int y) { isTaken = isTaken || spawnPoolObjTile.At(x, y); });
    return isTaken;
  };
  const std::int64_t start = host::clocks.ProcessorTime();
  while (!loadQueue.empty()) {
    const std::vector<int> chunk = std::move(loadQueue.front());
    loadQueue.pop_front();
    for (const int index : chunk) {
      const SLGDecorationData& decoration = layout->decorationData[index];
      const DecorationLook& look = GetDecorationLook(decoration);
      if (look.isHidden && !IsLargeGround(decoration.anim)) continue;
      if (look.makesRoom && isTaken(decoration)) continue;
      CreateOrUpdateOneDecoration(decoration);
    }
    if (host::clocks.ProcessorTime() - start > kMaxUpdateTime) return;
  }
}

const DecorationLook& WindowSLGUnionMap::GetDecorationLook(const SLGDecorationData& decoration) {
  DecorationLook& look = decorationLooks[decoration.id];
  if (look.mapViewIdx == mapViewIdx) return look;
  const ConfigRow& cfg = *layout->decorationCfgMap.at(decoration.id);
  const DecorationLook before = std::move(look);
  look = {.mapViewIdx = mapViewIdx,
          .isHidden = IsHidden(cfg, mapViewCfg),
          .makesRoom = cfg.intValue("dtype") == 1 && !decoration.isBlock,
          .file = GetFile(decoration, cfg, mapViewCfg),
          .skin = "state" + ToText(mapViewIdx),
          .zOrder = GetZOrder(decoration, cfg)};
  if (look.file == before.file) look.sameAs = before.mapViewIdx;
  return look;
}

Ref<Node> WindowSLGUnionMap::CreateOrUpdateOneDecoration(const SLGDecorationData& decoration) {
  constexpr int kAmongUnits = 10'000;
  const auto shown = decorationMap.find(decoration.point);
  const bool isShown = shown != decorationMap.end();
  if (isShown && shown->second.mapViewIdx == mapViewIdx) return {};
  const DecorationLook& look = GetDecorationLook(decoration);
  const bool isSame =
      isShown && (shown->second.mapViewIdx == look.sameAs || shown->second.node->getFile() == look.file);
  if (isSame && !look.isHidden) {
    shown->second.mapViewIdx = mapViewIdx;
    return {};
  }
  if (isShown) RemoveDecorationByPosKey(decoration.point);
  if (look.isHidden) return {};

  const Ref<Node> node = GetAnimByName(look.file);
  node->setSkin(node->hasSkin(look.skin) ? look.skin : "");  // it may have another level's
  if (decoration.isBlock) UpdateBlockDecorationTilePos(decoration);
  auto [position, block] = TileToMapPos(decoration.point);
  position.y += block.height / 20;  // half a tile
  node->setPosition(position);
  ShowBlockedTiles(node, decoration);
  map->addChild(node, look.zOrder.value_or(kAmongUnits + decoration.point.y));
  decorationMap[decoration.point] = {node, mapViewIdx};
  return node;
}

void WindowSLGUnionMap::ShowBlockedTiles(const Ref<Node>& node, const SLGDecorationData& decoration) const {
  while (const Ref<Node> old = node->getChildByName(kBlockedTile)) node->removeChild(old);
  if (!showsBlockedTiles) return;
  const Point& origin = node->getPosition();
  for (const TilePoint& tile : decoration.blockTiles) {
    const Ref<Node> mark = Node::createNodeFromFile("slg_build_terrain_tile_state_res.ani");
    const Point place = TileToMapPos(tile).position;
    mark->setName(kBlockedTile);
    mark->setSkin("red");
    mark->setScale(0.4);
    mark->setPosition(place.x - origin.x, place.y - origin.y);
    node->addChild(mark, -1);
  }
}

void WindowSLGUnionMap::RemoveDecorationByPosKey(const TilePoint& anchor) {
  const auto found = decorationMap.find(anchor);
  if (found == decorationMap.end()) return;
  RemoveAnim(found->second.node);
  decorationMap.erase(found);
}

// The tiles stay blocked after the decoration has left the view.
void WindowSLGUnionMap::UpdateBlockDecorationTilePos(const SLGDecorationData& decoration) {
  spawnPoolObjTile.Claim(decoration.blockTiles, {.decoration = &decoration});
}

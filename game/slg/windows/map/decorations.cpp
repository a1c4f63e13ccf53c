// The permanent parts of the map. Decorations come and go with the chunk that their first tile lies in; when chunks
// come into view, a few of their lists are created per frame.
#include "game/slg/windows/map/decorations.h"

#include <algorithm>

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/slg/data_slg.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

constexpr auto kBlockedTile = "blocked_tile";

// The chunks below a view and a margin around it.
TileRect GetChunks(const SLGViewArea& view, int tiles) {
  // The margin widens the view by 2 tiles on each side before it is rounded to chunks. With chunks
  // of 10 tiles, x from 25 to 47 becomes 23 to 49, which is chunks 2 to 4 and a width of 3.
  constexpr int kMargin = 2;  // tiles
  const auto& [p1, p2, p3, p4] = view;
  // Both ends are clamped to the map, so a view that lies wholly beyond an edge still yields the
  // chunks along that edge and not an empty or negative rectangle.
  const auto first = [tiles](int tile) { return std::max(0, std::min(tile, tiles) - kMargin) / kChunk; };
  const auto last = [tiles](int tile) { return std::min(tiles, std::max(tile, 0) + kMargin) / kChunk; };
  const int left = first(std::min({p1.x, p2.x, p3.x, p4.x})), right = last(std::max({p1.x, p2.x, p3.x, p4.x}));
  const int top = first(std::min({p1.y, p2.y, p3.y, p4.y})), bottom = last(std::max({p1.y, p2.y, p3.y, p4.y}));
  return {left, top, right - left + 1, bottom - top + 1};
}

// Whether a detail level leaves a decoration out.
bool IsHidden(const ConfigRow& cfg, const Ref<ConfigRow>& level) {
  // Without a row for the level nothing is hidden.
  if (!level) return false;
  switch (cfg.intValue("dec_type")) {
    case 1: return level->strValue("small_dec_show") == "hide";
    case 2: return level->strValue("big_dec_show") == "hide";
    default: return false;
  }
}

std::string GetFile(const SLGDecorationData& decoration, const ConfigRow& cfg, const Ref<ConfigRow>& level) {
  // The gear counts only for decorations whose own row has resolution 1. Gear 2 turns "x" into
  // "x_hv_thumbnail2.ani"; gear 0, or no level row, gives "x.ani".
  const std::int64_t gear = level && cfg.intValue("resolution") == 1 ? level->intValue("resolution_gear") : 0;
  return std::string(decoration.anim) + (gear > 0 ? "_hv_thumbnail" + ToText(gear) : "") + ".ani";
}

// An empty result means that the decoration is sorted among the units by its tile. A fixed order
// keeps flat ground below them wherever it lies.
std::optional<int> GetZOrder(const SLGDecorationData& decoration, const ConfigRow& cfg) {
  constexpr int kBelowAll = 9, kGround = 900;
  const std::int64_t kind = cfg.intValue("dtype");
  if (kind == 2) return decoration.id == 601 || decoration.id == 602 ? kBelowAll : kGround;
  if (kind == 1 && decoration.id == 303) return kGround;  // a road
  return {};
}

// Large grounds may still show from another level, and have to be removed when this one hides them.
bool IsLargeGround(std::string_view anim) {
  constexpr std::string_view kGrounds[] = {
      "slg_map_castle_ground_decor_snow_40x40", "slg_map_fortrees_ground_decor_snow_20x20",
      "slg_map_building_castle_moat", "slg_map_castle_building_decor_capital_war"};
  // Compared with the bare animation name, before GetFile adds a thumbnail suffix and the
  // extension.
  return Holds(kGrounds, anim);
}

}  // namespace

// The layout has to be set first, because the index is built from it.
void MapDecorations::Open(const Ref<const SLGMapLayout>& mapLayout) {
  layout = mapLayout;
  BuildDecorationSpatialIndex();
}

// A decoration fills many cells of decorationAt but is entered once, under the chunk of its first
// tile. A first tile at (37, 52) goes to chunk (3, 5), and that chunk alone decides when the
// decoration comes and goes.
void MapDecorations::BuildDecorationSpatialIndex() {
  // The extra cell is needed because GetChunks clamps to the tile count itself, so the last chunk
  // it can name is GetTileNum() / kChunk.
  spatialChunks = TileGrid<std::vector<int>>(stage.GetTileNum() / kChunk + 1);
  std::vector<bool> isKnown(layout->decorationData.size());
  TileGrid<char> hasAnchor(stage.GetTileNum() + kChunk);
  const int side = layout->decorationAt.GetSide();
  TileRect{0, 0, side, side}.ForEach([&](int x, int y) {
    const int index = layout->decorationAt.At(x, y);
    if (index == SLGMapLayout::kNoDecoration || isKnown[index]) return;
    isKnown[index] = true;
    const TilePoint& anchor = layout->decorationData[index].point;
    // Shown decorations are keyed by their first tile, so two with the same one could not be told
    // apart. The one that the scan meets first is kept.
    if (hasAnchor.At(anchor.x, anchor.y)) return;
    hasAnchor.Set(anchor.x, anchor.y, 1);
    if (std::vector<int>* chunk = spatialChunks.Find(anchor.x / kChunk, anchor.y / kChunk)) chunk->push_back(index);
  });
}

// Chunks that left the view are cleared first, then new ones are filled. A new level redoes the
// whole view at once, since what is shown may need another file; otherwise only chunks that were
// not visible before are queued.
void MapDecorations::ShowView(const SLGViewArea& view, bool isNewLevel) {
  const TileRect before = currentVisibleChunks, now = GetChunks(view, stage.GetTileNum());
  before.ForEach([&](int x, int y) {
    if (now.Contains(x, y)) return;
    for (const int index : spatialChunks.At(x, y)) RemoveDecorationByPosKey(layout->decorationData[index].point);
  });
  const auto player = DataPlayer.GetPlayerID();
  // Read before anything is created, because ShowBlockedTiles uses it while a decoration is being
  // built.
  showsBlockedTiles = PreferencesStore.getBoolForKey("SLG_Show_Block_Tile" + (player ? ToText(*player) : ""));
  // The lists still waiting are dropped, as the loop below goes through the whole visible area
  // itself.
  if (isNewLevel) loadQueue.clear();
  now.ForEach([&](int x, int y) {
    const std::vector<int>& chunk = spatialChunks.At(x, y);
    if (isNewLevel) {
      for (const int index : chunk) CreateOrUpdateOneDecoration(layout->decorationData[index]);
    } else if (!chunk.empty() && !before.Contains(x, y)) {
      loadQueue.push_back(chunk);
    }
  });
  // Replaced only now: the loops above need the old rectangle to tell which chunks are new and
  // which have gone.
  currentVisibleChunks = now;

  if (gSLGData.isCapital) {  // the ground below the capital reaches far beyond its chunk
    constexpr TilePoint kGround{270, 270};
    const int ground = layout->decorationAt.At(kGround.x, kGround.y);
    // Queued on each call, even when its chunk is out of view and the loop above has just removed
    // it. If it still shows at this level, CreateOrUpdateOneDecoration returns at once.
    if (ground != SLGMapLayout::kNoDecoration) loadQueue.push_front({ground});
  }
}

// Works by whole chunks, so a tile somewhat outside the screen can count as in view.
bool MapDecorations::IsInView(const TilePoint& tile) const {
  return currentVisibleChunks.Contains(tile.x / kChunk, tile.y / kChunk);
}

void MapDecorations::OnMapFrameUpdate() {
  // The time is checked after a whole list, so at least one list is finished per frame and a long
  // one may exceed the limit.
  constexpr std::int64_t kMaxUpdateTime = 5'000;  // µs
  if (loadQueue.empty()) return;
  // Looks at the full width and height of the decoration; a single claimed tile is enough.
  const auto isTaken = [this](const SLGDecorationData& decoration) {
    bool isTaken = false;
    TileRect{decoration.point.x, decoration.point.y, decoration.width, decoration.height}.ForEach([&](int x, int y) {
      isTaken = isTaken || spawnPoolObjTile.At(x, y);
    });
    return isTaken;
  };
  const std::int64_t start = host::clocks.ProcessorTime();
  while (!loadQueue.empty()) {
    const std::vector<int> chunk = std::move(loadQueue.front());
    loadQueue.pop_front();
    for (const int index : chunk) {
      const SLGDecorationData& decoration = layout->decorationData[index];
      const Look& look = GetDecorationLook(decoration);
      // A hidden large ground is let through because CreateOrUpdateOneDecoration is what removes
      // the copy left from an earlier level.
      if (look.isHidden && !IsLargeGround(decoration.anim)) continue;
      if (look.makesRoom && isTaken(decoration)) continue;
      CreateOrUpdateOneDecoration(decoration);
    }
    if (host::clocks.ProcessorTime() - start > kMaxUpdateTime) return;
  }
}

// Looks are kept per decoration ID and worked out again when the level has changed. The first
// decoration of an ID that asks at a level sets the look for the others with that ID.
const MapDecorations::Look& MapDecorations::GetDecorationLook(const SLGDecorationData& decoration) {
  Look& look = decorationLooks[decoration.id];
  if (look.mapViewIdx == stage.GetLevel()) return look;
  const ConfigRow& cfg = *layout->decorationCfgMap.at(decoration.id);
  // The old look is moved out before it is overwritten, since its file and level are compared
  // below.
  const Look before = std::move(look);
  look = {.mapViewIdx = stage.GetLevel(),
          .isHidden = IsHidden(cfg, stage.GetLevelRow()),
          .makesRoom = cfg.intValue("dtype") == 1 && !decoration.isBlock,
          .file = GetFile(decoration, cfg, stage.GetLevelRow()),
          .skin = "state" + ToText(stage.GetLevel()),
          .zOrder = GetZOrder(decoration, cfg)};
  // If level 3 and level 4 use the same file, the look for 4 gets sameAs 3, and nodes made at
  // level 3 are kept without comparing file names.
  if (look.file == before.file) look.sameAs = before.mapViewIdx;
  return look;
}

// Leaves a decoration alone if it already shows at this level, keeps its node if the file is the
// same, and otherwise removes it and builds a new one.
void MapDecorations::CreateOrUpdateOneDecoration(const SLGDecorationData& decoration) {
  constexpr int kAmongUnits = 10'000;
  const auto shown = decorationMap.find(decoration.point);
  const bool isShown = shown != decorationMap.end();
  if (isShown && shown->second.mapViewIdx == stage.GetLevel()) return;
  const Look& look = GetDecorationLook(decoration);
  const bool isSame =
      isShown && (shown->second.mapViewIdx == look.sameAs || shown->second.node->getFile() == look.file);
  if (isSame && !look.isHidden) {
    shown->second.mapViewIdx = stage.GetLevel();
    return;
  }
  // This erases the entry, so the iterator found above must not be used from here on. It also
  // comes before the test for hidden ones, which therefore disappear.
  if (isShown) RemoveDecorationByPosKey(decoration.point);
  if (look.isHidden) return;

  const Ref<Node> node = stage.GetAnimByName(look.file);
  node->setSkin(node->hasSkin(look.skin) ? look.skin : "");  // it may have another level's
  if (decoration.isBlock) UpdateBlockDecorationTilePos(decoration);
  auto [position, block] = stage.TileToMapPos(decoration.point);
  // The block is ten tiles high, so a twentieth of it is half of one: a height of 400 moves the
  // node by 20.
  position.y += block.height / 20;  // half a tile
  node->setPosition(position);
  // Must follow setPosition, because the marks are placed relative to the node.
  ShowBlockedTiles(node, decoration);
  // A larger y lies further down the map and is drawn later. A first tile at (30, 45) gives
  // 10,045, above the fixed orders for ground.
  stage.GetMap()->addChild(node, look.zOrder.value_or(kAmongUnits + decoration.point.y));
  decorationMap[decoration.point] = {node, stage.GetLevel()};
}

void MapDecorations::ShowBlockedTiles(const Ref<Node>& node, const SLGDecorationData& decoration) const {
  while (const Ref<Node> old = node->getChildByName(kBlockedTile)) node->removeChild(old);
  // Old marks are gone by now, so a node that carried some loses them even when the setting is
  // off.
  if (!showsBlockedTiles) return;
  const Point& origin = node->getPosition();
  for (const TilePoint& tile : decoration.blockTiles) {
    const Ref<Node> mark = Node::createNodeFromFile("slg_build_terrain_tile_state_res.ani");
    const Point place = stage.TileToMapPos(tile).position;
    mark->setName(kBlockedTile);
    mark->setSkin("red");
    mark->setScale(0.4);
    // Children are placed relative to their parent: with the node at (500, 300), a tile at (520,
    // 290) gets its mark at (20, -10).
    mark->setPosition(place.x - origin.x, place.y - origin.y);
    node->addChild(mark, -1);
  }
}

// Does nothing if no decoration shows there, so whole chunks can be cleared without checking which
// of their decorations were created.
void MapDecorations::RemoveDecorationByPosKey(const TilePoint& anchor) {
  const auto found = decorationMap.find(anchor);
  if (found == decorationMap.end()) return;
  stage.RemoveAnim(found->second.node);
  decorationMap.erase(found);
}

// The tiles stay blocked after the decoration has left the view.
void MapDecorations::UpdateBlockDecorationTilePos(const SLGDecorationData& decoration) {
  // The claim is given the decoration's address, an element of the layout's list, so the layout
  // has to outlive the claim.
  spawnPoolObjTile.Claim(decoration.blockTiles, {.decoration = &decoration});
}

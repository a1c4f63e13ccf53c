/*
 * Keeps what the map's parts share while the camera moves: the detail level that fits the zoom,
 * and a pool of nodes sorted by the file they show. The level follows the zoom only when
 * CheckMapViewIdx runs; until then its readers get the old one. Nodes go round: RemoveAnim parks
 * one, and GetAnimByName hands it out again, or creates one if none of that file is parked.
 */
#include "game/slg/windows/map/stage.h"

#include <algorithm>
#include <cmath>

#include "game/common/logger.h"
#include "host/scene.h"

void MapStage::Open(int scene, int tiles, const Ref<TiledMap>& ground) {
  sceneType = scene;
  TileNum = tiles;
  map = ground;
  const ConfigTable& levels = TD.getTable("ct_slg_hv_setting");
  // The table has to run from nearest to farthest: its first row also serves zooms above all
  // ranges, its last those below.
  mapViewCfg = mapMaxViewCfg = levels.row(1);
  mapMinViewCfg = levels.row(static_cast<std::int64_t>(levels.count()));
}

// ---- Detail levels ----

double MapStage::GetZoom() { return SceneManager.GetCurScene()->GetGame()->GetCameraScale(); }

bool MapStage::CheckMapViewIdx() {
  // A zoom of 0.0058 is 58, although the product is slightly off.
  const double zoom = std::round(GetZoom() * 1e10) / 1e6;
  const auto& levels = TD.getTable("ct_slg_hv_setting").m_rows;
  // Both ends count, so where two ranges meet, the earlier row wins.
  const auto found = std::ranges::find_if(levels, [zoom](const Ref<ConfigRow>& row) {
    return row->doubleValue("vision_min") <= zoom && zoom <= row->doubleValue("vision_max");
  });
  Ref<ConfigRow> level;
  if (found != levels.end()) {
    level = *found;
  } else if (mapMaxViewCfg && zoom > mapMaxViewCfg->doubleValue("vision_max")) {
    level = mapMaxViewCfg;
  } else if (mapMinViewCfg && zoom < mapMinViewCfg->doubleValue("vision_min")) {
    level = mapMinViewCfg;
  }
  if (!level || level->intValue("ID") == mapViewIdx) return false;  // between two levels the current one stays
  mapViewIdx = level->int32Value("ID");
  mapViewCfg = level;
  logger.debug("the map's detail level is %d now", mapViewIdx);
  return true;
}

// ---- Nodes ----

Ref<Node> BeginAnew(Ref<Node> node) {
  node->Restore();
  // Callbacks of the last user would otherwise still run for the next one.
  node->callbackButton = {};
  node->callbackAnimEnd = node->callbackAnimEvent = {};
  node->setVisible(true);
  return node;
}

Ref<Node> MapStage::GetAnimByName(std::string_view fileName, bool isReset) {
  const auto parked = aniFileCache.find(fileName);
  if (parked == aniFileCache.end() || parked->second.empty()) {
    const Ref<Node> node = Node::createNodeFromFile(fileName);
    node->KeepForReuse();  // its parent may be parked with it, and a reset of the parent must not drop it
    return node;
  }
  const Ref<Node> node = std::move(parked->second.back());
  parked->second.pop_back();
  return isReset ? BeginAnew(node) : node;
}

void MapStage::RemoveAnim(const Ref<Node>& node) {
  if (!node) return;
  node->stopAllActions();  // or it would go on moving for its next user
  // The cache takes its reference before the parent lets go, so the node outlives its removal.
  // Parking a node twice would hand it to two users.
  aniFileCache[node->getFile()].push_back(node);
  node->removeFromParent();
}

void MapStage::PrintAnimCache() const {
  logger.debug("---- parked nodes ----");
  for (const auto& [file, nodes] : aniFileCache) logger.debug("%s: %zu", file.c_str(), nodes.size());
  logger.debug("----------------------");
}

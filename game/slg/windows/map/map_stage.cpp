/*
 * Keeps the map's scene settings and a cache of used animation nodes, parked by file. A node taken
 * with GetAnimByName goes back through RemoveAnim, and a later request for the same file gets it
 * again instead of loading a new one. Without a reset it returns as its last user left it.
 */
#include "game/slg/windows/map/map_stage.h"

#include "game/common/logger.h"

void MapStage::Open(int scene, int tiles, const Ref<TiledMap>& ground) {
  sceneType = scene;
  TileNum = tiles;
  map = ground;
  const ConfigTable& levels = TD.getTable("ct_slg_hv_setting");
  // The levels are rows counted from 1, and the map opens at the first.
  mapViewCfg = mapMaxViewCfg = levels.row(1);
  mapMinViewCfg = levels.row(static_cast<std::int64_t>(levels.count()));
}

Ref<Node> BeginAnew(Ref<Node> node) {
  node->Restore();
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
  // Parked first, so that the cache holds a reference when the parent drops its own.
  aniFileCache[node->getFile()].push_back(node);
  node->removeFromParent();
}

void MapStage::PrintAnimCache() const {
  logger.debug("---- parked nodes ----");
  for (const auto& [file, nodes] : aniFileCache) logger.debug("%s: %zu", file.c_str(), nodes.size());
  logger.debug("----------------------");
}

/*
 * Holds objects by inserting them into sets of shared pointers and releases them by erasing;
 * addref and delref do so on globalCache.
 */
#include "game/common/cache.h"

HoldingTable globalCache;
HoldingTable InitLayers;
HoldingTable CachedWindows;

void addref(const std::shared_ptr<const void>& object) { rely(object, globalCache); }
void delref(const std::shared_ptr<const void>& object) { rely_end(object, globalCache); }

void rely(const std::shared_ptr<const void>& object, HoldingTable& holder) {
  // Null never becomes an entry.
  if (object) holder.insert(object);
}

void rely_end(const std::shared_ptr<const void>& object, HoldingTable& holder) { holder.erase(object); }

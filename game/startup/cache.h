// Holding tables: an object stays alive while it is in one. Holding is not counted: one removal releases it.
#pragma once

#include <memory>
#include <unordered_set>

#include "host/ref.h"

using HoldingTable = std::unordered_set<std::shared_ptr<const void>>;

// What must outlive the call that made it: battle worlds, pooled nodes.
extern HoldingTable globalCache;
extern HoldingTable InitLayers;     // the login window, while notices lie on it
extern HoldingTable CachedWindows;  // every window that the factory made, until the host has closed it

void addref(const std::shared_ptr<const void>& object);
void delref(const std::shared_ptr<const void>& object);
void rely(const std::shared_ptr<const void>& object, HoldingTable& holder);
void rely_end(const std::shared_ptr<const void>& object, HoldingTable& holder);

template <class T> void addref(const Ref<T>& object) { addref(std::shared_ptr<const void>(object.shared())); }
template <class T> void delref(const Ref<T>& object) { delref(std::shared_ptr<const void>(object.shared())); }
template <class T> void rely(const Ref<T>& object, HoldingTable& holder) {
  rely(std::shared_ptr<const void>(object.shared()), holder);
}
template <class T> void rely_end(const Ref<T>& object, HoldingTable& holder) {
  rely_end(std::shared_ptr<const void>(object.shared()), holder);
}

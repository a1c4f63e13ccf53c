// Tables that keep objects alive: an object lives while it is in one. Entries aren't counted: one removal releases it.
#pragma once

#include <memory>
#include <unordered_set>

#include "host/ref.h"

using HoldingTable = std::unordered_set<std::shared_ptr<const void>>;

// For what must outlive the call that made it: battle worlds, pooled nodes.
extern HoldingTable globalCache;
extern HoldingTable InitLayers;     // the login window that notices lie on, until the host has closed it
extern HoldingTable CachedWindows;  // every window that the factory made, until the host has closed it

void addref(const std::shared_ptr<const void>& object);
void delref(const std::shared_ptr<const void>& object);
void rely(const std::shared_ptr<const void>& object, HoldingTable& holder);
void rely_end(const std::shared_ptr<const void>& object, HoldingTable& holder);

template <class T> void addref(const Ref<T>& object) { addref(object.shared()); }
template <class T> void delref(const Ref<T>& object) { delref(object.shared()); }
template <class T> void rely(const Ref<T>& object, HoldingTable& holder) { rely(object.shared(), holder); }
template <class T> void rely_end(const Ref<T>& object, HoldingTable& holder) { rely_end(object.shared(), holder); }

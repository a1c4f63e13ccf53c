/*
 * Removes items from the bag and remembers their counts and marks, so that GiveBackItems can
 * restore both.
 */
#include "game/items/taken_items.h"

#include "game/common/enums.h"
#include "game/common/events.h"

std::vector<ItemRecord> TakeItems(const std::vector<ItemRecord>& items) {
  std::vector<ItemRecord> taken;
  for (const ItemRecord& item : items) {
    if (item.count <= 0) continue;
    const auto held = GetItemData(item.itemId);
    taken.push_back({item.itemId, item.count, held ? held->status : 0});
    ModifyItemNum(item.itemId, -item.count);
  }
  return taken;
}

void GiveBackItems(const std::vector<ItemRecord>& items) {
  for (const ItemRecord& item : items) {
    ModifyItemNum(item.itemId, item.count, false);
    // The count goes back first, so that the lookup can find the item's entry again.
    if (const auto held = GetItemData(item.itemId)) held->status = item.status;
  }
  PostEvent(EVENT_TYPE::e_event_type_items_updated);
}

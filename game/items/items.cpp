/*
 * Keeps the client's copy of the player's items and sends the requests that change it. The bag
 * lives twice in gPlayerData, as a list and as a cache by item ID, and Store, Drop and
 * UpdatePlayerItems change both together. Gifts for the alliance have a separate list, sorted by
 * expiry. Local gains and losses go through ModifyItemNum, while server records replace what is
 * held. Replies to requests are booked through HandleRewardData for the award and Pay for the
 * cost.
 */
#include "game/items/items.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/items/bag.h"
#include "game/items/item_messages.h"
#include "game/items/missing_item.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/net/network.h"

namespace {

void PostItemsUpdated() { PostEvent(EVENT_TYPE::e_event_type_items_updated); }

// An item without a config row counts as an ordinary one.
bool IsCorpsGift(std::int64_t itemId) {
  constexpr int kCorpsGift = 4;
  const Ref<ConfigRow> row = GetItemById(itemId);
  return row && row->intValue("item_para4") == kCorpsGift;
}

// The server may send any count; with this limit, values and prices can still be calculated.
std::int64_t BoundCount(std::int64_t count) {
  constexpr std::int64_t kMost = 1'000'000'000'000;
  return std::clamp(count, -kMost, kMost);
}

// Limits the count in the caller's own record, not in a copy.
void Store(const Ref<ItemRecord>& record) {
  record->count = BoundCount(record->count);
  StoreRecord(gPlayerData.items, gPlayerData.itemsCache, &ItemRecord::itemId, record);
}
void Drop(std::int64_t itemId) { DropRecord(gPlayerData.items, gPlayerData.itemsCache, &ItemRecord::itemId, itemId); }

// Gifts with the same expiry keep their order, so a newly added one goes behind its equals.
void SortCorpsItems() {
  std::stable_sort(gPlayerData.corpsItems.begin(), gPlayerData.corpsItems.end(), [](const auto& a, const auto& b) {
    return a->expireTime < b->expireTime;
  });
}

// Without a config row there is no price, and nothing is booked.
void PayForOne(std::int64_t itemId) {
  const Ref<ConfigRow> row = GetItemById(itemId);
  if (row) Pay({.diamonds = row->doubleValue("item_price")});
}

}  // namespace

// ---- The bag ----

std::int64_t GetItemNum(std::int64_t itemId) {
  // Reads the cache, which spares a walk through the list; an item not held counts as 0.
  const auto found = gPlayerData.itemsCache.find(itemId);
  return found == gPlayerData.itemsCache.end() ? 0 : found->second->count;
}

Ref<ItemRecord> GetItemData(std::int64_t itemId) { return FindRecord(gPlayerData.itemsCache, itemId); }

bool IsHasBuildingSpeedItem() {
  return std::any_of(gPlayerData.items.begin(), gPlayerData.items.end(), [](const auto& item) {
    if (item->count <= 0) return false;
    const Ref<ConfigRow> row = GetItemById(item->itemId);
    if (!row) return false;
    const std::string& type = row->strValue("item_type");
    return type == "build_speedup" || type == "all_speedup";
  });
}

bool IsHaveExpBook() {
  return std::ranges::any_of(kExpBooks, [](std::int64_t item) { return GetItemNum(item) > 0; });
}

void ModifyItemNum(std::int64_t itemId, std::int64_t diff, bool isDispatchEvent) {
  constexpr int kNew = 2;
  // Gifts are kept in corpsItems, one record per gift, so a total by item ID must not create a bag
  // record for them.
  if (IsCorpsGift(itemId)) return;
  if (const auto item = GetItemData(itemId)) {
    // Both summands are bounded, so the sum stays within 2'000'000'000'000 either way and cannot
    // overflow before it is limited again.
    item->count = BoundCount(item->count + BoundCount(diff));
    // Taking 5 from a stock of 3 gives -2 and removes the record without an error; the error below
    // is for items that aren't held at all.
    if (item->count <= 0) Drop(itemId);
  } else {
    // This throws, so a new record is stored only for a gain.
    if (diff <= 0) logger.error<MissingItemError>("使用道具出错：无法找到道具 " + ToText(itemId));
    Store(MakeRef(ItemRecord{.itemId = itemId, .count = diff, .status = kNew}));
  }
  // Callers that change several items pass false and post one event themselves, as
  // HandleRewardData does.
  if (isDispatchEvent) PostItemsUpdated();
}

// The record must not be empty: its count is read at once.
void UpdateOneItem(const Ref<ItemRecord>& record) {
  if (record->count > 0) {
    Store(record);
  } else {
    Drop(record->itemId);
  }
  PostItemsUpdated();
}

void UpdatePlayerItems(std::vector<Ref<ItemRecord>> items, std::vector<Ref<CorpsItemRecord>> corpsItems) {
  // Empty stacks go before the cache is built, so that an item found there has a positive count.
  std::erase_if(items, [](const auto& item) { return item->count <= 0; });
  for (const auto& item : items) item->count = BoundCount(item->count);
  StoreRecords(gPlayerData.items, gPlayerData.itemsCache, &ItemRecord::itemId, std::move(items));
  // A call without the second argument empties the gift list.
  gPlayerData.corpsItems = std::move(corpsItems);
  SortCorpsItems();
}

// ---- Costs ----

bool IsEnoughItems(const std::vector<ItemCount>& cost) {
  // An entry without an ID is passed over and one without a count asks for 0, so an empty cost is
  // always met.
  return std::ranges::all_of(cost, [](const ItemCount& item) {
    return !item.id || GetItemNum(*item.id) >= item.count.value_or(0);
  });
}

// ---- Gifts for the alliance ----

void AddOneCorpsItem(const Ref<CorpsItemRecord>& record) {
  if (!record) return;
  gPlayerData.corpsItems.push_back(record);
  SortCorpsItems();
  PostItemsUpdated();
}

void DeleteOneCorpsItem(std::int64_t id) {
  auto& gifts = gPlayerData.corpsItems;
  // Searches by the gift's own ID, since several gifts can share an itemId. An unknown ID changes
  // nothing.
  const auto found = std::find_if(gifts.begin(), gifts.end(), [id](const auto& gift) { return gift->id == id; });
  if (found != gifts.end()) gifts.erase(found);
}

// ---- Requests ----

std::vector<host::Deed> UseItemRequest::Once() const {
  const Ref<ConfigRow> row = GetItemById(itemId);
  // The player takes several rations in a row. Only diamonds could be spent by mistake.
  if (row && !useDiamond && row->intValue("item_effect") == ItemUseType::kEnergy) return {};
  // All shields count as one: they are about the same city.
  const bool isShield = row && row->strValue("item_type") == "city_protect";
  // The deed names the item but not the count: using 1 and using 5 of the same item list the same
  // deed. An item without a config row is listed this way too.
  return host::ListDeeds(isShield ? host::Deed("shield the city") : host::Deed("use item", itemId));
}

void RequestSyncBackpack(std::function<void()> callback) {
  SendRequestQuietly(BackpackRequest{}, [callback](BackpackReply* reply) {
    if (reply) {
      // Logged before the list is moved out of the reply, after which its size would say nothing.
      logger.info("%zu items", reply->items.size());
      UpdatePlayerItems(std::move(reply->items), std::move(reply->corpsItems));
      UpdatePlayerEquips(reply->heroEquips);
    }
    // Runs without a reply as well, so whoever waits for the reload can go on; the old bag is then
    // still in place.
    if (callback) callback();
  });
}

void RequestUseItem(std::int64_t itemId, std::int64_t useCount, const std::vector<int>& index, bool useDiamond,
                    std::function<void()> callback) {
  // Captures by value, because the reply arrives after this function and its reference parameters
  // are gone.
  SendRequestQuietly(UseItemRequest{itemId, useCount, index, useDiamond}, [=](const UseItemReply* reply) {
    if (!reply || !reply->award) return;
    HandleRewardData(reply->award);
    if (useDiamond) {
      PayForOne(itemId);  // callers buy one use at a time
    } else {
      // The award's event went out before the cost was taken. ModifyItemNum, called by Pay, posts
      // another if the item is still held, so listeners see the reduced count.
      Pay({.items = {{itemId, useCount}}});
    }
    if (callback) callback();
  });
}

void RequestBuyItemByCfg(std::int64_t itemId, std::int64_t count, std::function<void()> callback) {
  SendRequest(BuyItemRequest{itemId, count}, [=](const ItemAwardReply& reply) {
    // Price and callback don't depend on the award; HandleRewardData ignores an empty one.
    PayForOne(itemId);  // callers buy one at a time
    HandleRewardData(reply.award);
    if (callback) callback();
  });
}

void RequestExchangeReward(const std::string& cdKey, std::function<void()> callback) {
  SendRequest(GiftCodeRequest{cdKey}, [callback](const ItemAwardReply* reply) {
    if (!reply || !reply->award) return;
    // Pop-up and booking share one award. HandleRewardData works on a copy of its item list, so
    // what the pop-up lists stays as it was sent.
    ShowReward(reply->award);
    HandleRewardData(reply->award);
    if (callback) callback();
  });
}

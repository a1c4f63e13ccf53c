// The player's items: the bag, and the gifts that the player may only hand out to the alliance.
//
// Every change to the bag posts e_event_type_items_updated, unless told not to.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "host/ref.h"

struct ItemCount;

struct ItemRecord {
  std::int64_t itemId = 0;  // row of ct_item
  std::int64_t count = 0;
  int status = 0;  // 0 seen, 1 marked with a red point, 2 marked as new
};

// A gift for the alliance. Several may be of one item.
struct CorpsItemRecord {
  std::int64_t id = 0;
  std::int64_t itemId = 0;  // row of ct_item, with item_para4 4
  std::int64_t count = 0;
  int status = 0;
  std::int64_t expireTime = 0;  // ms
};

// ---- The bag ----

std::int64_t GetItemNum(std::int64_t itemId);
// The record that the bag itself holds: it shows later changes.
Ref<ItemRecord> GetItemData(std::int64_t itemId);
bool IsHasBuildingSpeedItem();

// What gives heroes and commanders experience, the smallest first.
inline constexpr std::array<std::int64_t, 4> kExpBooks = {130110001, 130120001, 130130001, 130140001};
bool IsHaveExpBook();

// Books a gain or a loss on the client. Taking from an item that the bag doesn't hold throws; gifts for the alliance
// are never touched.
void ModifyItemNum(std::int64_t itemId, std::int64_t diff, bool isDispatchEvent = true);
// Replaces the held record with the server's; a count of 0 removes it.
void UpdateOneItem(const Ref<ItemRecord>& record);
// Replaces the bag and the gifts, without an event.
void UpdatePlayerItems(std::vector<Ref<ItemRecord>> items, std::vector<Ref<CorpsItemRecord>> corpsItems = {});

// ---- Costs ----

struct ItemCost {
  std::int64_t itemId = 0, itemNum = 0;
};
// Whether the bag holds a whole cost, as SplitItemRewards reads it from config.
bool IsEnoughItems(const std::vector<ItemCount>& cost);

// ---- Gifts for the alliance, in the order of their expiry ----

void AddOneCorpsItem(const Ref<CorpsItemRecord>& record);
void DeleteOneCorpsItem(std::int64_t id);  // without an event

// ---- Requests ----

// Reloads the bag and the equipment, at each login and after a battle whose answer was lost.
void RequestSyncBackpack(std::function<void()> callback = {});
// Uses an item, or pays the price of one use in diamonds. `index` holds the entries chosen from a choice box. The cost
// and the award are booked; without an award neither is, and there is no callback.
void RequestUseItem(std::int64_t itemId, std::int64_t useCount, const std::vector<int>& index = {},
                    bool useDiamond = false, std::function<void()> callback = {});
// Buys an item, and books its price in diamonds.
void RequestBuyItemByCfg(std::int64_t itemId, std::int64_t count, std::function<void()> callback = {});
// Trades a gift code for a reward, and shows it. Without a reward there is no callback.
void RequestExchangeReward(const std::string& cdKey, std::function<void()> callback = {});

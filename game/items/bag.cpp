/*
 * Builds what the bag window shows from the player's stores and the config. ct_item is first
 * turned into an index from item ID to tab, rank and usability, which IndexBagItems can prepare
 * ahead of time. PrepareBagData runs items and unexpired gifts through that index, counting marks
 * for the item tabs while collecting entries for the requested one, then sorts these by rank.
 * Equipment has its own list and order. Entries share the stores' records.
 */
#include "game/items/bag.h"

#include <algorithm>
#include <boost/unordered/unordered_flat_map.hpp>
#include <cmath>
#include <tuple>
#include <type_traits>
#include <utility>

#include "game/common/logger.h"
#include "game/common/server_timing.h"
#include "game/equip/data_equip.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

// An item's position in the bag. For most of a full bag, nothing else is needed.
struct ItemPlace {
  Ref<ConfigRow> row;
  int label = 0;  // the tab
  std::int64_t rank = 0;
  bool canBeUsed = false;
};
using ItemPlaces = boost::unordered_flat_map<std::int64_t, ItemPlace>;

ItemPlaces ReadItemPlaces(const ConfigTable& items) {
  ItemPlaces places;
  // An empty table has to leave here, since front() below needs at least one column.
  if (items.m_rows.empty()) return places;
  const std::string& key = items.columns().list.front().name;
  places.reserve(items.count());
  for (const auto& row : items.m_rows) {
    // emplace keeps the first row if an ID occurs twice.
    places.emplace(
        row->intValue(key),
        ItemPlace{row, row->int32Value("item_label"), row->intValue("item_rank"), row->intValue("button_status") > 0});
  }
  return places;
}

const ItemPlaces& GetItemPlaces() { return TD.getTable("ct_item").Derived(ReadItemPlaces); }

// Sorting a tab's entries only moves keys and positions. Entries with equal keys keep their order.
template <class Key, class MakeEntry>
std::vector<BagEntry> Sort(std::vector<std::pair<Key, std::size_t>> places, MakeEntry makeEntry) {
  std::ranges::stable_sort(places, {}, [](const auto& place) -> const Key& { return place.first; });
  std::vector<BagEntry> entries;
  entries.reserve(places.size());
  for (const auto& [key, place] : places) entries.push_back(makeEntry(place));
  return entries;
}

// Worn pieces first, then the best ones.
std::vector<BagEntry> ListEquips() {
  const auto& equips = gEquipData.equips;
  const ConfigTable& kinds = TD.getTable("ct_hero_equipment");
  std::vector<std::pair<std::tuple<bool, int, std::int64_t, std::int64_t>, std::size_t>> places;
  places.reserve(equips.size());
  for (const auto& equip : equips) {
    // Tuples compare from left to right and false sorts before true, so a worn piece of level 3
    // precedes an unworn one of level 10. Negating level and score puts high values first; cfgId
    // settles ties. places.size() is read before the push and so equals the piece's index in
    // equips.
    places.push_back({{equip->heroId <= 0, -equip->lvl, -equip->score, equip->cfgId}, places.size()});
  }
  auto entries = Sort(std::move(places), [&](std::size_t i) {
    return BagEntry{.equip = equips[i], .row = kinds.row(equips[i]->cfgId)};
  });
  std::erase_if(entries, [](const BagEntry& entry) { return !entry.row; });
  return entries;
}

}  // namespace

std::int64_t BagEntry::GetItemId() const { return item ? item->itemId : corpsItem ? corpsItem->itemId : 0; }
std::int64_t BagEntry::GetCount() const { return item ? item->count : corpsItem ? corpsItem->count : 0; }
// Returns a reference into the shared record, so writing to it changes the store. One of the three
// Refs must be set, as equip is dereferenced last without a test.
int& BagEntry::Status() const { return item ? item->status : corpsItem ? corpsItem->status : equip->status; }

void IndexBagItems() { GetItemPlaces(); }

BagContents PrepareBagData(int tab) {
  BagContents bag;
  std::vector<BagEntry> found;
  std::vector<std::pair<std::int64_t, std::size_t>> ranks;  // of what was found
  const ItemPlaces& places = GetItemPlaces();
  // The member pointer's type follows from the record passed in, which lets one lambda fill either
  // item or corpsItem.
  const auto add = [&](const auto& item, Ref<std::decay_t<decltype(*item)>> BagEntry::* member) {
    const auto held = places.find(item->itemId);
    if (held == places.end()) {
      logger.info("the bag holds item %lld, which config doesn't know", static_cast<long long>(item->itemId));
      return;
    }
    const ItemPlace& place = held->second;
    // Keeps the label a valid index into itemNewCount, and keeps items out of the equipment tab.
    if (place.label < Bag_Type::Resources || place.label > Bag_Type::Other) return;
    // Counted before the tab is compared, so that the other item tabs get their numbers too.
    if (item->status != 0 && place.canBeUsed) ++bag.itemNewCount[place.label];
    if (place.label != tab) return;
    // The position must be taken before the push: it is the index that the new entry gets in
    // found.
    ranks.emplace_back(place.rank, found.size());
    found.push_back({.row = place.row});
    found.back().*member = item;
  };
  const std::int64_t now = ServerSeconds();
  for (const auto& item : gPlayerData.items) add(item, &BagEntry::item);
  for (const auto& gift : gPlayerData.corpsItems) {
    // Milliseconds are cut to whole seconds: a gift expiring at 5999 ms is already left out at
    // second 5.
    if (now < gift->expireTime / 1000) add(gift, &BagEntry::corpsItem);
  }
  // While the equipment function is closed, that tab comes out empty, because no item passes the
  // label check. Each position occurs once in ranks, so its entry can be moved out of found.
  bag.entries = tab == Bag_Type::Equip && IsFuncOpen(FUNC_UNLOCK_TYPE::heroEquip)
                    ? ListEquips()
                    : Sort(std::move(ranks), [&](std::size_t i) { return std::move(found[i]); });
  return bag;
}

std::int64_t GetMaxUsableNum(const BagEntry& entry) {
  if (!entry.row || entry.equip) return 1;
  const ConfigRow& row = *entry.row;
  std::int64_t most = std::min(row.intValue("batch_limited"), entry.GetCount());
  const int effect = row.int32Value("item_effect");
  if (row.intValue("item_label") == Bag_Type::Resources && effect != ItemUseType::kChoiceBox) {
    // Here the effect is a resource code. With room for 2500 and 1000 per item, 2 fit, even if 10
    // are owned and allowed in one batch.
    const double each = row.doubleValue("item_para1"), room = GetPlayerMaxResource(effect) - GetPlayerResource(effect);
    // An item that gives nothing never fills the storage, and there is no point in using many.
    const double fitting = each > 0 ? std::floor(room / each) : 0;
    // Compared as doubles first, so that a quotient too large for an integer is never cast.
    if (fitting < static_cast<double>(most)) most = static_cast<std::int64_t>(fitting);
  }
  // Also raises the result to 1 when the storage is full or overfull, where fitting is 0 or
  // negative.
  return std::max<std::int64_t>(most, 1);
}

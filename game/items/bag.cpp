#include "game/items/bag.h"

#include <algorithm>
#include <boost/unordered/unordered_flat_map.hpp>
#include <cmath>
#include <tuple>
#include <type_traits>
#include <utility>

#include "game/common/enums.h"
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

// Where an item stands in the bag. Most of a full bag is only asked for this.
struct ItemPlace {
  Ref<ConfigRow> row;
  int label = 0;  // the tab
  std::int64_t rank = 0;
  bool canBeUsed = false;
};
using ItemPlaces = boost::unordered_flat_map<std::int64_t, ItemPlace>;

ItemPlaces ReadItemPlaces(const ConfigTable& items) {
  ItemPlaces places;
  if (items.m_rows.empty()) return places;
  const std::string& key = items.columns().list.front().name;
  for (const auto& row : items.m_rows) {
    places.emplace(row->intValue(key), ItemPlace{row, static_cast<int>(row->intValue("item_label")),
                                                 row->intValue("item_rank"), row->intValue("button_status") > 0});
  }
  return places;
}

// Entries on their way into a tab. Those with equal keys stay in their order.
template <class Key> class Sorter {
 public:
  explicit Sorter(std::size_t most) {
    entries_.reserve(most);
    places_.reserve(most);
  }
  void Add(Key key, BagEntry entry) {
    places_.emplace_back(std::move(key), entries_.size());
    entries_.push_back(std::move(entry));
  }
  std::vector<BagEntry> Take() {
    std::ranges::sort(places_);
    std::vector<BagEntry> sorted;
    sorted.reserve(entries_.size());
    for (const auto& [key, index] : places_) sorted.push_back(std::move(entries_[index]));
    return sorted;
  }

 private:
  std::vector<BagEntry> entries_;
  std::vector<std::pair<Key, std::size_t>> places_;  // keys are far lighter to move than entries
};

// Worn pieces first, then the best ones.
std::vector<BagEntry> ListEquips() {
  Sorter<std::tuple<bool, int, std::int64_t, std::int64_t>> sorter(gEquipData.equips.size());
  const ConfigTable& kinds = TD.getTable("ct_hero_equipment");
  for (const auto& equip : gEquipData.equips) {
    const auto row = kinds.row(equip->cfgId);
    if (row) {
      sorter.Add({equip->heroId <= 0, -equip->lvl, -equip->score, equip->cfgId}, {.equip = equip, .row = row});
    }
  }
  return sorter.Take();
}

}  // namespace

std::int64_t BagEntry::GetItemId() const { return item ? item->itemId : corpsItem ? corpsItem->itemId : 0; }
std::int64_t BagEntry::GetCount() const { return item ? item->count : corpsItem ? corpsItem->count : 0; }
int& BagEntry::Status() const { return item ? item->status : corpsItem ? corpsItem->status : equip->status; }

BagContents PrepareBagData(int tab) {
  BagContents bag;
  Sorter<std::int64_t> sorter(gPlayerData.items.size());  // by rank
  const ItemPlaces& places = TD.getTable("ct_item").Derived(ReadItemPlaces);
  const auto add = [&](const auto& item, Ref<std::decay_t<decltype(*item)>> BagEntry::*member) {
    const auto found = places.find(item->itemId);
    if (found == places.end()) {
      logger.info("the bag holds item %lld, which config doesn't know", static_cast<long long>(item->itemId));
      return;
    }
    const ItemPlace& place = found->second;
    if (place.label < Bag_Type::Resources || place.label > Bag_Type::Other) return;
    if (item->status != 0 && place.canBeUsed) ++bag.itemNewCount[place.label];
    if (place.label != tab) return;
    BagEntry entry{.row = place.row};
    entry.*member = item;
    sorter.Add(place.rank, std::move(entry));
  };
  const std::int64_t now = ServerSeconds();
  for (const auto& item : gPlayerData.items) add(item, &BagEntry::item);
  for (const auto& gift : gPlayerData.corpsItems) {
    if (now < gift->expireTime / 1000) add(gift, &BagEntry::corpsItem);
  }
  bag.entries = tab == Bag_Type::Equip && IsFuncOpen(FUNC_UNLOCK_TYPE::heroEquip) ? ListEquips() : sorter.Take();
  return bag;
}

std::int64_t GetMaxUsableNum(const BagEntry& entry) {
  if (!entry.row || entry.equip) return 1;
  const ConfigRow& row = *entry.row;
  std::int64_t most = std::min(row.intValue("batch_limited"), entry.GetCount());
  const int effect = static_cast<int>(row.intValue("item_effect"));
  if (row.intValue("item_label") == Bag_Type::Resources && effect != ItemUseType::kChoiceBox) {
    const double each = row.doubleValue("item_para1"), room = GetPlayerMaxResource(effect) - GetPlayerResource(effect);
    // An item that gives nothing never fills the storage, and nobody wants many of them.
    const double fitting = each > 0 ? std::floor(room / each) : 0;
    if (fitting < static_cast<double>(most)) most = static_cast<std::int64_t>(fitting);
  }
  return std::max<std::int64_t>(most, 1);
}

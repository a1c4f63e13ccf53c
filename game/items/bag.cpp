#include "game/items/bag.h"

#include <algorithm>
#include <cmath>
#include <tuple>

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

void AddItem(BagContents& bag, BagEntry entry) {
  entry.row = GetItemById(entry.GetItemId());
  if (!entry.row) {
    logger.info("the bag holds item %lld, which config doesn't know", static_cast<long long>(entry.GetItemId()));
    return;
  }
  const auto label = entry.row->intValue("item_label");
  if (label < Bag_Type::Resources || label > Bag_Type::Other) return;
  if (entry.Status() != 0 && entry.row->intValue("button_status") > 0) ++bag.itemNewCount[label];
  bag.itemGroups[label].push_back(std::move(entry));
}

// Worn pieces first, then the best ones.
bool IsEquipBefore(const BagEntry& a, const BagEntry& b) {
  const auto key = [](const HeroEquipRecord& equip) {
    return std::tuple(equip.heroId <= 0, -equip.lvl, -equip.score, equip.cfgId);
  };
  return key(*a.equip) < key(*b.equip);
}

}  // namespace

std::int64_t BagEntry::GetItemId() const { return item ? item->itemId : corpsItem ? corpsItem->itemId : 0; }
std::int64_t BagEntry::GetCount() const { return item ? item->count : corpsItem ? corpsItem->count : 0; }
int& BagEntry::Status() const { return item ? item->status : corpsItem ? corpsItem->status : equip->status; }

BagContents PrepareBagData() {
  BagContents bag;
  const std::int64_t now = ServerSeconds();
  for (const auto& item : gPlayerData.items) AddItem(bag, {.item = item});
  for (const auto& gift : gPlayerData.corpsItems) {
    if (now < gift->expireTime / 1000) AddItem(bag, {.corpsItem = gift});
  }
  for (int label = Bag_Type::Resources; label <= Bag_Type::Other; ++label) {
    std::ranges::stable_sort(bag.itemGroups[label], {},
                             [](const BagEntry& entry) { return entry.row->intValue("item_rank"); });
  }
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::heroEquip)) return bag;
  std::vector<BagEntry>& pieces = bag.itemGroups[Bag_Type::Equip];
  for (const auto& equip : gEquipData.equips) {
    if (const auto row = TD.getTable("ct_hero_equipment").row(equip->cfgId)) {
      pieces.push_back({.equip = equip, .row = row});
    }
  }
  std::ranges::stable_sort(pieces, IsEquipBefore);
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

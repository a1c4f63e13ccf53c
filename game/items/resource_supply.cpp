/*
 * Collects the bag's packs for each missing resource and marks how many of each to use.
 * SuggestResourceItems runs GetOwned and Suggest per shortfall, then sorts the joined list;
 * IsCoveredByOneOfEach works on such a list without looking at the marks.
 */
#include "game/items/resource_supply.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "game/items/items.h"
#include "game/player/resources.h"
#include "host/config_table.h"

namespace {

double GetAmount(const ResourceSupplyItem& item) { return item.row->doubleValue("item_para1"); }

std::vector<ResourceSupplyItem> GetOwned(int resIdx, int resType) {
  std::vector<ResourceSupplyItem> owned;
  for (const auto& row : TD.getTable("ct_item").rowsInt("item_effect", resType)) {
    const std::int64_t itemId = row->intValue("ID"), count = GetItemNum(itemId);
    if (count > 0) owned.push_back({resIdx, resType, itemId, row, count});
  }
  return owned;
}

// Config lists the packs of a resource from small to large. Whole packs that fit are taken first; one more only when
// the smaller ones can't fill the rest.
void Suggest(std::vector<ResourceSupplyItem>& owned, const ResourceShortfall& shortfall) {
  const double cap = GetPlayerMaxResource(shortfall.resType);
  double held = GetPlayerResource(shortfall.resType);
  // A full storage makes this zero or less, so the loop marks nothing.
  double need = std::min(shortfall.lackResNum, cap - held);
  double smaller = 0;  // what the packs before the present one hold
  for (const auto& item : owned) smaller += GetAmount(item) * static_cast<double>(item.hasItemNum);
  for (std::size_t i = owned.size(); i-- > 0 && need > 0;) {
    ResourceSupplyItem& item = owned[i];
    const double amount = GetAmount(item), count = static_cast<double>(item.hasItemNum);
    if (amount <= 0) continue;
    smaller -= amount * count;
    double taken = std::min(std::floor(need / amount), count);
    const bool isRestLeft = need - taken * amount > 0, isMoreOwned = taken < count;
    const bool isRestCovered = smaller >= need - taken * amount;
    // Missing 1500 with two packs of 1000 and three of 100: one large pack leaves 500, the small
    // ones hold only 300, so a second large pack is taken if the storage has room. With five small
    // packs, those fill the rest instead.
    if (isRestLeft && isMoreOwned && !isRestCovered && held + (taken + 1) * amount <= cap) ++taken;
    need -= taken * amount;
    held += taken * amount;
    item.costItemNum = static_cast<std::int64_t>(taken);
  }
}

}  // namespace

std::vector<ResourceSupplyItem> SuggestResourceItems(const std::vector<ResourceShortfall>& shortfalls) {
  std::vector<ResourceSupplyItem> items;
  for (std::size_t i = 0; i < shortfalls.size(); ++i) {
    auto owned = GetOwned(static_cast<int>(i), shortfalls[i].resType);
    Suggest(owned, shortfalls[i]);
    items.insert(items.end(), owned.begin(), owned.end());
  }
  std::ranges::stable_sort(items, {}, [](const ResourceSupplyItem& item) {
    // False sorts before true, so packs with a suggested count lead within their resource.
    return std::tuple(item.resIdx, item.costItemNum == 0, item.row->intValue("item_rank"));
  });
  return items;
}

bool IsCoveredByOneOfEach(const ResourceShortfall& shortfall, const std::vector<ResourceSupplyItem>& items) {
  double missing = shortfall.lackResNum;
  for (const auto& item : items) {
    // Each kind counts once, however many are owned.
    if (item.resType == shortfall.resType) missing -= GetAmount(item);
  }
  return missing <= 0;
}

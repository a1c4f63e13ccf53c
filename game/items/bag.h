// What the player owns, sorted into the tabs of the bag (window 300).
//
// An entry holds the store's own record, not a copy: a mark cleared in the bag is cleared everywhere.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct CorpsItemRecord;
struct HeroEquipRecord;
struct ItemRecord;

// The kinds of tabs; an item's stands in the column item_label.
namespace Bag_Type {
inline constexpr int Resources = 1;
inline constexpr int AddSpeed = 2;
inline constexpr int Hero = 3;
inline constexpr int Other = 4;
inline constexpr int Equip = 5;
}  // namespace Bag_Type

// What an item is for: its column item_effect. In the tab of resources it is the code of a resource instead, or a
// choice box.
namespace ItemUseType {
inline constexpr int kHeroGrowth = 6;
inline constexpr int kRecruit = 7;
inline constexpr int kChoiceBox = 11;
inline constexpr int kRandomBox = 12;
inline constexpr int kGift = 13;
inline constexpr int kHead = 14;
inline constexpr int kHeadFrame = 15;
inline constexpr int kHeroFragments = 17;     // of no certain hero
inline constexpr int kOneHeroFragments = 19;  // they raise one hero
inline constexpr int kHeroCompose = 20;       // they become a hero
inline constexpr int kEnergy = 22;            // for the shared maps
inline constexpr int kEquipRemake = 23;
inline constexpr int kEquipAwake = 24;
inline constexpr int kEquipShop = 25;
inline constexpr int kEquipFragments = 26;
inline constexpr int kMoveCity = 27;
inline constexpr int kCityShield = 28;
}  // namespace ItemUseType

struct BagEntry {
  // One of the three is set.
  Ref<ItemRecord> item;
  Ref<CorpsItemRecord> corpsItem;  // a gift for the alliance
  Ref<HeroEquipRecord> equip;
  Ref<ConfigRow> row;  // of ct_item, or of ct_hero_equipment

  std::int64_t GetItemId() const;  // 0 for equipment
  std::int64_t GetCount() const;   // likewise
  int& Status() const;             // 0 seen, 1 marked with a red point, 2 marked as new
};

struct BagContents {
  std::vector<BagEntry> entries;                        // of one tab
  std::array<int, Bag_Type::Equip + 1> itemNewCount{};  // in each, of marked items that can be used
};

void IndexBagItems();  // finds the place of each item: at the login, so that the bag opens faster

// The content of a tab of the bag. Equipment is listed once its function is open. Items missing from config are left
// out.
BagContents PrepareBagData(int tab);

// The most that one use can take: at least 1, even when it is more than fits into the storage.
std::int64_t GetMaxUsableNum(const BagEntry& entry);

/*
 * Reads the config rows of a box or drop bag and turns those on offer into entries, each a hero or
 * another reward. One form carries ready icon parameters, which ShowRewardBoxEntry paints into a
 * cell; the other carries plain ids and numbers. Both pass through the same filter, so they agree
 * on what is offered.
 */
#include "game/icons/reward_box.h"

#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/items/bag.h"
#include "game/items/reward_filter.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The two bag tables name their type and count columns differently, so the caller passes them in.
// A hero takes its star from the row, always has level 1 and ignores the count.
RewardBoxEntry MakeEntry(const ConfigRow& row, const char* typeColumn, const char* countColumn) {
  const std::int64_t id = row.intValue("drop_prop_id");
  RewardBoxEntry entry;
  if (row.intValue(typeColumn) == kHeroDrop) {
    entry.hero = MakeRef(HeroIconParam{.heroModelId = id, .star = row.int32Value("star"), .level = 1});
  } else {
    entry.reward = MakeRef(RewardEntry{.rewardId = id, .rewardCount = row.intValue(countColumn)});
  }
  return entry;
}

// The rows of a bag that are currently offered.
std::vector<Ref<ConfigRow>> GetOffered(const char* table, std::int64_t bagId) {
  std::vector<Ref<ConfigRow>> offered;
  for (const auto& row : TD.getTable(table).rowsInt("drop_bag_id", bagId)) {
    if (FilterRewardBox(row)) offered.push_back(row);
  }
  return offered;
}

}  // namespace

// Any other effect returns an empty list. Random boxes give num_min as the count, and maxNum stays
// 0 for them.
std::vector<RewardBoxEntry> GetRewardBoxCfg(int itemEffect, std::int64_t bagId) {
  std::vector<RewardBoxEntry> entries;
  if (itemEffect == ItemUseType::kRandomBox) {
    for (const auto& row : GetOffered("ct_dropbag", bagId)) entries.push_back(MakeEntry(*row, "drop_type", "num_min"));
  } else if (itemEffect == ItemUseType::kChoiceBox) {
    for (const auto& row : GetOffered("ct_reward_bag", bagId)) {
      entries.push_back(MakeEntry(*row, "reward_type", "number"));
      entries.back().maxNum = row->intValue("reward_num");
    }
  }
  return entries;
}

void ShowRewardBoxEntry(const Ref<Node>& cell, const RewardBoxEntry& entry) {
  const Ref<Node> prop = cell->At("item_prop");
  cell->setSkin(entry.hero ? "hero" : "prop");
  cell->At("name_label")->setVisible(false);
  if (entry.hero) {
    ShowHeroHeadIcon(cell->At("item_hero"), *entry.hero);
  } else {
    // An entry without a hero must have a reward, as it is dereferenced here.
    UpdateRewardIcon(prop, *entry.reward);
    // Set after painting, because UpdateRewardIcon puts a skin of its own on the node, "package"
    // for an item that names none.
    prop->setSkin("reward");
  }
}

std::vector<DropBagEntry> GetRewardBoxCfg2(std::int64_t dropBagId) {
  std::vector<DropBagEntry> entries;
  for (const auto& row : GetOffered("ct_dropbag", dropBagId)) {
    const std::int64_t id = row->intValue("drop_prop_id");
    if (row->intValue("drop_type") == kHeroDrop) {
      // The level isn't read from the row and stays at its default of 1.
      entries.push_back({.rewardType = "hero", .heroModelId = id, .star = row->int32Value("star")});
    } else {
      entries.push_back({.rewardType = "item", .itemId = id, .itemNum = row->intValue("num_min")});
    }
  }
  return entries;
}

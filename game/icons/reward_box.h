// What boxes and drop bags hold, for icons.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class Node;
struct HeroIconParam;
struct RewardEntry;

inline constexpr int kHeroDrop = 4;  // the "drop_type" or "reward_type" of a hero

// A hero or another reward: one of them is set.
struct RewardBoxEntry {
  Ref<HeroIconParam> hero;
  Ref<RewardEntry> reward;
  std::int64_t maxNum = 0;  // in choice boxes: how many can be chosen
};

// itemEffect: the item's, of ItemUseType. Nothing but for boxes.
std::vector<RewardBoxEntry> GetRewardBoxCfg(int itemEffect, std::int64_t bagId);

// Fills a cell of "prop_hero_1_4line_left.ani".
void ShowRewardBoxEntry(const Ref<Node>& cell, const RewardBoxEntry& entry);

// The content of a bag of ct_dropbag, for callers that draw the entries themselves.
struct DropBagEntry {
  std::string rewardType;        // "hero" or "item"
  std::int64_t heroModelId = 0;  // a hero
  int level = 1, star = 0;
  std::int64_t itemId = 0, itemNum = 0;  // anything else; below 100 a resource code
};
std::vector<DropBagEntry> GetRewardBoxCfg2(std::int64_t dropBagId);

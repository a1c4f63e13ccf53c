// The tip of an item. Hero cards show their hero, skin fragments the skin, and boxes what is in them.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "host/ref.h"

class Node;
struct RewardBoxEntry;
struct RewardEntry;

void ShowItemTips(const Ref<Node>& anchor, std::int64_t itemId, std::optional<std::int64_t> count = {});
// The tip of any displayed reward: a resource or an item.
void ShowRewardItemView(const Ref<Node>& anchor, const RewardEntry& entry);

// Fills the list of contents in a tip; nothing for a tip without one.
void updateRewardTipsLsit(const Ref<Node>& tip, const std::vector<RewardBoxEntry>& entries);

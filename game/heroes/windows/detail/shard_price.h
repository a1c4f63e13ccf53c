// Steps that are paid in a hero's own shards. His universal shards may stand in for those that are missing, which makes
// a second way to pay, with a button of its own.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/heroes/hero_growth.h"
#include "host/ref.h"

class ConfigRow;
class Node;

struct ShardPrice {
  std::int64_t own = 0, universal = 0;  // the items; no universal one: 0 or less
  std::int64_t need = 0;
};
ShardPrice GetShardPrice(const Ref<ConfigRow>& heroConfig, std::int64_t need);  // for stars and awakening

// Fills the part of a layout that has the looks "skin1" (own shards), "skin2" (universal ones) and "skin3" (both).
void ShowShardPrice(const Ref<Node>& node, const ShardPrice& price, const std::string& buttonText);

// What the player pays: 1 with own shards alone, 2 with all that he has and universal ones. Nothing when there are too
// few: he learns where to get them.
std::optional<HeroItems> PayShardPrice(const ShardPrice& price, int way);

// An item's picture with a text beside it.
void ShowShards(const Ref<Node>& node, std::int64_t item, const std::string& text);
// How many the player has of those needed, as rich text: "{C=#ff3d3d}3{C=#ffffff}/10".
std::string GetNeedColor(std::int64_t itemId, std::int64_t needNum);

// Books the material that a step returns, and shows it. For the moment at which the step's celebration is closed.
void TakeReturnedMaterial(const Ref<Award>& award);

// Steps that are paid for with a hero's own shards. Universal shards may replace missing ones, which gives a second way
// to pay, with its own button.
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

// Fills a panel's "consume_anim" and its buttons. The looks "skin1" (own shards), "skin2" (universal ones) and "skin3"
// (both) tell what of it shows.
void ShowShardPrice(const Ref<Node>& panel, const ShardPrice& price, const std::string& buttonText);

// How the player pays: 1 only with own shards, 2 with all own shards and universal ones. Empty when there are too few;
// he is shown where to get more.
std::optional<HeroItems> PayShardPrice(const ShardPrice& price, int way);

// An item's picture with a text beside it, by their number in the price.
void ShowShards(const Ref<Node>& price, int number, std::int64_t item, const std::string& text);
// How many the player has of those needed, as rich text: "{C=#ff3d3d}3{C=#ffffff}/10".
std::string GetNeedColor(std::int64_t itemId, std::int64_t needNum);

// Books the material that a step returns, and shows it. Call this when the step's celebration is closed.
void TakeReturnedMaterial(const Ref<Award>& award);

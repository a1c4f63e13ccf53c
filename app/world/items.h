// The sample player's bag. Whoever pays or grants items in the sample world does it here.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

class LocalServer;
struct Award;
struct ItemCount;

extern std::map<std::int64_t, std::int64_t> sampleItems;  // counts by item

// Takes a cost as config tells it. False when the bag lacks a part of it; then it keeps all.
bool TakeSampleItems(const std::vector<ItemCount>& cost);
// Gives the player the items and resources of an award.
void GrantSampleAward(LocalServer& server, const Award& award);

// The activities of the sample world, and what the sample player has reached in them. Whoever grants something there
// writes it into these records: the next details show it.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "host/ref.h"

class LocalServer;
struct ActivityRecord;
struct Award;
struct RewardEntry;

extern std::map<std::int64_t, Ref<ActivityRecord>> sampleActivities;  // by ID; some haven't begun yet

extern std::int64_t sampleTokenCoins;

// Gives the player a reward that config lists: the items, and diamonds.
Ref<Award> GrantSampleReward(LocalServer& server, const std::vector<RewardEntry>& rewards);

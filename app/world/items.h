// The sample player's bag. Everything in the sample world pays and grants items here.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "game/common/record_list.h"
#include "host/ref.h"

struct Award;
struct CorpsItemRecord;
struct ItemCount;
struct RewardEntry;

extern std::map<std::int64_t, std::int64_t> sampleItems;  // counts by item
extern std::vector<CorpsItemRecord> sampleCorpsItems;     // gifts that he may hand out to his alliance, until they end
extern std::optional<double> sampleMunition;

// Takes a cost given by config. False when the bag can't pay all of it; then nothing is taken.
bool TakeSampleItems(const std::vector<ItemCount>& cost);
// Adds rewards as config lists them, each kind once. Numbers below 100 are resource codes.
void AddSampleRewards(const std::vector<ItemCount>& rewards, Award& award);
// Gives the player the items and resources of an award, and returns it for the answer: from that the client books them.
Ref<Award> GiveSampleAward(Award award);
Ref<Award> GiveSampleRewards(const std::vector<ItemCount>& rewards);  // as config lists them
Ref<Award> GiveSampleRewards(const std::vector<RewardEntry>& rewards);
Ref<Award> GiveSampleDiamonds(std::int64_t count);
void BringSampleAward(const Award& award);  // without an answer: the client hears what the player has now
// Notes a reward that comes once. False when it was claimed before.
template <class Id> bool ClaimOnce(std::vector<Id>& claimed, Id id) {
  if (Holds(claimed, id)) return false;
  claimed.push_back(id);
  return true;
}

// Takes a resource, 1 to 4, or diamonds, 11. False when the player has less, unless diamonds pay for what is missing.
bool TakeSampleResource(std::int64_t code, double count, bool useDiamond = false);
// The same for a cost given by config, by code: all of it or nothing.
bool TakeSampleResources(const std::vector<ItemCount>& cost, bool useDiamond = false);
// Both items and a resource, or neither.
bool TakeSampleCost(const std::vector<ItemCount>& items, std::int64_t code, double count, bool useDiamond);
bool TakeSampleDiamonds(double price);
bool ChargeSampleDiamonds(double price);  // the same where the client books nothing: it hears what is left
// Takes one of an item, or in its place the diamonds that it costs.
bool TakeSampleItem(std::int64_t itemId, bool useDiamond);

// The sample player's bag. Everything in the sample world pays and grants items here.
#pragma once

#include <cstdint>
#include <functional>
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

// ---- What he pays. False when he has less; then nothing is taken. ----

bool TakeSampleItems(const std::vector<ItemCount>& cost);
bool TakeSampleItem(std::int64_t itemId, bool useDiamond);  // one, or in its place the diamonds that it costs
bool TakeSampleDiamonds(double price);
bool ChargeSampleDiamonds(double price);  // where the client books nothing: it hears what is left
// By its code, 11 for diamonds. With useDiamond they pay for what is missing of the others.
bool TakeSampleResource(std::int64_t code, double count, bool useDiamond = false);
bool TakeSampleResources(const std::vector<ItemCount>& cost, bool useDiamond = false);
bool TakeSampleCost(const std::vector<ItemCount>& items, std::int64_t code, double count, bool useDiamond);  // both

// ---- What he gets ----

// Gives him the items and resources of an award, and returns it for the answer: from that the client books them.
Ref<Award> GiveSampleAward(Award award);
Ref<Award> GiveSampleRewards(const std::vector<ItemCount>& rewards);  // as config lists them
Ref<Award> GiveSampleRewards(const std::vector<RewardEntry>& rewards);
Ref<Award> GiveSampleDiamonds(std::int64_t count);
// What the claims would grant, and now don't: for a mail.
Award CollectSampleAwards(const std::function<void()>& claim);
void BringSampleAward(const Award& award);  // without an answer: the client hears what he has now
// Adds rewards as config lists them, each kind once. Numbers below 100 are resource codes.
void AddSampleRewards(const std::vector<ItemCount>& rewards, Award& award);
// Notes a reward that comes once. False when it was claimed before.
template <class Id> bool ClaimOnce(std::vector<Id>& claimed, Id id) {
  if (Holds(claimed, id)) return false;
  claimed.push_back(id);
  return true;
}

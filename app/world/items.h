// The sample player's bag. Whoever pays or grants items in the sample world does it here.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "host/ref.h"

class LocalServer;
struct Award;
struct ItemCount;

extern std::map<std::int64_t, std::int64_t> sampleItems;  // counts by item
extern std::optional<double> sampleMunition;

// Takes a cost as config tells it. False when the bag lacks a part of it; then it keeps all.
bool TakeSampleItems(const std::vector<ItemCount>& cost);
// Adds rewards as config lists them, each kind once: below 100 they are resources, by code.
void AddSampleRewards(const std::vector<ItemCount>& rewards, Award& award);
// Gives the player the items and resources of an award.
void GrantSampleAward(LocalServer& server, const Award& award);
void BringSampleAward(LocalServer& server, const Award& award);  // the same unasked: the client hears what he has now
// The same for an answer that brings the award.
Ref<Award> GiveSampleAward(LocalServer& server, Award award);
Ref<Award> GiveSampleDiamonds(LocalServer& server, std::int64_t count);
// Takes a resource, 1 to 4, or diamonds, 11. False when the player has less, unless diamonds pay for what is missing.
bool TakeSampleResource(LocalServer& server, std::int64_t code, double count, bool useDiamond = false);
// The same for a cost as config tells it, by code: all of it or nothing.
bool TakeSampleResources(LocalServer& server, const std::vector<ItemCount>& cost, bool useDiamond = false);

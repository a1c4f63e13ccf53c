// What the player's orders in the city cost, and whether he can give them. The prices of single jobs are in
// host/city.h.
#pragma once

#include <cstdint>
#include <optional>

#include "host/city.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/net/records.h"

namespace host {

CityCost CostOf(const Ref<ConfigRow>& row);
// Takes what something costs. What is missing is bought with diamonds, or the player is asked and nothing is taken;
// `question` then carries what he is asked about.
std::optional<Payment> Pay(const CityCost& cost, Shortfall shortfall, event_message_box_resource_not_enough question);
std::optional<Payment> PayDiamonds(std::int64_t price);  // without enough, he is asked whether he buys some
void GiveBack(const CityCost& cost);

// Whether a queue is free for a building; `event` tells the layer what was about to begin.
bool HasQueue(std::int64_t buildingId, int event);

bool IsOrdered(std::int64_t buildingId);  // an order is on its way; until it is carried out, no other one is taken
bool IsBuilderOrdered(std::int64_t buildingId);  // that order is to build or upgrade: it takes a queue

int GetCapacity(const TRBBuilding& barracks, std::int64_t armyModelId);  // how many troops of a type it holds
double TrainingTime(std::int64_t armyModelId, int count);                // seconds

}  // namespace host

// What the player's orders do to his city: host/stand_ins/city_orders.cpp. By then host/city_orders.cpp has checked
// them and taken what they cost; it tells the game of them once they are carried out, when `done` is called.
//
// A server that books for itself goes by `shortfall`: with kPayDiamonds, diamonds pay for what is missing. Pass on its
// answer's player after `done`, which gives back what a cancelled order has cost: his record has that already.
#pragma once

#include <cstdint>
#include <functional>

#include "host/city.h"
#include "host/net/records.h"

namespace host::orders {

using Done = std::function<void()>;

void Build(const TRBBuilding& placed, double seconds, Shortfall shortfall,
           std::function<void(std::int64_t buildingId)> done);
void Upgrade(std::int64_t buildingId, double seconds, Shortfall shortfall, Done done);
void Remove(std::int64_t buildingId, Shortfall shortfall, Done done);  // by RemoveBuilding
void Train(const TRBBuilding& barracks, std::int64_t armyModelId, int count, Shortfall shortfall, Done done);
void Research(std::int64_t group, double seconds, Shortfall shortfall, Done done);

// What goes on there ends at once, or is given up.
void Finish(std::int64_t buildingId, Done done);
void FinishResearch(std::int64_t group, Done done);
// Trains that many more troops and ends all that goes on there. Only diamonds pay for it.
void FillAndFinish(const TRBBuilding& barracks, int count, Done done);
void Cancel(std::int64_t buildingId, Done done);  // removes one that is still being built
void CancelResearch(Done done);

}  // namespace host::orders

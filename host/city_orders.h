// What the player's orders do to his city: host/stand_ins/city_orders.cpp. By then host/city_orders.cpp has checked
// them and taken what they cost; it tells the game of them once they are carried out, when `done` is called.
#pragma once

#include <cstdint>
#include <functional>

#include "host/net/records.h"

namespace host::orders {

using Done = std::function<void()>;

void Build(const TRBBuilding& placed, double seconds, std::function<void(std::int64_t buildingId)> done);
void Upgrade(std::int64_t buildingId, double seconds, Done done);
void Remove(std::int64_t buildingId, Done done);  // by RemoveBuilding
void Train(const TRBBuilding& barracks, std::int64_t armyModelId, int count, Done done);
void Research(std::int64_t group, double seconds, Done done);

// What goes on there ends at once, or is given up.
void Finish(std::int64_t buildingId, Done done);
void FinishResearch(std::int64_t group, Done done);
void Cancel(std::int64_t buildingId, Done done);  // removes one that is still being built
void CancelResearch(Done done);

}  // namespace host::orders

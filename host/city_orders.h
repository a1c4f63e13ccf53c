// What the player's orders do to his city: host/stand_ins/city_orders.cpp. By then host/city_orders.cpp has checked
// them and taken what they cost.
//
// Yours sends the order and passes on the answer: each building by GameScriptDataCenter.UpdateBuilding, or by
// RemoveBuilding when it is gone, and research by UpdateTechnology. Research also keeps its centre busy: that
// building's record has to tell (kBuildingState_Build_Busy). Then it calls `done`, which tells the game and gives back
// what a cancelled order has cost. The answer's player comes last, as his record has that already.
//
// Research that has ended has a completeTime of 0, or none. One that has passed means that the end is due: the game
// then adds a level.
//
// Until `done` is called or destroyed, the building takes no other order, and nothing says why. Destroy it when the
// order is refused, isn't answered in time, or is on its way when the session ends, as SendRequestQuietly does. After
// the first two, call GameNetRequest.requestAllPlayerData, which brings back what was paid. If the server carries an
// order out only then, it has to tell of it by push 21282, with the new `resources`, and of research also by 11330.
#pragma once

#include <cstdint>
#include <functional>

#include "host/city.h"
#include "host/net/records.h"

namespace host::orders {

using Done = std::function<void()>;

// A server that books for itself needs only `paid.shortfall`: with kPayDiamonds, diamonds pay for what is missing.
void Build(const TRBBuilding& placed, double seconds, const Payment& paid,
           std::function<void(std::int64_t buildingId)> done);
void Upgrade(std::int64_t buildingId, double seconds, const Payment& paid, Done done);
void Remove(std::int64_t buildingId, const Payment& paid, Done done);
void Train(std::int64_t buildingId, std::int64_t armyModelId, int count, double seconds, const Payment& paid,
           Done done);
void Research(std::int64_t group, double seconds, const Payment& paid, Done done);

// What goes on there ends at once, or is given up.
void Finish(std::int64_t buildingId, const Payment& paid, Done done);
void FinishResearch(std::int64_t group, const Payment& paid, Done done);
// Trains that many more troops and ends all that goes on there. Only diamonds pay for it.
void FillAndFinish(const TRBBuilding& barracks, int count, const Payment& paid, Done done);
void Cancel(std::int64_t buildingId, const CityCost& cost, Done done);  // removes one that is still being built
void CancelResearch(std::int64_t group, const CityCost& cost, Done done);

}  // namespace host::orders

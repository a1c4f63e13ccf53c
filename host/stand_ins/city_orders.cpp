// What the player's orders do. Nothing is sent: the host's records and the sample server's change at once.
//
// Yours sends the orders, and calls `done` when the server's buildings have come in by
// GameScriptDataCenter.UpdateBuilding, which tells the game what has risen. What no building's record tells is left to
// StartResearch, EndResearch, CancelResearch and RemoveBuilding. Until `done` is called or destroyed, the building
// takes no other order, and nothing says why: destroy it when the order is refused, isn't answered in time, or is on
// its way when the session ends (LeaveServer), as SendRequestQuietly does. After the first two,
// GameNetRequest.requestAllPlayerData brings back what was paid, but not from the sample server, whose records have
// paid at once. StartJob and its like go by these records, and by the host's where there are none.
#include "host/city_orders.h"

#include <algorithm>
#include <map>

#include "host/city.h"
#include "host/city_costs.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/net/local_server.h"

namespace host::orders {

namespace {

// The troops that have made room for those in training, by barracks: they return when it is cancelled.
struct Troops {
  std::int64_t armyModelId = 0;
  int count = 0;
};
std::map<std::int64_t, Troops> replaced;

}  // namespace

void Build(const TRBBuilding& placed, double seconds, Shortfall, std::function<void(std::int64_t)> done) {
  TRBBuilding building = placed;
  building.id = 1;
  for (const auto* buildings : {&GameScriptDataCenter.buildings, &server.buildings}) {
    for (const TRBBuilding& other : *buildings) building.id = std::max(*building.id, other.id.value_or(0) + 1);
  }
  building.state = BUILDING_STATE::kBuildingState_Normal;
  SaveBuilding(building);
  StartJob(*building.id, BUILDING_STATE::kBuildingState_Build, seconds);
  done(*building.id);
}

void Upgrade(std::int64_t buildingId, double seconds, Shortfall, Done done) {
  StartJob(buildingId, BUILDING_STATE::kBuildingState_Levelup, seconds);
  done();
}

void Remove(std::int64_t buildingId, Shortfall, Done done) {
  RemoveBuilding(buildingId);
  done();
}

void Train(const TRBBuilding& held, std::int64_t armyModelId, int count, Shortfall, Done done) {
  TRBBuilding barracks = held;
  double seconds = TrainingTime(armyModelId, count);
  replaced.erase(*barracks.id);
  if (barracks.armyModelId.value_or(0) != armyModelId) {
    // The old troops make room, and the time that they took to train is deducted.
    seconds -= TrainingTime(barracks.armyModelId.value_or(0), barracks.armyCount.value_or(0));
    replaced[*barracks.id] = {barracks.armyModelId.value_or(0), barracks.armyCount.value_or(0)};
    barracks.armyModelId = armyModelId;
    barracks.armyCount = barracks.outArmyCount = 0;
  }
  barracks.trainingArmyCount = count;
  SaveBuilding(barracks);
  StartJob(*barracks.id, BUILDING_STATE::kBuildingState_Build_Busy, std::max(0.0, seconds));
  done();
}

void Research(std::int64_t group, double seconds, Shortfall, Done done) {
  StartResearch(group, seconds);
  done();
}

void Finish(std::int64_t buildingId, Done done) {
  EndJob(buildingId);
  done();
}

void FinishResearch(std::int64_t group, Done done) {
  EndResearch(group);
  done();
}

void FillAndFinish(const TRBBuilding& barracks, int count, Done done) {
  if (count > 0) Train(barracks, *barracks.armyModelId, count, Shortfall::kAsk, [] {});
  Finish(*barracks.id, done);
}

void Cancel(std::int64_t buildingId, Done done) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (building && building->state == BUILDING_STATE::kBuildingState_Build_Busy) {
    if (const auto troops = replaced.extract(buildingId)) {
      TRBBuilding barracks = *building;
      barracks.armyModelId = troops.mapped().armyModelId;
      barracks.armyCount = troops.mapped().count;
      SaveBuilding(barracks);
    }
  }
  CancelJob(buildingId);
  done();
}

void CancelResearch(Done done) {
  host::CancelResearch();
  done();
}

}  // namespace host::orders

// What the player's orders do: the sample server carries them out at once.
#include "host/city_orders.h"

#include "host/city_jobs.h"
#include "host/data/center.h"
#include "host/net/local_city.h"
#include "host/net/local_server.h"

namespace host::orders {

namespace {

// The answers, as records.
void Take(std::int64_t buildingId) {
  // The record is read back after the order, so the game gets what the server now holds. Null
  // means that it holds no such building, and the game's copy goes too.
  if (const TRBBuilding* building = local_city::Find(buildingId)) {
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(*building));
  } else {
    RemoveBuilding(buildingId);
  }
}

// Research touches two records: the centre's building and the group's technology. Without a centre
// only the technology is passed on.
void TakeResearch(std::int64_t group) {
  const TRBBuilding* centre = FindResearchCentre(server.buildings);
  if (centre) Take(*centre->id);
  GameScriptDataCenter.UpdateTechnology(MessageCodec::Encode(TechnologyOf(server.technologies, group)));
}

}  // namespace

// The order of steps is the same in the orders below: charge, carry out, pass on the records, then
// call `done`, which thus finds them up to date. It runs before Build returns, and gets the id
// that the server gave.
void Build(const TRBBuilding& placed, double seconds, const Payment& paid, std::function<void(std::int64_t)> done) {
  local_city::Charge(paid);
  const std::int64_t buildingId = local_city::Build(placed, seconds);
  Take(buildingId);
  done(buildingId);
}

void Upgrade(std::int64_t buildingId, double seconds, const Payment& paid, Done done) {
  local_city::Charge(paid);
  local_city::Upgrade(buildingId, seconds);
  Take(buildingId);
  done();
}

void Remove(std::int64_t buildingId, const Payment& paid, Done done) {
  local_city::Charge(paid);
  local_city::Remove(buildingId);
  Take(buildingId);
  done();
}

void Train(std::int64_t buildingId, std::int64_t armyModelId, int count, double seconds, const Payment& paid,
           Done done) {
  local_city::Charge(paid);
  local_city::Train(buildingId, armyModelId, count, seconds);
  Take(buildingId);
  done();
}

void Research(std::int64_t group, double seconds, const Payment& paid, Done done) {
  local_city::Charge(paid);
  local_city::Research(group, seconds);
  TakeResearch(group);
  done();
}

void Finish(std::int64_t buildingId, const Payment& paid, Done done) {
  local_city::Charge(paid);
  local_city::End(buildingId);
  Take(buildingId);
  done();
}

void FinishResearch(std::int64_t group, const Payment& paid, Done done) {
  local_city::Charge(paid);
  // Takes no group: `group` only picks the technology record that is passed on afterwards.
  local_city::EndResearch();
  TakeResearch(group);
  done();
}

void FillAndFinish(const TRBBuilding& barracks, int count, const Payment& paid, Done done) {
  // Training for 0 seconds with an empty payment and an empty callback leaves `paid` and `done` to
  // Finish, so each is used once. With a count of 0 only Finish runs.
  if (count > 0) Train(*barracks.id, *barracks.armyModelId, count, 0, {}, [] {});
  Finish(*barracks.id, paid, done);
}

void Cancel(std::int64_t buildingId, const CityCost& cost, Done done) {
  const bool isCancelled = local_city::Cancel(buildingId, cost);
  // Passed on even when the server refuses, but then `done` is never called.
  Take(buildingId);
  if (isCancelled) done();
}

void CancelResearch(std::int64_t group, const CityCost& cost, Done done) {
  const bool isCancelled = local_city::CancelResearch(cost);
  TakeResearch(group);
  if (isCancelled) done();
}

}  // namespace host::orders

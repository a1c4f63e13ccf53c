// An order in the city is a request, and its answer the building.
#include "app/world.h"
#include "host/data/center.h"
#include "host/net/describe_record.h"
#include "host/net/network.h"

// The sample server does what the stand-in does, which changes the game's records, too, right before the answer comes.
#define orders sample_orders
#include "host/stand_ins/city_orders.cpp"
#undef orders

enum { kBuild, kUpgrade, kRemove, kTrain, kResearch, kFinish, kFinishResearch, kFill, kCancel, kCancelResearch };

struct CityOrderRequest {
  static constexpr auto kMessage = "Protocol8999";
  using Reply = TRBBuilding;
  int order = kBuild;
  TRBBuilding building;
  double seconds = 0;
  std::int64_t army = 0;
  int count = 0;
};
DESCRIBE_RECORD(CityOrderRequest, (), (order, building, seconds, army, count))

namespace host::orders {

using sample_orders::Done;

namespace {

TRBBuilding Handle(const CityOrderRequest& request) {
  std::int64_t id = request.building.id.value_or(0);
  // What has ended meanwhile can't be given up, or the player would have it and what it cost.
  const TRBBuilding* held = FindBuilding(id);
  const bool isIdle = held && held->state == BUILDING_STATE::kBuildingState_Normal;
  if (request.order == kCancel && isIdle) throw LocalServer::Refused();
  if (request.order == kCancelResearch && GameScriptDataCenter.GetCurrentTechnology().empty()) {
    throw LocalServer::Refused();
  }
  const auto done = [] {};
  constexpr Shortfall kPaid = Shortfall::kAsk;  // the host has taken it from the server's record, too
  switch (request.order) {
    case kBuild:
      sample_orders::Build(request.building, request.seconds, kPaid, [&](std::int64_t built) { id = built; });
      break;
    case kUpgrade: sample_orders::Upgrade(id, request.seconds, kPaid, done); break;
    case kRemove: sample_orders::Remove(id, kPaid, done); break;
    case kTrain: sample_orders::Train(request.building, request.army, request.count, kPaid, done); break;
    case kResearch: sample_orders::Research(request.army, request.seconds, kPaid, done); break;
    case kFinish: sample_orders::Finish(id, done); break;
    case kFinishResearch: sample_orders::FinishResearch(request.army, done); break;
    case kFill: sample_orders::FillAndFinish(request.building, request.count, done); break;
    case kCancel: sample_orders::Cancel(id, done); break;
    case kCancelResearch: sample_orders::CancelResearch(done); break;
  }
  const auto building = std::ranges::find(server.buildings, id, &TRBBuilding::id);
  return building == server.buildings.end() ? TRBBuilding() : *building;
}
const SampleWorldPart kOrders([] { server.On<CityOrderRequest>(Handle); });

// A real server leaves the game's records alone: after its answer call StartResearch, RemoveBuilding and the like
// (host/city.h) here, before `done`. What the answer tells of the player goes to UpdatePlayer after it.
void Send(const CityOrderRequest& request, std::function<void(std::int64_t)> done) {
  SendRequestQuietly(request, [done](const TRBBuilding& building) {
    if (building.id) GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(building));
    done(building.id.value_or(0));
  });
}
void Send(const CityOrderRequest& request, Done done) {
  Send(request, [done](std::int64_t) { done(); });
}

}  // namespace

void Build(const TRBBuilding& placed, double seconds, Shortfall, std::function<void(std::int64_t)> done) {
  Send({kBuild, placed, seconds}, done);
}
void Upgrade(std::int64_t id, double seconds, Shortfall, Done done) { Send({kUpgrade, {id}, seconds}, done); }
void Remove(std::int64_t id, Shortfall, Done done) { Send({kRemove, {id}}, done); }
void Train(const TRBBuilding& in, std::int64_t army, int count, Shortfall, Done done) {
  Send({kTrain, in, 0, army, count}, done);
}
void Research(std::int64_t army, double seconds, Shortfall, Done done) { Send({kResearch, {}, seconds, army}, done); }
void Finish(std::int64_t id, Done done) { Send({kFinish, {id}}, done); }
void FinishResearch(std::int64_t army, Done done) { Send({kFinishResearch, {}, 0, army}, done); }
void FillAndFinish(const TRBBuilding& in, int count, Done done) { Send({kFill, in, 0, 0, count}, done); }
void Cancel(std::int64_t id, Done done) { Send({kCancel, {id}}, done); }
void CancelResearch(Done done) { Send({kCancelResearch}, done); }

}  // namespace host::orders

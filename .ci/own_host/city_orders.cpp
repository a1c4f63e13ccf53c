// An order in the city is a request, and its answer what has become of the building and the research.
#include "host/city_orders.h"

#include "app/world.h"
#include "host/city_jobs.h"
#include "host/data/center.h"
#include "host/net/describe_record.h"
#include "host/net/local_city.h"
#include "host/net/network.h"
#include "host/platform.h"

// The number travels in the request, and Handle tells by its size whether an order is charged:
// those below kCancel (7) are, while kCancel and kCancelResearch give something back. A new order
// that costs something has to stand before kCancel.
enum { kBuild, kUpgrade, kRemove, kTrain, kResearch, kFinish, kFinishResearch, kCancel, kCancelResearch };

struct CityOrderReply {
  std::int64_t buildingId = 0;
  std::optional<TRBBuilding> building;  // without it, there is none any more
  std::optional<TRBTechnology> research;
  TRBGamePlayer player;
};
// One request serves for the nine orders, and each fills just the fields that it needs. For
// research, army holds the model id of the technology; for training, it holds the kind of troops.
struct CityOrderRequest {
  static constexpr auto kMessage = "Protocol8999";
  using Reply = CityOrderReply;
  int order = kBuild;
  std::int64_t buildingId = 0, army = 0;
  int count = 0;
  double seconds = 0;
  host::Payment paid;  // what is given up gives its cost back
  std::optional<TRBBuilding> placed;
};
namespace host {
// The description has to stand in the namespace of the struct itself, or Boost.Describe doesn't
// find it.
BOOST_DESCRIBE_STRUCT(CityCost, (), (gold, wood, oil, iron))
BOOST_DESCRIBE_STRUCT(Payment, (), (cost, diamonds))
}  // namespace host
CODE_RECORD(host::CityCost)
CODE_RECORD(host::Payment)
DESCRIBE_RECORD(CityOrderReply, (), (buildingId, building, research, player))
DESCRIBE_RECORD(CityOrderRequest, (), (order, buildingId, army, count, seconds, paid, placed))

namespace {

// ---- At the server, which knows only its own records ----
// It believes the game what an order costs and how long it takes. A real one reckons both itself, or players cheat.

CityOrderReply Handle(const CityOrderRequest& request) {
  // Stays the id from the request, except after kBuild, where the server gives the new building
  // its id.
  std::int64_t id = request.buildingId;
  bool isDone = true;
  // For a cancelled job, paid is what comes back and not a price, so charging it here would take
  // the cost a second time.
  if (request.order < kCancel) local_city::Charge(request.paid);
  switch (request.order) {
    case kBuild: id = local_city::Build(request.placed.value(), request.seconds); break;
    case kUpgrade: local_city::Upgrade(id, request.seconds); break;
    case kRemove: local_city::Remove(id); break;
    case kTrain: local_city::Train(id, request.army, request.count, request.seconds); break;
    case kResearch: local_city::Research(request.army, request.seconds); break;
    case kFinish: local_city::End(id); break;
    case kFinishResearch: local_city::EndResearch(); break;
    case kCancel: isDone = local_city::Cancel(id, request.paid.cost); break;
    case kCancelResearch: isDone = local_city::CancelResearch(request.paid.cost); break;
  }
  // Just the two cancels can set isDone to false, and they aren't charged above. The throw comes
  // before the reply is put together, so a refused order brings the game no records.
  if (!isDone) throw LocalServer::Refused();
  CityOrderReply reply{.buildingId = id, .player = server.player};
  if (const TRBBuilding* building = local_city::Find(id)) reply.building = *building;
  // The technology is looked up by army whatever the order was, so finished or cancelled research
  // comes back with its new state. When none has that model id, research stays empty and Take
  // leaves the game's technologies alone.
  const auto research = std::ranges::find(server.technologies, request.army, &TRBTechnology::modelId);
  if (research != server.technologies.end()) reply.research = *research;
  return reply;
}
const SampleWorldPart kOrders([] { server.On<CityOrderRequest>(Handle); });

// ---- In the game ----

void Take(const CityOrderReply& reply) {
  if (reply.building) {
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(*reply.building));
  } else {
    host::RemoveBuilding(reply.buildingId);
  }
  if (reply.research) GameScriptDataCenter.UpdateTechnology(MessageCodec::Encode(*reply.research));
}

void Send(const CityOrderRequest& request, std::function<void(std::int64_t)> done) {
  // What was paid for an order that gets lost, or is refused, comes back with all that the server knows.
  const host::WaiterScope lost(std::make_shared<host::Waiter>([] { GameNetRequest.requestAllPlayerData(); }));
  SendRequestQuietly(request, [done](const CityOrderReply& reply) {
    // The records go in before done runs, so the callback already finds the new building or
    // research. The player's own record follows after it, so done can't count on the new resources
    // yet.
    Take(reply);
    done(reply.buildingId);
    GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(reply.player));
  });
}
// For orders on something that exists already: the id in the answer tells the caller nothing new
// and is dropped. Build uses the other form, because its caller learns the id from the answer.
void Send(const CityOrderRequest& request, host::orders::Done done) {
  Send(request, [done](std::int64_t) { done(); });
}

// Research is done in its centre.
std::int64_t GetCentre() {
  const TRBBuilding* centre = host::FindResearchCentre(GameScriptDataCenter.buildings);
  return centre ? centre->id.value_or(0) : 0;
}

}  // namespace

namespace host::orders {

void Build(const TRBBuilding& placed, double seconds, const Payment& paid, std::function<void(std::int64_t)> done) {
  Send({.order = kBuild, .seconds = seconds, .paid = paid, .placed = placed}, done);
}
void Upgrade(std::int64_t id, double seconds, const Payment& paid, Done done) {
  Send({.order = kUpgrade, .buildingId = id, .seconds = seconds, .paid = paid}, done);
}
void Remove(std::int64_t id, const Payment& paid, Done done) {
  Send({.order = kRemove, .buildingId = id, .paid = paid}, done);
}
void Train(std::int64_t id, std::int64_t army, int count, double seconds, const Payment& paid, Done done) {
  Send({.order = kTrain, .buildingId = id, .army = army, .count = count, .seconds = seconds, .paid = paid}, done);
}
void Research(std::int64_t army, double seconds, const Payment& paid, Done done) {
  // Handle doesn't need the centre to start the research. Its id goes along so that the reply
  // brings the centre's record too.
  Send({.order = kResearch, .buildingId = GetCentre(), .army = army, .seconds = seconds, .paid = paid}, done);
}
void Finish(std::int64_t id, const Payment& paid, Done done) {
  Send({.order = kFinish, .buildingId = id, .paid = paid}, done);
}
void FinishResearch(std::int64_t army, const Payment& paid, Done done) {
  Send({.order = kFinishResearch, .buildingId = GetCentre(), .army = army, .paid = paid}, done);
}
void FillAndFinish(const TRBBuilding& barracks, int count, const Payment& paid, Done done) {
  // The training goes out first, free and with a duration of 0, and the whole price is charged
  // with Finish. With a count of 0, only Finish is sent. The barracks must have an id, and an
  // armyModelId too when there are troops to add.
  if (count > 0) Train(*barracks.id, *barracks.armyModelId, count, 0, {}, [] {});
  Finish(*barracks.id, paid, done);
}
void Cancel(std::int64_t id, const CityCost& cost, Done done) {
  // Only the cost is filled in. Diamonds stay at their default, and Handle passes on nothing but
  // the cost to be given back.
  Send({.order = kCancel, .buildingId = id, .paid = {cost}}, done);
}
void CancelResearch(std::int64_t army, const CityCost& cost, Done done) {
  Send({.order = kCancelResearch, .buildingId = GetCentre(), .army = army, .paid = {cost}}, done);
}

}  // namespace host::orders

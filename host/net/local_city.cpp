/*
 * Carries out orders on the buildings, technologies and resources of the global server, and ends
 * work when its time is up. An order for an existing building or for research first ends work
 * still under way there, then sets state and times and reports the building through server.onJob.
 * Work ends through End or EndResearch, whether Step finds it over, Shorten or ShortenResearch
 * uses up its time, or a new order displaces it. Research keeps its time in the technology, while
 * the research centre only shows the busy state, so the two are always handled together.
 */
#include "host/net/local_city.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "host/call.h"
#include "host/city_jobs.h"
#include "host/clock.h"
#include "host/enums.h"
#include "host/net/local_server.h"

namespace local_city {

namespace {

using namespace BUILDING_STATE;
using namespace ENUM_INFOTIP_TYPE;
using namespace ENUM_RSOURCE_PROP_TYPE;

// The end of work that begins now, in milliseconds of server time. It lies at least 1 ms ahead: at
// server time 10000, 1.5 seconds give 11500 and 0 seconds give 10001.
std::int64_t In(double seconds) {
  return host::clocks.serverTime + std::max<std::int64_t>(1, std::llround(seconds * 1000));
}

void TellJob(const TRBBuilding& building) { host::Tell("job", server.onJob, building); }

// The report comes last, so that onJob sees the new state and times. origCompleteTime keeps the
// first end when Shorten later moves completeTime.
void Start(TRBBuilding& building, int state, double seconds) {
  building.state = state;
  building.startTime = host::clocks.serverTime;
  building.completeTime = building.origCompleteTime = In(seconds);
  TellJob(building);
}

// The game orders nothing where it knows of work. If there is some, items have ended it that the server is yet to hear
// of.
TRBBuilding* FindIdle(std::int64_t buildingId) {
  End(buildingId);
  return Find(buildingId);
}

// Leaves the centre's times alone, since those belong to its upgrades. Without a centre nothing
// happens.
void SetCentreState(int state) {
  TRBBuilding* centre = host::FindResearchCentre(server.buildings);
  if (!centre) return;
  centre->state = state;
  TellJob(*centre);
}

// Factors for BookAll: a cost of 200 gold is booked as -200 when paid and as 200 when given back.
enum { kPaid = -1, kGivenBack = 1 };
void BookAll(const host::CityCost& cost, int way) {
  Book(RESOURCE_PROP_TYPE_GOLD, way * cost.gold);
  Book(RESOURCE_PROP_TYPE_WOOD, way * cost.wood);
  Book(RESOURCE_PROP_TYPE_OIL, way * cost.oil);
  Book(RESOURCE_PROP_TYPE_IRON, way * cost.iron);
}

}  // namespace

TRBBuilding* Find(std::int64_t buildingId) {
  const auto found = std::ranges::find(server.buildings, buildingId, &TRBBuilding::id);
  return found == server.buildings.end() ? nullptr : &*found;
}

// ---- Orders ----

void Book(int type, double amount) {
  // A type outside this table changes nothing, and neither does a resource for which the player
  // has no value.
  static constexpr std::pair<int, std::optional<double> TRBGamePlayer::*> kHeld[] = {
      {RESOURCE_PROP_TYPE_GOLD, &TRBGamePlayer::gold},
      {RESOURCE_PROP_TYPE_WOOD, &TRBGamePlayer::wood},
      {RESOURCE_PROP_TYPE_OIL, &TRBGamePlayer::oil},
      {RESOURCE_PROP_TYPE_IRON, &TRBGamePlayer::iron},
      {RESOURCE_PROP_TYPE_DIAMOND, &TRBGamePlayer::diamond}};
  for (const auto& [held, member] : kHeld) {
    auto& left = server.player.*member;
    // Never drops below 0: 30 held and -50 booked leave 0.
    if (held == type && left) left = std::max(0.0, *left + amount);
  }
}

void Charge(const host::Payment& payment) {
  BookAll(payment.cost, kPaid);
  Book(RESOURCE_PROP_TYPE_DIAMOND, -static_cast<double>(payment.diamonds));
  if (payment.diamonds > 0) host::Tell("diamonds", server.onDiamonds, payment.diamonds);
}

std::int64_t Build(TRBBuilding placed, double seconds) {
  placed.id = 1;
  // One more than the highest ID in the city: 4 and 9 give 10, an empty city gives 1.
  for (const TRBBuilding& other : server.buildings) placed.id = std::max(*placed.id, other.id.value_or(0) + 1);
  // Adding may move the whole vector, so pointers from an earlier Find don't survive a Build.
  Start(server.buildings.emplace_back(placed), kBuildingState_Build, seconds);
  return *placed.id;
}

void Upgrade(std::int64_t buildingId, double seconds) {
  if (TRBBuilding* building = FindIdle(buildingId)) Start(*building, kBuildingState_Levelup, seconds);
}

void Remove(std::int64_t buildingId) {
  std::erase_if(server.buildings, [=](const TRBBuilding& building) { return building.id == buildingId; });
}

void Train(std::int64_t buildingId, std::int64_t armyModelId, int count, double seconds) {
  TRBBuilding* barracks = FindIdle(buildingId);
  if (!barracks) return;
  // An entry left from an earlier training would otherwise come back when this one is cancelled.
  server.replacedTroops.erase(buildingId);
  // Other troops take the place of those in the barracks. With 20 of model 3 there and an order
  // for 10 of model 5, {3, 20} is kept for Cancel, the counts become 0 and 10 are in training.
  // More of the same model leaves the present troops as they are.
  if (barracks->armyModelId.value_or(0) != armyModelId) {
    server.replacedTroops[buildingId] = {barracks->armyModelId.value_or(0), barracks->armyCount.value_or(0)};
    barracks->armyModelId = armyModelId;
    barracks->armyCount = barracks->outArmyCount = 0;
  }
  barracks->trainingArmyCount = count;
  Start(*barracks, kBuildingState_Build_Busy, seconds);
}

void Research(std::int64_t group, double seconds) {
  // As in FindIdle: other research, or an upgrade of its centre.
  if (const TRBBuilding* centre = host::FindResearchCentre(server.buildings)) End(centre->id.value_or(0));
  // Still needed after End: without a centre, or with one that isn't in the busy state, the
  // research would go on.
  EndResearch();
  host::TechnologyOf(server.technologies, group).completeTime = In(seconds);
  SetCentreState(kBuildingState_Build_Busy);
}

bool Cancel(std::int64_t buildingId, const host::CityCost& cost) {
  TRBBuilding* building = Find(buildingId);
  if (!building || !host::HasJob(*building)) return false;
  // Must be read before Idle replaces the record below.
  const bool isNew = building->state == kBuildingState_Build;
  // The entry is taken out in any case, but the troops return only if the cancelled work was
  // training.
  if (const auto troops = server.replacedTroops.extract(buildingId); troops && host::IsTraining(*building)) {
    building->armyModelId = troops.mapped().armyModelId;
    building->armyCount = troops.mapped().count;
  }
  // A copy, because Remove destroys the building before it is reported.
  const TRBBuilding cancelled = *building = host::Idle(*building);
  if (isNew) Remove(buildingId);
  BookAll(cost, kGivenBack);
  TellJob(cancelled);
  return true;
}

bool CancelResearch(const host::CityCost& cost) {
  TRBTechnology* research = host::FindResearch(server.technologies);
  if (!research) return false;
  research->completeTime = 0;
  BookAll(cost, kGivenBack);
  SetCentreState(kBuildingState_Normal);
  return true;
}

// ---- Time ----

void End(std::int64_t buildingId) {
  TRBBuilding* building = Find(buildingId);
  if (!building || !host::HasJob(*building)) return;
  // The centre's busy state stands for research, which has to finish in the technologies as well.
  if (building == host::FindResearchCentre(server.buildings) && building->state == kBuildingState_Build_Busy) {
    return EndResearch();
  }
  // Storage grows by what GetMoreStorage finds between the building before and after, so the old
  // record must outlive the change.
  const TRBBuilding before = *building;
  *building = host::Finished(before);
  const auto extend = [&](std::optional<double>& stored, int info) {
    if (stored) *stored += host::GetMoreStorage(info, before, *building);
  };
  extend(server.player.maxGold, INFOTIP_RESOURCE_EXTEND_GOLD);
  extend(server.player.maxWood, INFOTIP_RESOURCE_EXTEND_WOOD);
  extend(server.player.maxOil, INFOTIP_RESOURCE_EXTEND_OIL);
  extend(server.player.maxIron, INFOTIP_RESOURCE_EXTEND_IRON);
  TellJob(*building);
}

void EndResearch() {
  const TRBTechnology* research = host::FindResearch(server.technologies);
  if (!research) return;
  host::FinishResearch(server.technologies, research->modelId.value_or(0));
  SetCentreState(kBuildingState_Normal);
}

void Shorten(std::int64_t buildingId, double seconds) {
  TRBBuilding* building = Find(buildingId);
  // The centre of research has no end of its own: what comes late for its upgrade doesn't end the research.
  if (!building || building->completeTime.value_or(0) == 0) return;
  // With 60 seconds left, 45 leave 15 and 90 end the work at once.
  const std::int64_t end = *building->completeTime - std::llround(seconds * 1000);
  if (end <= host::clocks.serverTime) return End(buildingId);
  building->completeTime = end;
}

void ShortenResearch(std::int64_t group, double seconds) {
  TRBTechnology* research = host::FindResearch(server.technologies);
  if (!research || research->modelId != group) return;  // it has ended, and another one has begun
  const std::int64_t end = *research->completeTime - std::llround(seconds * 1000);
  if (end <= host::clocks.serverTime) return EndResearch();
  research->completeTime = end;
}

void Step() {
  // IDs are gathered first, because End calls onJob, which may change the buildings during the
  // loop. End looks each one up again and skips those that are gone or idle.
  std::vector<std::int64_t> over;
  for (const TRBBuilding& building : server.buildings) {
    if (host::HasJob(building) && host::IsOver(building.completeTime)) over.push_back(building.id.value_or(0));
  }
  for (const std::int64_t id : over) End(id);
  // Looked up only now, since ending the centre's work above may have ended the research too.
  const TRBTechnology* research = host::FindResearch(server.technologies);
  if (research && host::IsOver(research->completeTime)) EndResearch();
}

}  // namespace local_city

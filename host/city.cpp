/*
 * Ends the jobs of the city's buildings and its research, and announces what has changed. StepCity
 * finds those whose time is over. For a building, EndJob stores the finished record and hands the
 * states before and after to TellEnd, which works out from the two what to announce. What is
 * needed after a job, such as its start time, is kept in the shared city until ResetCity empties
 * it.
 */
#include "host/city.h"

#include <algorithm>

#include "host/call.h"
#include "host/city_costs.h"
#include "host/city_jobs.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace host {

City city;

namespace {

constexpr std::int64_t kFreeTime = 240'000;  // ms at the end of a building's job that cost nothing

// The pointer leads to the record in the list itself, so writing through it changes the data. It
// mustn't be used once that building has been removed.
TRBBuilding* Find(std::int64_t buildingId) {
  const auto found = std::ranges::find(GameScriptDataCenter.buildings, buildingId, &TRBBuilding::id);
  return found == GameScriptDataCenter.buildings.end() ? nullptr : &*found;
}

// An upgraded storage building holds more.
void ExtendStorage(const TRBBuilding& before, const TRBBuilding& after) {
  // Each row ties what GetMoreStorage is asked for to the player's limit that grows and the event
  // that tells of it.
  static constexpr struct {
    int info, event;
    double HostDataPlayer::* held;
  } kStorages[] = {
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_GOLD, EVENT_TYPE::e_event_resource_max_gold_change,
       &HostDataPlayer::maxGold},
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_WOOD, EVENT_TYPE::e_e_event_resource_max_wood_change,
       &HostDataPlayer::maxWood},
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_OIL, EVENT_TYPE::e_event_resource_max_oil_change,
       &HostDataPlayer::maxOil},
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_IRON, EVENT_TYPE::e_event_resource_max_iron_change,
       &HostDataPlayer::maxIron}};
  for (const auto& [info, event, held] : kStorages) {
    const double more = GetMoreStorage(info, before, after);
    if (more == 0) continue;
    DataPlayer.*held += more;
    EventManager.PushEvent_Immiditly(event);
  }
}

}  // namespace

// ---- Records ----

const TRBBuilding* FindBuilding(std::int64_t buildingId) { return Find(buildingId); }

// The placing state covers two stages, before and after the order; only the first counts here.
bool IsBeingPlaced(const TRBBuilding& building) {
  return !IsKnownToServer(building) && !IsOrdered(building.id.value_or(0));
}

bool IsKnownToServer(const TRBBuilding& building) {
  return building.state != BUILDING_STATE::kBuildingState_Select_Place;
}

void RemoveBuilding(std::int64_t buildingId) {
  std::erase_if(GameScriptDataCenter.buildings, [=](const TRBBuilding& building) { return building.id == buildingId; });
}

// ---- Jobs ----

void EndJob(std::int64_t buildingId) {
  TRBBuilding* building = Find(buildingId);
  // A building that is gone or has no job is left alone, so a late second call does no harm.
  if (!building || !HasJob(*building)) return;
  const TRBBuilding before = *building;
  // The new record is in place before TellEnd sends events, so listeners already read the finished
  // state. The pointer isn't used after that, as they may change the list.
  const TRBBuilding after = *building = Finished(before);
  TellEnd(before, after);
}

void TellEnd(const TRBBuilding& before, const TRBBuilding& after) {
  // The start time identifies the job, so that HasEnded can recognise it later. This also notes
  // jobs that were given up.
  if (HasJob(before) && !HasJob(after)) city.endedJobs[after.id.value_or(0)] = before.startTime.value_or(0);
  if (!HasJob(before) && after.level < before.level) ExtendStorage(before, after);  // the upgrade goes on after all
  const bool isUpgrade = before.state == BUILDING_STATE::kBuildingState_Levelup;    // given up, it leaves the level
  // An upgrade counts as done only if the level rose: 3 to 4 goes on, even if the next job has
  // begun, while 3 to 3 stops here. Other jobs are done once none is left.
  if (!HasJob(before) || (isUpgrade ? after.level <= before.level : HasJob(after))) return;
  // Training counts only if the same model's troops grew, say from 5 to 8. The mark of an earlier
  // training stays set.
  if (before.state == BUILDING_STATE::kBuildingState_Build_Busy) {
    // Given up, it leaves the troops that were there before.
    city.trainingEnded |= after.armyModelId == before.armyModelId && after.armyCount > before.armyCount;
  } else {
    // Only a new building gets this time; an upgrade leaves the earlier one as it is.
    if (before.state == BUILDING_STATE::kBuildingState_Build) city.gatheredAt[after.id.value_or(0)] = clocks.serverTime;
    ExtendStorage(before, after);
    EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_building_upgrade_complete);
    event_trigger_event_building_up_to_level reached;
    reached.m_buildingGroupId = after.modelId.value_or(0);
    EventManager.PushEvent_Immiditly(reached.Make());
  }
  DataBuilding.updateBuildingProgressPipe();
}

// Whether a record still shows a job that has already ended here. If the job that began at 1000
// has ended, a record with start 1000 matches once its end is past, while one with start 5000 is a
// new job. A record without a start time never matches.
bool HasEnded(const TRBBuilding& told) {
  const auto ended = city.endedJobs.find(told.id.value_or(0));
  return ended != city.endedJobs.end() && HasJob(told) && told.startTime == ended->second && IsOver(told.completeTime);
}

std::int64_t PriceOfEnding(std::int64_t buildingId) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building || !HasJob(*building)) return 0;
  // The end may be any number, also one long past.
  const auto getLeft = [](const std::optional<std::int64_t>& end) {
    // Raising the end to the present first gives 0 for a past one, and keeps the subtraction from
    // overflowing on an extremely low number.
    return std::max(end.value_or(0), clocks.serverTime) - clocks.serverTime;
  };
  if (building->state != BUILDING_STATE::kBuildingState_Build_Busy) {
    // With 600,000 ms left, 360,000 are priced. Below 240,000 the time turns negative, which
    // PriceOfTime has to accept.
    return PriceOfTime(getLeft(building->completeTime) - kFreeTime);
  }
  const bool isCentre = building->modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter;
  const TRBTechnology* research = isCentre ? FindResearch(GameScriptDataCenter.technologies) : nullptr;
  // Research keeps its end in its own record, not in the centre's. Neither research nor training
  // gets the free time.
  return PriceOfTime(getLeft(research ? research->completeTime : building->completeTime));
}

// ---- Research ----

void EndResearch(std::int64_t group) {
  // Has to come first: UpdateResearchCentre frees the centre only when it finds no research going
  // on.
  FinishResearch(GameScriptDataCenter.technologies, group);
  UpdateResearchCentre();
}

void UpdateResearchCentre() {
  TRBBuilding* centre = FindResearchCentre(GameScriptDataCenter.buildings);
  const bool isBusy = centre && centre->state == BUILDING_STATE::kBuildingState_Build_Busy;  // its own upgrade goes on
  if (isBusy && !FindResearch(GameScriptDataCenter.technologies)) centre->state = BUILDING_STATE::kBuildingState_Normal;
  DataBuilding.updateBuildingProgressPipe();
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_queue_red_point);
}

// ---- Time ----

void StepCity() {
  // The ids are collected first, because ending a job sends events whose listeners may change the
  // list during the loop. EndJob then looks each one up again.
  std::vector<std::int64_t> over;
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (HasJob(building) && IsOver(building.completeTime)) over.push_back(building.id.value_or(0));
  }
  // One guarded call for each job, so an exception in one doesn't keep the others from ending.
  for (const std::int64_t id : over) Guarded("end of a job", [id] { EndJob(id); });
  const TRBTechnology* research = FindResearch(GameScriptDataCenter.technologies);
  if (research && IsOver(research->completeTime)) {
    Guarded("end of research", [group = research->modelId.value_or(0)] { EndResearch(group); });
  }
}

void ResetCity() { city = {}; }

}  // namespace host

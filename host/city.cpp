#include "host/city.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "host/call.h"
#include "host/city_costs.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/local_server.h"

namespace host {

City city;

namespace {

constexpr std::int64_t kResearchCentre = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter;
constexpr std::int64_t kFreeTime = 240'000;  // ms at the end of a building's job that cost nothing

template <class Record, class Key, class Member> Record* FindIn(std::vector<Record>& records, Key key, Member member) {
  const auto found = std::ranges::find(records, key, member);
  return found == records.end() ? nullptr : &*found;
}

template <class Record> void Put(std::vector<Record>& records, const Record& record) {
  const auto found = std::ranges::find(records, record.id, &Record::id);
  if (found == records.end()) {
    records.push_back(record);
  } else {
    *found = record;
  }
}

// The server's record of a building, which still has a job that the host has already ended.
const TRBBuilding* FindServed(std::int64_t buildingId) {
  const TRBBuilding* served = FindIn(server.buildings, buildingId, &TRBBuilding::id);
  return served ? served : FindBuilding(buildingId);
}

// Changes both records, the host's and the server's: each may have fields that the other doesn't.
template <class Function> void Change(std::int64_t buildingId, Function change) {
  for (auto* buildings : {&GameScriptDataCenter.buildings, &server.buildings}) {
    if (TRBBuilding* building = FindIn(*buildings, buildingId, &TRBBuilding::id)) change(*building);
  }
}

bool HasJob(const TRBBuilding& building) {
  const int state = building.state.value_or(0);
  return state == BUILDING_STATE::kBuildingState_Build || state == BUILDING_STATE::kBuildingState_Levelup ||
         state == BUILDING_STATE::kBuildingState_Build_Busy;
}

bool IsTraining(const TRBBuilding& building) { return building.trainingArmyCount.value_or(0) > 0; }

TRBBuilding Idle(TRBBuilding building) {
  building.state = BUILDING_STATE::kBuildingState_Normal;
  building.startTime = building.completeTime = building.origCompleteTime = 0;
  if (IsTraining(building)) building.trainingArmyCount = 0;
  return building;
}

// A damaged record may contain any number.
int Add(int held, int more) {
  using Limits = std::numeric_limits<int>;
  return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{held} + more, Limits::min(), Limits::max()));
}

TRBBuilding Finished(const TRBBuilding& building) {
  TRBBuilding finished = Idle(building);
  if (building.state == BUILDING_STATE::kBuildingState_Levelup) finished.level = Add(building.level.value_or(0), 1);
  if (IsTraining(building)) finished.armyCount = Add(building.armyCount.value_or(0), *building.trainingArmyCount);
  return finished;
}

struct Storage {
  int info, event;
  double HostDataPlayer::* held;
  std::optional<double> TRBGamePlayer::* served;
};

// An upgraded storage building holds more: calls back for each resource.
template <class Function> void ForMoreStorage(const TRBBuilding& before, const TRBBuilding& after, Function extend) {
  static constexpr Storage kStorages[] = {
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_GOLD, EVENT_TYPE::e_event_resource_max_gold_change,
       &HostDataPlayer::maxGold, &TRBGamePlayer::maxGold},
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_WOOD, EVENT_TYPE::e_e_event_resource_max_wood_change,
       &HostDataPlayer::maxWood, &TRBGamePlayer::maxWood},
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_OIL, EVENT_TYPE::e_event_resource_max_oil_change,
       &HostDataPlayer::maxOil, &TRBGamePlayer::maxOil},
      {ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_IRON, EVENT_TYPE::e_event_resource_max_iron_change,
       &HostDataPlayer::maxIron, &TRBGamePlayer::maxIron}};
  const auto infoOf = [](const TRBBuilding& building) {
    return InfoOfRow(
        DataBuilding.GetSelfBuildingDataByGroupID(building.modelId.value_or(0), building.level.value_or(0)));
  };
  auto older = before.state == BUILDING_STATE::kBuildingState_Build ? std::map<int, double>() : infoOf(before);
  auto newer = infoOf(after);
  for (const Storage& storage : kStorages) {
    const double more = newer[storage.info] - older[storage.info];
    if (more != 0) extend(storage, more);
  }
}

void ExtendServedStorage(const TRBBuilding& before, const TRBBuilding& after) {
  if (before.state == BUILDING_STATE::kBuildingState_Build_Busy) return;
  ForMoreStorage(before, after, [](const Storage& storage, double more) {
    if (auto& served = server.player.*storage.served) *served += more;
  });
}

// Also updates the number on the queues.
void TellResearch() {
  DataBuilding.updateBuildingProgressPipe();
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_queue_red_point);
}

TRBTechnology* FindResearch(std::vector<TRBTechnology>& technologies) {
  const auto found = std::ranges::find_if(technologies, [](const TRBTechnology& technology) {
    return technology.completeTime.value_or(0) > 0;
  });
  return found == technologies.end() ? nullptr : &*found;
}

// The centre is busy while something is being researched.
void SetCentreState(int state) {
  for (auto* buildings : {&GameScriptDataCenter.buildings, &server.buildings}) {
    if (TRBBuilding* centre = FindIn(*buildings, kResearchCentre, &TRBBuilding::modelId)) centre->state = state;
  }
}

TRBTechnology& TechnologyIn(std::vector<TRBTechnology>& technologies, std::int64_t group) {
  if (TRBTechnology* held = FindIn(technologies, group, &TRBTechnology::modelId)) return *held;
  return technologies.emplace_back(TRBTechnology{.modelId = group, .level = 1});
}

void FinishResearch(std::vector<TRBTechnology>& technologies, std::int64_t group) {
  TRBTechnology& technology = TechnologyIn(technologies, group);
  if (technology.completeTime.value_or(0) == 0) return;
  technology.level = Add(technology.level.value_or(1), 1);
  technology.completeTime = 0;
}

}  // namespace

// ---- Records ----

const TRBBuilding* FindBuilding(std::int64_t buildingId) {
  return FindIn(GameScriptDataCenter.buildings, buildingId, &TRBBuilding::id);
}

bool IsBeingPlaced(const TRBBuilding& building) {
  return !IsKnownToServer(building) && !IsOrdered(building.id.value_or(0));
}

bool IsKnownToServer(const TRBBuilding& building) {
  return building.state != BUILDING_STATE::kBuildingState_Select_Place;
}

void SaveBuilding(const TRBBuilding& building) {
  Put(GameScriptDataCenter.buildings, building);
  Put(server.buildings, building);
}

void RemoveBuilding(std::int64_t buildingId) {
  const auto isIt = [buildingId](const TRBBuilding& building) { return building.id == buildingId; };
  std::erase_if(GameScriptDataCenter.buildings, isIt);
  std::erase_if(server.buildings, isIt);
}

// ---- Jobs ----

bool StartJob(std::int64_t buildingId, int state, double seconds) {
  const TRBBuilding* served = FindServed(buildingId);
  if (!served || HasJob(*served)) return false;
  Change(buildingId, [&](TRBBuilding& building) {
    building.state = state;
    building.startTime = clocks.serverTime;
    building.completeTime = building.origCompleteTime =
        clocks.serverTime + std::max<std::int64_t>(1, std::llround(seconds * 1000));
  });
  Tell("job", city.onJob, *FindServed(buildingId));
  DataBuilding.updateBuildingProgressPipe();
  return true;
}

void EndJob(std::int64_t buildingId) {
  const TRBBuilding* served = FindServed(buildingId);
  if (!served || !HasJob(*served)) {
    // It has ended or been given up before, and a late answer has brought it back.
    TRBBuilding* shown = FindIn(GameScriptDataCenter.buildings, buildingId, &TRBBuilding::id);
    if (!shown || !HasJob(*shown)) return;
    MessageCodec::Merge(MessageCodec::Encode(*served), *shown);
    return DataBuilding.updateBuildingProgressPipe();
  }
  if (served->modelId == kResearchCentre && served->state == BUILDING_STATE::kBuildingState_Build_Busy) {
    if (const TRBTechnology* research = FindResearch(server.technologies)) EndResearch(research->modelId.value_or(0));
    return;
  }
  const TRBBuilding* shown = FindBuilding(buildingId);
  const TRBBuilding before = shown ? *shown : *served, servedBefore = *served;
  Change(buildingId, [](TRBBuilding& building) {
    if (HasJob(building)) building = Finished(building);
  });
  const TRBBuilding finished = *FindServed(buildingId);
  ExtendServedStorage(servedBefore, finished);
  Tell("job", city.onJob, finished);
  TellEnd(before, finished);
}

void TellEnd(const TRBBuilding& before, const TRBBuilding& after) {
  const bool isUpgrade = before.state == BUILDING_STATE::kBuildingState_Levelup;  // given up, it leaves the level
  if (!HasJob(before) || (isUpgrade ? after.level <= before.level : HasJob(after))) return;
  if (before.state == BUILDING_STATE::kBuildingState_Build_Busy) {
    city.trainingEnded |= IsTraining(before);
  } else {
    if (before.state == BUILDING_STATE::kBuildingState_Build) city.gatheredAt[after.id.value_or(0)] = clocks.serverTime;
    ForMoreStorage(before, after, [](const Storage& storage, double more) {
      DataPlayer.*storage.held += more;
      EventManager.PushEvent_Immiditly(storage.event);
    });
    EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_building_upgrade_complete);
    event_trigger_event_building_up_to_level reached;
    reached.m_buildingGroupId = after.modelId.value_or(0);
    EventManager.PushEvent_Immiditly(reached.Make());
  }
  DataBuilding.updateBuildingProgressPipe();
}

void EndJobAhead(std::int64_t buildingId) {
  TRBBuilding* shown = FindIn(GameScriptDataCenter.buildings, buildingId, &TRBBuilding::id);
  if (!shown || !HasJob(*shown)) return;
  const TRBBuilding before = *shown;
  const TRBBuilding after = *shown = Finished(before);
  TellEnd(before, after);
}

void CancelJob(std::int64_t buildingId) {
  const TRBBuilding* served = FindServed(buildingId);
  if (!served || !HasJob(*served)) return;
  const TRBBuilding cancelled = Idle(*served);
  if (served->state == BUILDING_STATE::kBuildingState_Build) {
    RemoveBuilding(buildingId);
  } else {
    Change(buildingId, [](TRBBuilding& building) { building = Idle(building); });
  }
  Tell("job", city.onJob, cancelled);
  DataBuilding.updateBuildingProgressPipe();
}

void ShortenJob(std::int64_t buildingId, double seconds) {
  const TRBBuilding* served = FindServed(buildingId);
  if (!served || !HasJob(*served)) return;
  const std::int64_t end = served->completeTime.value_or(0) - std::llround(seconds * 1000);
  if (end <= clocks.serverTime) return EndJob(buildingId);
  Change(buildingId, [end](TRBBuilding& building) {
    if (HasJob(building)) building.completeTime = end;
  });
  DataBuilding.updateBuildingProgressPipe();
}

std::int64_t PriceOfEnding(std::int64_t buildingId) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building || !HasJob(*building)) return 0;
  // The end may be any number, also one long past.
  const auto getLeft = [](const std::optional<std::int64_t>& end) {
    return std::max(end.value_or(0), clocks.serverTime) - clocks.serverTime;
  };
  if (building->state != BUILDING_STATE::kBuildingState_Build_Busy) {
    return PriceOfTime(getLeft(building->completeTime) - kFreeTime);
  }
  const TRBTechnology* research =
      building->modelId == kResearchCentre ? FindResearch(GameScriptDataCenter.technologies) : nullptr;
  return PriceOfTime(getLeft(research ? research->completeTime : building->completeTime));
}

// ---- Research ----

bool StartResearch(std::int64_t group, double seconds) {
  if (FindResearch(server.technologies) || FindResearch(GameScriptDataCenter.technologies)) return false;
  for (auto* technologies : {&GameScriptDataCenter.technologies, &server.technologies}) {
    TechnologyIn(*technologies, group).completeTime =
        clocks.serverTime + std::max<std::int64_t>(1, std::llround(seconds * 1000));
  }
  SetCentreState(BUILDING_STATE::kBuildingState_Build_Busy);
  TellResearch();
  return true;
}

void EndResearch(std::int64_t group) {
  FinishResearch(GameScriptDataCenter.technologies, group);
  FinishResearch(server.technologies, group);
  SetCentreState(BUILDING_STATE::kBuildingState_Normal);
  TellResearch();
}

void EndResearchAhead(std::int64_t group) {
  FinishResearch(GameScriptDataCenter.technologies, group);
  FreeResearchCentre();
}

void FreeResearchCentre() {
  TRBBuilding* centre = FindIn(GameScriptDataCenter.buildings, kResearchCentre, &TRBBuilding::modelId);
  if (centre && centre->state == BUILDING_STATE::kBuildingState_Build_Busy) {  // its own upgrade goes on
    centre->state = BUILDING_STATE::kBuildingState_Normal;
  }
}

void CancelResearch() {
  for (auto* technologies : {&GameScriptDataCenter.technologies, &server.technologies}) {
    if (TRBTechnology* research = FindResearch(*technologies)) research->completeTime = 0;
  }
  SetCentreState(BUILDING_STATE::kBuildingState_Normal);
  TellResearch();
}

void ShortenResearch(double seconds) {
  TRBTechnology* served = FindResearch(server.technologies);
  if (!served) return;
  const std::int64_t end = *served->completeTime - std::llround(seconds * 1000);
  const std::int64_t group = served->modelId.value_or(0);
  if (end <= clocks.serverTime) return EndResearch(group);
  served->completeTime = end;
  if (TRBTechnology* shown = FindResearch(GameScriptDataCenter.technologies)) shown->completeTime = end;
}

// ---- Time ----

void StepCity() {
  if (!city.runs) return;
  const auto isOver = [](const std::optional<std::int64_t>& end) {
    return end.value_or(0) > 0 && *end <= clocks.serverTime;
  };
  std::vector<std::int64_t> over;
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (HasJob(building) && isOver(building.completeTime)) over.push_back(building.id.value_or(0));
  }
  for (const std::int64_t id : over) Guarded("end of a job", [id] { EndJob(id); });
  const TRBTechnology* research = FindResearch(GameScriptDataCenter.technologies);
  if (research && isOver(research->completeTime)) {
    Guarded("end of research", [group = research->modelId.value_or(0)] { EndResearch(group); });
  }
}

void ResetCity() { city = {}; }

}  // namespace host

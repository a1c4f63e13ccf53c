/*
 * Works out what building and technology records become when work ends or is given up. Finished
 * starts from Idle's cleared copy and adds the gain read from the old record; FinishResearch
 * changes its list in place. Nothing here tells windows or charges anything: callers store the
 * results.
 */
#include "host/city_jobs.h"

#include <algorithm>
#include <limits>
#include <map>

#include "host/clock.h"
#include "host/data/building.h"
#include "host/data/models.h"
#include "host/enums.h"

namespace host {

namespace {

// A damaged record may contain any number.
int Add(int held, int more) {
  using Limits = std::numeric_limits<int>;
  // Summed in 64 bits, then clamped: the highest int plus 1 stays the highest int instead of
  // overflowing.
  return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{held} + more, Limits::min(), Limits::max()));
}

double GetStorage(int info, const TRBBuilding& building) {
  return InfoOfRow(
      DataBuilding.GetSelfBuildingDataByGroupID(building.modelId.value_or(0), building.level.value_or(0)))[info];
}

}  // namespace

bool IsOver(const std::optional<std::int64_t>& completeTime) {
  // Work is over in the very millisecond of its completeTime. The first test also guards the
  // dereference.
  return completeTime.value_or(0) > 0 && *completeTime <= clocks.serverTime;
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
  // Only a positive count is cleared, so a record without this field stays without it.
  if (IsTraining(building)) building.trainingArmyCount = 0;
  return building;
}

TRBBuilding Finished(const TRBBuilding& building) {
  TRBBuilding finished = Idle(building);
  // The tests read the old record, since Idle has already cleared state and training count in the
  // copy. An upgrade from level 4 gives 5, while a new building keeps its level; 5 troops with 7
  // in training become 12.
  if (building.state == BUILDING_STATE::kBuildingState_Levelup) finished.level = Add(building.level.value_or(0), 1);
  if (IsTraining(building)) finished.armyCount = Add(building.armyCount.value_or(0), *building.trainingArmyCount);
  return finished;
}

// Identity, place and nation stay those of the target.
void CopyWork(const TRBBuilding& from, TRBBuilding& to) {
  to.level = from.level;
  to.state = from.state;
  to.startTime = from.startTime;
  to.completeTime = from.completeTime;
  to.origCompleteTime = from.origCompleteTime;
  to.armyModelId = from.armyModelId;
  to.armyCount = from.armyCount;
  to.trainingArmyCount = from.trainingArmyCount;
}

double GetMoreStorage(int info, const TRBBuilding& before, const TRBBuilding& after) {
  // A new building stored nothing before, so its whole storage counts: 1000 for a new one, but 500
  // for an upgrade from 1000 to 1500. The earlier record must therefore still have its Build
  // state.
  const bool isNew = before.state == BUILDING_STATE::kBuildingState_Build;
  return GetStorage(info, after) - (isNew ? 0 : GetStorage(info, before));
}

// Research whose time is past is still found until FinishResearch sets its completeTime to 0.
TRBTechnology* FindResearch(std::vector<TRBTechnology>& technologies) {
  const auto found = std::ranges::find_if(technologies, [](const TRBTechnology& technology) {
    return technology.completeTime.value_or(0) > 0;
  });
  return found == technologies.end() ? nullptr : &*found;
}

TRBBuilding* FindResearchCentre(std::vector<TRBBuilding>& buildings) {
  const auto found =
      std::ranges::find(buildings, ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter, &TRBBuilding::modelId);
  return found == buildings.end() ? nullptr : &*found;
}

TRBTechnology& TechnologyOf(std::vector<TRBTechnology>& technologies, std::int64_t group) {
  const auto held = std::ranges::find(technologies, group, &TRBTechnology::modelId);
  // Adding an entry may move the vector's storage, so pointers from FindResearch and earlier
  // references must not be used afterwards.
  return held == technologies.end() ? technologies.emplace_back(TRBTechnology{.modelId = group, .level = 1}) : *held;
}

void FinishResearch(std::vector<TRBTechnology>& technologies, std::int64_t group) {
  TRBTechnology& technology = TechnologyOf(technologies, group);
  // Makes a second call harmless: the level rises once per research. A missing level counts as 1
  // and becomes 2.
  if (technology.completeTime.value_or(0) == 0) return;
  technology.level = Add(technology.level.value_or(1), 1);
  technology.completeTime = 0;
}

}  // namespace host

/*
 * Answers questions about the player's buildings and barracks and passes orders on to the city
 * functions. Static values come from config rows, while counts, levels and troops come from the
 * records in GameScriptDataCenter or from host::Barracks. Building, training, speeding up and
 * ending jobs are all done by the host functions called here, so several methods with different
 * names share one path. The state kept here is small: what a battle or a window needs to remember
 * between calls.
 */
#include "host/data/building.h"

#include <algorithm>
#include <utility>

#include "host/call.h"
#include "host/city.h"
#include "host/data/center.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

HostDataBuilding DataBuilding;
HostDataArmyGroup DataArmyGroup;
HostDataPlayerResourcePoint DataPlayerResourcePoint;

// ---- Rows ----

Ref<ConfigRow> HostDataBuilding::GetBuildingDataByGroupID(
    std::int64_t group, int nation, std::optional<int> level) const {
  // Without a level, the highest that the player has of this group is used, and at least 1: levels
  // 1 and 4 give 4. Owning none leaves the level empty and gives no row.
  if (!level) {
    for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
      if (building.modelId == group) level = std::max(level.value_or(1), building.level.value_or(1));
    }
    if (!level) return {};
  }
  return host::FindModelRow(group, nation, *level);
}

Ref<ConfigRow> HostDataBuilding::GetSelfBuildingDataByGroupID(std::int64_t group, int level) const {
  return host::FindModelRow(group, DataPlayer.GetNationType(), level);
}

std::map<int, double> HostDataBuilding::getBuildingInfoData(
    std::int64_t group, int nation, int level, int, std::int64_t superWeaponId, std::int64_t buildingId) const {
  const Ref<ConfigRow> row =
      superWeaponId > 0 ? getSuperWeaponSetById(superWeaponId) : GetBuildingDataByGroupID(group, nation, level);
  auto values = host::InfoOfRow(row);
  // Only a building that stands in the city can be guarded, so super weapons and calls without a
  // building ID keep the table's values.
  if (superWeaponId > 0 || buildingId <= 0) return values;
  // Whoever guards the building raises its hit points and damage.
  constexpr int kBuilding = 1;
  // The row is used only inside this loop, so an empty map also means that a missing row is never
  // read.
  for (auto& [kind, value] : values) {
    const std::int64_t raised =
        host::Ask("building stat", GameScriptHandler.getBuildOrArmyInfoBase, 0, row->intValue("id"), kBuilding, false,
                  kind, buildingId, group);
    // An answer of 0 or less leaves the table's value as it is.
    if (raised > 0) value = static_cast<double>(raised);
  }
  return values;
}

std::string HostDataBuilding::GetBuildingName(std::int64_t group) const {
  return getObstacleName(group, DataPlayer.GetNationType());
}

std::string HostDataBuilding::getObstacleName(std::int64_t group, int nation) const {
  // Level 1 is asked for by number, so a name is found even for a group that the player does not
  // own.
  const Ref<ConfigRow> row = GetBuildingDataByGroupID(group, nation, 1);
  return row ? GameScriptHandler.translate(row->strValue("namekey")) : "";
}

int HostDataBuilding::getBuildingMaxLevel(std::int64_t group) const {
  // Counts up until a level has no row: rows for 1, 2 and 3 give 3, and a group without a first
  // level gives 0. A gap in the levels would end the count early.
  int level = 0;
  while (GetSelfBuildingDataByGroupID(group, level + 1)) ++level;
  return level;
}

bool HostDataBuilding::isBuildingLevelByTechLevel(std::int64_t group) const {
  const Ref<ConfigRow> row = GetSelfBuildingDataByGroupID(group, 1);
  return row && row->intValue("sub_type") == ENUM_BUILDING_SUBTYPE::EBS_MINE;
}

Ref<ConfigRow> HostDataBuilding::getSuperWeaponSetById(std::int64_t id) const {
  return TD.getTable("ct_superweapon").row(id);
}

// ---- The player's buildings ----

int HostDataBuilding::GetBuildingNum(std::int64_t group) const {
  // A building that is still being placed has a record already but does not count as owned yet.
  return static_cast<int>(std::ranges::count_if(GameScriptDataCenter.buildings, [group](const TRBBuilding& building) {
    return building.modelId == group && !host::IsBeingPlaced(building);
  }));
}

int HostDataBuilding::getFirstBuildingLevel(std::int64_t group) const {
  // Takes the first match in the order of the store, not the highest level, and skips buildings
  // that the server does not know yet. Without a match, or without a level in the record, the
  // result is 0. The getters for single buildings below rely on this.
  const auto first = std::ranges::find_if(GameScriptDataCenter.buildings, [group](const TRBBuilding& building) {
    return building.modelId == group && host::IsKnownToServer(building);
  });
  return first == GameScriptDataCenter.buildings.end() ? 0 : first->level.value_or(0);
}

int HostDataBuilding::GetPlayerHQLevel() const {
  return getFirstBuildingLevel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base);
}
int HostDataBuilding::GetRadarLevel() const {
  return getFirstBuildingLevel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar);
}
int HostDataBuilding::GetCommanderBuildingLevel() const {
  return getFirstBuildingLevel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Commander_Center);
}
int HostDataBuilding::getArmyGroupBuildingLevel() const {
  return getFirstBuildingLevel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup);
}

std::string HostDataBuilding::getBuildingDataByBuildingId(std::int64_t buildingId) const {
  const TRBBuilding* building = host::FindBuilding(buildingId);
  return building ? MessageCodec::Encode(*building) : "";
}

std::int64_t HostDataBuilding::getSuperWeaponModelId(std::int64_t buildingId) const {
  const auto found = superWeapons.find(buildingId);
  return found == superWeapons.end() ? 0 : found->second;
}

int HostDataBuilding::getResourceBuildingOutputType(std::int64_t group) const { return host::GetOutputType(group); }

int HostDataBuilding::getResourceBuildingOutputState(std::int64_t buildingId) const {
  const host::Output output = host::GetOutput(buildingId);
  // 1 is nothing to collect, 2 is filling, 3 is full. With a limit of 500, an amount of 0.5 gives
  // 1, 200 gives 2 and 500 gives 3. The first test comes before the limit, so an empty building
  // with a limit of 0 is still 1.
  if (output.amount < 1) return 1;
  return output.amount < output.limit ? 2 : 3;
}

// ---- Building and upgrading ----

void HostDataBuilding::AddPlayerBuilding(std::int64_t group, int nation, int level) {
  host::PlaceBuilding(group, nation, level);
}

void HostDataBuilding::showBuildingInfoOrUpgradeUI(std::int64_t buildingId, bool, int shape) {
  WindowManager.GetCurrentWindowManager().OpenWindow(
      310, std::vector<NamedValue>{{"m_lBuildingId", std::to_string(buildingId)},
                                   {"m_bFromResourcePointBuilding", 0.0},
                                   {"m_nShape", static_cast<double>(shape)},
                                   {"m_bNeedBack", 1.0}});
}

void HostDataBuilding::saveBuildingDataVersion(std::int64_t buildingId) { savedVersions.push_back(buildingId); }

void HostDataBuilding::updateBuildingProgressPipe() {
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_building_update_progress_pipe);
}

std::int64_t HostDataBuilding::getBuildingOperationSpeedupDiamond(std::int64_t buildingId) const {
  return host::PriceOfEnding(buildingId);
}

// A job is found by its building alone, so construction, upgrades and training are all sped up the
// same way.
void HostDataBuilding::speedupBuildOperation(std::int64_t buildingId) { host::SpeedUpJob(buildingId); }
void HostDataBuilding::speedupUpgradeOperation(std::int64_t buildingId) { host::SpeedUpJob(buildingId); }
void HostDataBuilding::speedupTrainSoldier(std::int64_t buildingId) { host::SpeedUpJob(buildingId); }

void HostDataBuilding::speedupAllTrain() {
  for (const TRBBuilding& barracks : host::Barracks()) {
    // Idle barracks are skipped, as they have no training to end.
    if (barracks.trainingArmyCount.value_or(0) > 0) host::SpeedUpJob(*barracks.id);
  }
}

void HostDataBuilding::buildingBuildEndClientHandle(std::int64_t buildingId) { host::EndJob(buildingId); }
void HostDataBuilding::buildingUpdateEndClientHandle(std::int64_t buildingId) { host::EndJob(buildingId); }
void HostDataBuilding::clientHandleTrainSoldierFinish(std::int64_t buildingId) { host::EndJob(buildingId); }

// ---- Barracks ----

int HostDataBuilding::GetAttackBarracksIndexByUID(std::int64_t buildingId) const {
  // The index is a position in host::Barracks, the same numbering that GetAttackBarracksState
  // takes. It holds only as long as that list keeps its order.
  const auto barracks = host::Barracks();
  const auto found = std::ranges::find(barracks, buildingId, &TRBBuilding::id);
  return found == barracks.end() ? -1 : static_cast<int>(found - barracks.begin());
}

int HostDataBuilding::GetAttackBarracksState(std::optional<int> index) const {
  enum State { kFull = 0, kEmpty = 1, kTraining = 2, kShort = 3 };
  const auto stateOf = [](const TRBBuilding& barracks) {
    // The order of the tests matters: training comes first, so barracks with no troops yet but 5
    // in training are in training, not empty. Room is asked for only once there are troops.
    if (barracks.trainingArmyCount.value_or(0) > 0) return kTraining;
    if (barracks.armyCount.value_or(0) <= 0) return kEmpty;
    return host::GetRoom(barracks) > 0 ? kShort : kFull;
  };
  const auto barracks = host::Barracks();
  // An index outside the list, such as the -1 for unknown barracks, reads as full.
  if (index) return *index >= 0 && *index < std::ssize(barracks) ? stateOf(barracks[*index]) : kFull;
  // Without an index, the answer is the first state that calls for new troops. Barracks in
  // training are passed over: training followed by short gives 3, and training alone gives 0.
  for (const TRBBuilding& one : barracks) {
    if (const State state = stateOf(one); state == kEmpty || state == kShort) return state;
  }
  return kFull;
}

bool HostDataBuilding::hasArmyAvailableAttack() const {
  return std::ranges::any_of(host::Barracks(), [this](const TRBBuilding& barracks) {
    // Troops that are already out cannot attack again: 10 held and 10 out leaves none.
    if (barracks.armyCount.value_or(0) <= barracks.outArmyCount.value_or(0)) return false;
    // Without a line-up, any troops at home will do. With one, the barracks must also be listed in
    // it with more than 0.
    if (!lineUp) return true;
    const auto sent = lineUp->find(*barracks.id);
    return sent != lineUp->end() && sent->second > 0;
  });
}

std::vector<HostDataBuilding::Army> HostDataBuilding::GetBuildingArmyCount() const {
  std::vector<Army> armies;
  for (const TRBBuilding& barracks : host::Barracks()) {
    const int count = barracks.armyCount.value_or(0);
    // One entry for each barracks that holds troops, even if two hold the same type; the supply
    // count below merges them instead.
    if (count > 0) armies.push_back({barracks.armyModelId.value_or(0), *barracks.id, count});
  }
  return armies;
}

std::vector<HostDataBuilding::Army> HostDataBuilding::GetBuildingArmySupplyCount() const {
  std::vector<Army> armies;
  for (const TRBBuilding& barracks : host::Barracks()) {
    const int room = host::GetRoom(barracks);
    if (room <= 0) continue;
    // Room is added up by troop type: 5 and 3 free places for the same type become one entry of 8,
    // which keeps the ID of the first barracks.
    const auto held = std::ranges::find(armies, barracks.armyModelId.value_or(0), &Army::id);
    if (held == armies.end()) {
      armies.push_back({*barracks.armyModelId, *barracks.id, room});
    } else {
      held->count += room;
    }
  }
  return armies;
}

double HostDataBuilding::GetAttackBarracksSupplementGoldCost() const {
  double gold = 0;
  // Full barracks have no entry in the list, so with nothing to refill the cost is 0.
  for (const Army& army : GetBuildingArmySupplyCount()) gold += host::GetTrainingCost(army.id, army.count);
  return gold;
}

std::int64_t HostDataBuilding::getTrainSpeedupDirectCostDiamond() const { return host::PriceOfFillingAll(); }

int HostDataBuilding::getShowSoldierNumAtBusyModeByBuildingId(std::int64_t buildingId) const {
  const TRBBuilding* building = host::FindBuilding(buildingId);
  return building ? std::max(0, building->armyCount.value_or(0)) : 0;
}

bool HostDataBuilding::trainSoldier(std::int64_t buildingId, std::int64_t armyModelId, std::optional<int> count) {
  return host::Train(buildingId, armyModelId, count);
}

void HostDataBuilding::recordArmyTrainCountBeforeBattle() {
  // Emptied first, so that barracks from an earlier battle do not linger in the record.
  trainCountBeforeBattle.clear();
  for (const TRBBuilding& barracks : host::Barracks()) {
    trainCountBeforeBattle[*barracks.id] = barracks.trainingArmyCount.value_or(0);
  }
}

// Reads the flag and clears it in one step, so the end of a training is reported once and a second
// call gives false.
bool HostDataBuilding::checkTrainFinishAtWorldMap() { return std::exchange(host::city.trainingEnded, false); }

// ---- Resource points ----

std::string HostDataPlayerResourcePoint::getBuildingDataById(std::int64_t buildingId) const {
  // Searches the resource points' own list, not the city's buildings; an unknown ID gives an empty
  // string.
  const auto found = std::ranges::find(buildings, buildingId, &TRBBuilding::id);
  return found == buildings.end() ? "" : MessageCodec::Encode(*found);
}

// What the player orders in the city: queues, prices and shortfalls.
#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

#include "host/call.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace host {

namespace {

using namespace ENUM_RSOURCE_PROP_TYPE;
using namespace EVENT_TYPE;

struct Resource {
  int type, reduced;
  std::optional<double> TRBGamePlayer::*served;
  double CityCost::*cost;
  int priceRow;  // of ct_battle_config: how much a diamond buys
};

constexpr Resource kResources[] = {
    {RESOURCE_PROP_TYPE_GOLD, e_event_resource_gold_reduce, &TRBGamePlayer::gold, &CityCost::gold, 222},
    {RESOURCE_PROP_TYPE_WOOD, e_event_resource_wood_reduce, &TRBGamePlayer::wood, &CityCost::wood, 223},
    {RESOURCE_PROP_TYPE_OIL, e_event_resource_oil_reduce, &TRBGamePlayer::oil, &CityCost::oil, 224},
    {RESOURCE_PROP_TYPE_IRON, e_e_event_resource_iron_reduce, &TRBGamePlayer::iron, &CityCost::iron, 225},
};

// ---- Paying ----

// Takes an amount, or gives it back when it is negative. The event refreshes the counters; AddResourceByType posts it
// when an amount is taken.
void Charge(int type, double amount, std::optional<double> TRBGamePlayer::*served, int event) {
  if (amount == 0) return;
  DataPlayer.AddResourceByType(type, -amount);
  if (auto& left = server.player.*served) left = std::max(0.0, *left - amount);
  if (amount < 0) EventManager.PushEvent_Immiditly(event);
}

void GiveBack(const CityCost& cost) {
  for (const Resource& resource : kResources) {
    Charge(resource.type, -(cost.*resource.cost), resource.served, resource.reduced);
  }
}

void ChargeDiamonds(std::int64_t amount) {
  Charge(RESOURCE_PROP_TYPE_DIAMOND, static_cast<double>(amount), &TRBGamePlayer::diamond,
         e_event_resource_diamond_reduce);
  if (amount > 0) Tell("diamonds", city.onDiamonds, amount);
}

bool HasDiamonds(std::int64_t amount) {
  if (amount <= 0 || DataPlayer.IsEnoughtDiamond(static_cast<double>(amount))) return true;
  DataPlayer.askPlayerWhetherBuyDiamond();
  return false;
}

double MissingOf(const CityCost& cost, const Resource& resource) {
  return std::max(0.0, cost.*resource.cost - DataPlayer.GetResourceByType(resource.type));
}

// The price in diamonds of an amount of a resource.
std::int64_t PriceOf(const Resource& resource, double amount) {
  if (amount <= 0) return 0;
  const Ref<ConfigRow> row = TD.getTable("ct_battle_config").row(resource.priceRow);
  const double rate = row ? row->doubleValue("value") : 0;
  return rate > 0 ? std::max<std::int64_t>(1, static_cast<std::int64_t>(std::ceil(amount / rate))) : 1;
}

// Takes what something costs. What is missing is bought with diamonds, or the player is asked; `question` then carries
// what he is asked about.
bool Pay(const CityCost& cost, Shortfall shortfall, event_message_box_resource_not_enough question) {
  std::int64_t price = 0;
  for (const Resource& resource : kResources) price += PriceOf(resource, MissingOf(cost, resource));
  if (price > 0 && shortfall == Shortfall::kAsk) {
    const auto part = [](double amount) { return amount > 0 ? std::optional(amount) : std::nullopt; };
    if (!Ask("storage", GameScriptHandler.checkResourceMaxLimit, true, part(cost.gold), part(cost.wood), part(cost.oil),
             part(cost.iron))) {
      return false;
    }
    const auto missing = [&](const Resource& resource) {
      return MissingOf(cost, resource) > 0 ? std::optional(cost.*resource.cost) : std::nullopt;
    };
    question.costGold = missing(kResources[0]);
    question.costWood = missing(kResources[1]);
    question.costOil = missing(kResources[2]);
    question.costIron = missing(kResources[3]);
    WindowManager.GetCurrentWindowManager().OpenWindow(209, question);
    return false;
  }
  if (!HasDiamonds(price)) return false;
  for (const Resource& resource : kResources)
    Charge(resource.type, cost.*resource.cost, resource.served, resource.reduced);
  ChargeDiamonds(price);
  return true;
}

CityCost CostOf(const Ref<ConfigRow>& row) {
  if (!row) return {};
  return {row->doubleValue("cost_gold"), row->doubleValue("cost_wood"), row->doubleValue("cost_oil"),
          row->doubleValue("cost_steel")};
}

// ---- Queues ----

// Whether a queue is free for a building; `event` tells the layer what was about to begin.
bool HasQueue(std::int64_t buildingId, int event) {
  const auto working = std::ranges::count_if(GameScriptDataCenter.buildings, [](const TRBBuilding& building) {
    return building.state == BUILDING_STATE::kBuildingState_Build ||
           building.state == BUILDING_STATE::kBuildingState_Levelup;
  });
  const auto& usable = GameScriptHandler.callbackMaxBuildTask;
  if (usable && working >= Ask("build queues", usable, 0)) {
    Tell("build queue", GameScriptHandler.callbackBuildTask, buildingId, event);
    return false;
  }
  const auto& idle = GameScriptHandler.getBuildIdleQueue;
  return !idle || Ask("idle queue", idle, 0) != 0;
}

void TellJob(int operation, std::int64_t buildingId) {
  event_building_message_back message;
  message.SetOperationId(operation);
  message.SetbuildingId(buildingId);
  EventManager.PushEvent_Immiditly(message.Make());
}

void TellTraining(int operation, std::int64_t buildingId) {
  event_soldier_message_back message;
  message.SetOperationId(operation);
  message.SetbuildingId(buildingId);
  EventManager.PushEvent_Immiditly(message.Make());
}

void TellResearch(int operation, std::int64_t group) {
  event_army_technology_message_back message;
  message.operationID = operation;
  message.soldierID = group;
  EventManager.PushEvent_Immiditly(message.Make());
}

bool IsResearching(const TRBBuilding& building) {
  return building.modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter &&
         building.state == BUILDING_STATE::kBuildingState_Build_Busy;
}

std::int64_t RunningResearch() {
  const auto research = MessageCodec::Decode<TRBTechnology>(GameScriptDataCenter.GetCurrentTechnology());
  return research ? research->modelId.value_or(0) : 0;
}

}  // namespace

// ---- Buildings ----

bool Build(std::int64_t placedId, Shortfall shortfall) {
  const TRBBuilding* placed = FindBuilding(placedId);
  if (!placed || placed->state != BUILDING_STATE::kBuildingState_Select_Place) return false;
  TRBBuilding building = *placed;
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(building.modelId.value_or(0), building.level.value_or(1));
  event_message_box_resource_not_enough question;
  question.eventId = e_event_building_message_back_use_diamond_to_build;
  question.useItemEventId = e_event_building_message_use_item_back_to_build;
  question.cancelEventId = e_event_cancel_create_building;
  question.buildingId = placedId;
  if (!HasQueue(placedId, e_event_building_build_start) || !Pay(CostOf(row), shortfall, question)) return false;

  building.id = 1;
  for (const auto* buildings : {&GameScriptDataCenter.buildings, &server.buildings}) {
    for (const TRBBuilding& other : *buildings) building.id = std::max(*building.id, other.id.value_or(0) + 1);
  }
  building.state = BUILDING_STATE::kBuildingState_Normal;
  RemoveBuilding(placedId);
  SaveBuilding(building);
  StartJob(*building.id, BUILDING_STATE::kBuildingState_Build, row ? row->doubleValue("levelup_time") : 0);
  EventManager.PushEvent_Immiditly(e_event_building_build_start);
  event_building_net_start_building started;
  started.m_buildingId = *building.id;
  EventManager.PushEvent_Immiditly(started.Make());
  Select(*building.id);
  return true;
}

bool Upgrade(std::int64_t buildingId, Shortfall shortfall) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building || building->state.value_or(0) != BUILDING_STATE::kBuildingState_Normal) return false;
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(building->modelId.value_or(0), building->level.value_or(0) + 1);
  if (!row) return false;  // the top level
  if (const std::int64_t needed = row->intValue("hq_level"); needed > DataBuilding.GetPlayerHQLevel()) {
    GlobleFunc.ShowWarningMessageOnMessageLayer(
        GameScriptHandler.translate("loc_upgradehq_unlock", {std::to_string(needed)}));
    return false;
  }
  event_message_box_resource_not_enough question;
  question.eventId = e_event_building_message_back_use_diamond_to_upgrade;
  question.useItemEventId = e_event_building_message_use_item_back_to_upgrade;
  question.buildingId = buildingId;
  if (!HasQueue(buildingId, e_event_building_upgrade_start) || !Pay(CostOf(row), shortfall, question)) return false;
  StartJob(buildingId, BUILDING_STATE::kBuildingState_Levelup, row->doubleValue("levelup_time"));
  event_building_upgrade_start started;
  started.m_lBuildingId = buildingId;
  EventManager.PushEvent_Immiditly(started.Make());
  return true;
}

void ClearObstacle(std::int64_t buildingId, Shortfall shortfall) {
  const TRBBuilding* held = FindBuilding(buildingId);
  if (!held) return;
  const TRBBuilding obstacle = *held;
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(obstacle.modelId.value_or(0), obstacle.level.value_or(0));
  if (row && row->intValue("hq_level") > DataBuilding.GetPlayerHQLevel()) {
    GlobleFunc.ShowWarningMessageOnMessageLayer(
        GameScriptHandler.translate("loc_clean_level_info", {std::to_string(row->intValue("hq_level"))}));
    return;
  }
  event_message_box_resource_not_enough question;
  question.eventId = e_event_building_message_back_use_diamond_to_upgrade;
  question.useItemEventId = e_event_building_message_use_item_back_to_upgrade;
  question.buildingId = buildingId;
  if (!Pay(CostOf(row), shortfall, question)) return;
  RemoveBuilding(buildingId);
  Select(0);
  TellJob(e_event_building_message_back_remove_building, buildingId);
}

void SpeedUpJob(std::int64_t buildingId) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building) return;
  if (IsResearching(*building)) return SpeedUpResearch();
  if (building->completeTime.value_or(0) == 0) return;
  const int state = building->state.value_or(0);
  const std::int64_t price = PriceOfEnding(buildingId);
  if (!HasDiamonds(price)) return;
  ChargeDiamonds(price);
  EndJob(buildingId);
  if (state == BUILDING_STATE::kBuildingState_Build_Busy) {
    TellTraining(e_event_soldier_message_back_speedup_train, buildingId);
  } else {
    TellJob(state == BUILDING_STATE::kBuildingState_Build ? e_event_building_message_back_speedup_build
                                                          : e_event_building_message_back_speedup_upgrade,
            buildingId);
  }
}

// ---- Research ----

bool Research(std::int64_t group, Shortfall shortfall) {
  const Ref<ConfigRow> row =
      DataArmy.GetSelfArmyDataByGroupID(group, DataArmyTechnology.getTechnologyLevelByGroupID(group) + 1);
  if (!row || RunningResearch() != 0) return false;
  event_message_box_resource_not_enough question;
  question.eventId = e_event_army_upgrade_message_back_use_diamond_buy_resource_to_upgrade;
  question.useItemEventId = e_event_technology_message_use_item_back_to_upgrade;
  question.soldierID = group;
  return Pay(CostOf(row), shortfall, question) && StartResearch(group, row->doubleValue("levelup_time"));
}

void SpeedUpResearch() {
  const auto research = MessageCodec::Decode<TRBTechnology>(GameScriptDataCenter.GetCurrentTechnology());
  if (!research) return;
  const std::int64_t price = PriceOfTime(research->completeTime.value_or(0) - clocks.serverTime);
  if (!HasDiamonds(price)) return;
  ChargeDiamonds(price);
  EndResearch(research->modelId.value_or(0));
  TellResearch(e_event_army_upgrade_message_back_speedup_upgrade, research->modelId.value_or(0));
}

// ---- Barracks ----

namespace {

double UnitInfo(std::int64_t armyModelId, int info) {
  return DataArmy.getArmyDataByInfoIndex(armyModelId, DataArmyTechnology.getTechnologyLevelByGroupID(armyModelId),
                                         info);
}

// How many troops of a type a barracks holds.
int GetCapacity(const TRBBuilding& barracks, std::int64_t armyModelId) {
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(barracks.modelId.value_or(0), barracks.level.value_or(0));
  const double size = std::max(1.0, UnitInfo(armyModelId, ENUM_INFOTIP_TYPE::INFOTIP_UNIT_PERSONSIZE));
  return row ? static_cast<int>(row->doubleValue("population") / size) : 0;
}

double TrainingTime(std::int64_t armyModelId, int count) {
  return UnitInfo(armyModelId, ENUM_INFOTIP_TYPE::INFOTIP_UNIT_TRAINTIME) * count;
}

// The troops that have made room for those in training, by barracks: they return when it is cancelled.
struct Troops {
  std::int64_t armyModelId = 0;
  int count = 0;
};
std::map<std::int64_t, Troops> replaced;

void StartTraining(TRBBuilding barracks, std::int64_t armyModelId, int count) {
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
}

}  // namespace

std::vector<TRBBuilding> Barracks() {
  std::vector<TRBBuilding> barracks;
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (building.modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy && building.id) {
      barracks.push_back(building);
    }
  }
  return barracks;
}

int GetRoom(const TRBBuilding& barracks) {
  const std::int64_t type = barracks.armyModelId.value_or(0);
  if (type == 0 || barracks.state.value_or(0) != BUILDING_STATE::kBuildingState_Normal) return 0;
  return std::max(0, GetCapacity(barracks, type) - std::max(0, barracks.armyCount.value_or(0)));
}

double GetTrainingCost(std::int64_t armyModelId, int count) {
  const Ref<ConfigRow> row =
      DataArmy.GetSelfArmyDataByGroupID(armyModelId, DataArmyTechnology.getTechnologyLevelByGroupID(armyModelId));
  if (!row) return 0;
  // Gold is the second of the positive amounts.
  std::istringstream amounts(row->strValue("cost_train_res"));
  std::string text;
  double gold = 0;
  for (int found = 0; found < 2 && std::getline(amounts, text, ',');) {
    gold = std::strtod(text.c_str(), nullptr);
    if (gold > 0) ++found;
    if (found < 2) gold = 0;
  }
  return std::floor(gold * DataLibrary.GetSoldierSaleValue(armyModelId) * count);
}

std::int64_t PriceOfFillingAll() {
  std::int64_t price = PriceOf(kResources[0], DataBuilding.GetAttackBarracksSupplementGoldCost());
  for (const TRBBuilding& barracks : Barracks()) {
    price += PriceOfEnding(*barracks.id);
    const double seconds = TrainingTime(barracks.armyModelId.value_or(0), GetRoom(barracks));
    price += static_cast<std::int64_t>(std::ceil(seconds / 60));
  }
  return price;
}

bool FillBarracks(Shortfall shortfall) {
  event_message_box_resource_not_enough question;
  question.eventId = e_event_soldier_message_back_buy_resource_to_train_all;
  question.useItemEventId = e_event_soldier_message_back_train_all;
  if (!Pay({.gold = DataBuilding.GetAttackBarracksSupplementGoldCost()}, shortfall, question)) return false;
  for (const TRBBuilding& barracks : Barracks()) {
    if (const int room = GetRoom(barracks); room > 0) StartTraining(barracks, *barracks.armyModelId, room);
  }
  return true;
}

void FillAndFinishBarracks() {
  const std::int64_t price = PriceOfFillingAll();
  if (!HasDiamonds(price)) return;
  ChargeDiamonds(price);
  for (const TRBBuilding& barracks : Barracks()) {
    if (const int room = GetRoom(barracks); room > 0) StartTraining(barracks, *barracks.armyModelId, room);
    EndJob(*barracks.id);
  }
}

bool Train(std::int64_t buildingId, std::int64_t armyModelId, std::optional<int> count, Shortfall shortfall) {
  const TRBBuilding* held = FindBuilding(buildingId);
  if (!held) return false;
  if (held->state.value_or(0) != BUILDING_STATE::kBuildingState_Normal) {
    const bool isTraining = held->state == BUILDING_STATE::kBuildingState_Build_Busy;
    GlobleFunc.ShowWarningMessageOnMessageLayer(
        isTraining ? GameScriptHandler.translate("loc_troops_training", {})
                   : GameScriptHandler.translate("loc_troops_setting_in_levelup_tips",
                                                 {DataBuilding.GetBuildingName(held->modelId.value_or(0))}));
    return false;
  }
  const TRBBuilding barracks = *held;
  if (barracks.armyModelId.value_or(0) != armyModelId && barracks.outArmyCount.value_or(0) > 0) {
    GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate("loc_troops_out", {}));
    return false;
  }
  if (!count) {
    const bool isSame = barracks.armyModelId.value_or(0) == armyModelId;
    count = GetCapacity(barracks, armyModelId) - (isSame ? std::max(0, barracks.armyCount.value_or(0)) : 0);
  }
  if (*count <= 0) return false;
  event_message_box_resource_not_enough question;
  question.eventId = e_event_soldier_message_back_use_diamond_to_train;
  question.useItemEventId = e_event_soldier_message_use_item_back_to_train;
  question.buildingId = buildingId;
  question.soldierID = armyModelId;
  question.trainNum = *count;
  if (!Pay({.gold = GetTrainingCost(armyModelId, *count)}, shortfall, question)) return false;
  StartTraining(barracks, armyModelId, *count);
  return true;
}

void Cancel(std::int64_t buildingId) {
  const TRBBuilding* held = FindBuilding(buildingId);
  if (!held) return;
  const TRBBuilding building = *held;
  const std::int64_t model = building.modelId.value_or(0);
  const int level = building.level.value_or(0);
  switch (building.state.value_or(0)) {
    case BUILDING_STATE::kBuildingState_Build:
      CancelJob(buildingId);
      GiveBack(CostOf(DataBuilding.GetSelfBuildingDataByGroupID(model, level)));
      Select(0);
      TellJob(e_event_building_message_back_remove_building, buildingId);
      break;
    case BUILDING_STATE::kBuildingState_Levelup:
      CancelJob(buildingId);
      GiveBack(CostOf(DataBuilding.GetSelfBuildingDataByGroupID(model, level + 1)));
      TellJob(e_event_building_message_back_cancel_upgrade, buildingId);
      break;
    case BUILDING_STATE::kBuildingState_Build_Busy:
      if (IsResearching(building)) {
        const std::int64_t group = RunningResearch();
        const int next = DataArmyTechnology.getTechnologyLevelByGroupID(group) + 1;
        CancelResearch();
        GiveBack(CostOf(DataArmy.GetSelfArmyDataByGroupID(group, next)));
        TellResearch(e_event_army_upgrade_message_back_cancel_upgrade, group);
      } else {
        if (const auto troops = replaced.extract(buildingId)) {
          TRBBuilding barracks = building;
          barracks.armyModelId = troops.mapped().armyModelId;
          barracks.armyCount = troops.mapped().count;
          SaveBuilding(barracks);
        }
        CancelJob(buildingId);
        GiveBack({.gold = GetTrainingCost(building.armyModelId.value_or(0), building.trainingArmyCount.value_or(0))});
        TellTraining(e_event_soldier_message_back_cancel_train, buildingId);
      }
      break;
    default: break;
  }
}

// ---- Output ----

namespace {

constexpr double kHour = 3'600'000;  // ms
constexpr double kHoursKept = 10;    // after that, a building is full

// What a building of the given level makes per hour; only the amount is set.
Output OutputOfLevel(std::int64_t group, int level) {
  struct Kind {
    int info, type;
  };
  static constexpr Kind kKinds[] = {{ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_GOLD, RESOURCE_PROP_TYPE_GOLD},
                                    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_WOOD, RESOURCE_PROP_TYPE_WOOD},
                                    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_OIL, RESOURCE_PROP_TYPE_OIL},
                                    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_IRON, RESOURCE_PROP_TYPE_IRON}};
  auto info = InfoOfRow(DataBuilding.GetSelfBuildingDataByGroupID(group, level));
  for (const Kind& kind : kKinds) {
    const double base = info[kind.info];
    if (base <= 0) continue;
    const auto bonus = Ask("output", GameScriptHandler.getBuildOrArmyInfoBuff, 0, base, kind.info, 1);
    return {.type = kind.type, .amount = base + static_cast<double>(bonus)};
  }
  return {};
}

}  // namespace

int GetOutputType(std::int64_t group) { return OutputOfLevel(group, 1).type; }

Output GetOutput(std::int64_t buildingId) {
  const TRBBuilding* building = FindBuilding(buildingId);
  const int state = building ? building->state.value_or(0) : 0;
  if (!building || state == BUILDING_STATE::kBuildingState_Select_Place ||
      state == BUILDING_STATE::kBuildingState_Build) {
    return {};
  }
  Output output = OutputOfLevel(building->modelId.value_or(0), building->level.value_or(0));
  const double perHour = std::max(0.0, output.amount);
  output.amount = output.limit = perHour * kHoursKept;
  if (const auto gathered = city.gatheredAt.find(buildingId); gathered != city.gatheredAt.end()) {
    const double hours = static_cast<double>(clocks.serverTime - gathered->second) / kHour;
    output.amount = std::clamp(perHour * hours, 0.0, output.limit);
  }
  return output;
}

void Gather(std::int64_t buildingId) {
  const TRBBuilding* gathered = FindBuilding(buildingId);
  if (gathered && gathered->modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup) {
    // The alliance's share is claimed by the layer.
    return EventManager.PushEvent_Immiditly(e_event_build_army_group_resource_update);
  }
  const Output output = GetOutput(buildingId);
  const double room = DataPlayer.GetMaxResourceByType(output.type) - DataPlayer.GetResourceByType(output.type);
  const double amount = std::floor(std::min(output.amount, std::max(0.0, room)));
  const auto resource = std::ranges::find(kResources, output.type, &Resource::type);
  if (resource == std::end(kResources) || amount < 1) return;
  // Whatever the store has no room for stays in the building.
  const double hoursLeft = (output.amount - amount) / output.limit * kHoursKept;
  city.gatheredAt[buildingId] = clocks.serverTime - std::llround(hoursLeft * kHour);
  DataPlayer.AddResourceByType(output.type, amount);
  if (auto& served = server.player.*resource->served) *served += amount;
  event_fly_resource_item fly;
  fly.m_resourceType = output.type;
  fly.m_resourceNum = amount;
  fly.m_bFlyAtScene = true;
  const TRBBuilding* building = FindBuilding(buildingId);
  fly.m_StartPoint = {building->x.value_or(0), building->y.value_or(0)};
  EventManager.PushEvent_Immiditly(fly.Make());
}

}  // namespace host

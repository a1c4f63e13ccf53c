// What the player orders in the city: queues, prices and shortfalls, and the operations of the building menu.
#include <algorithm>
#include <cmath>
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
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace host {

namespace {

using namespace ENUM_RSOURCE_PROP_TYPE;
using namespace EVENT_TYPE;

constexpr std::int64_t kPlacedId = -100'000;  // and below: buildings that the server doesn't know yet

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

void Charge(int type, double amount, std::optional<double> TRBGamePlayer::*served, int event) {
  if (amount <= 0) return;
  DataPlayer.AddResourceByType(type, -amount);
  auto& left = server.player.*served;
  left = std::max(0.0, left.value_or(0) - amount);
  EventManager.PushEvent_Immiditly(event);
}

void ChargeDiamonds(std::int64_t amount) {
  Charge(RESOURCE_PROP_TYPE_DIAMOND, static_cast<double>(amount), &TRBGamePlayer::diamond,
         e_event_resource_diamond_reduce);
}

bool HasDiamonds(std::int64_t amount) {
  if (amount <= 0 || DataPlayer.IsEnoughtDiamond(static_cast<double>(amount))) return true;
  DataPlayer.askPlayerWhetherBuyDiamond();
  return false;
}

double MissingOf(const CityCost& cost, const Resource& resource) {
  return std::max(0.0, cost.*resource.cost - DataPlayer.GetResourceByType(resource.type));
}

// The diamonds that buy an amount of a resource.
std::int64_t PriceOf(const Resource& resource, double amount) {
  if (amount <= 0) return 0;
  const Ref<ConfigRow> row = TD.getTable("ct_battle_config").row(resource.priceRow);
  const double rate = row ? row->doubleValue("value") : 0;
  return rate > 0 ? std::max<std::int64_t>(1, static_cast<std::int64_t>(std::ceil(amount / rate))) : 1;
}

// Takes what something costs. What is missing is bought with diamonds, or the player is asked: `question` then carries
// what his answer speaks of.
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

// Whether a queue can take a building; `event` tells the layer what was about to begin.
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

void Select(std::int64_t buildingId) {
  const auto scene = SceneManager.GetCurScene();
  if (!scene) return;
  const auto object = scene->GetGame()->GetBuildingByGid(1, buildingId);
  scene->GetGame()->SelectBuildingByObjId(object ? object->GetObjID() : -1);
}

std::int64_t RunningResearch() {
  const auto research = MessageCodec::Decode<TRBTechnology>(GameScriptDataCenter.GetCurrentTechnology());
  return research ? research->modelId.value_or(0) : 0;
}

}  // namespace

// ---- Buildings ----

void PlaceBuilding(std::int64_t group, int nation, int level) {
  auto& buildings = GameScriptDataCenter.buildings;
  std::erase_if(buildings, [](const TRBBuilding& building) { return building.id.value_or(0) <= kPlacedId; });
  TRBBuilding placed;
  placed.id = kPlacedId;
  placed.modelId = group;
  placed.level = level;
  placed.nation = nation;
  placed.state = BUILDING_STATE::kBuildingState_Select_Place;
  buildings.push_back(placed);
  Select(kPlacedId);
}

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

void SpeedUpJob(std::int64_t buildingId) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building || building->completeTime.value_or(0) == 0) return;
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
  const std::int64_t price = DataPlayer.getDiamondForSpeedupCost((research->completeTime.value_or(0) + 999) / 1000, 0);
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

void StartTraining(TRBBuilding barracks, std::int64_t armyModelId, int count) {
  double seconds = TrainingTime(armyModelId, count);
  if (barracks.armyModelId.value_or(0) != armyModelId) {
    // The old troops make room, and what was spent on them counts.
    seconds -= TrainingTime(barracks.armyModelId.value_or(0), barracks.armyCount.value_or(0));
    barracks.armyModelId = armyModelId;
    barracks.armyCount = barracks.outArmyCount = 0;
  }
  barracks.trainingArmyCount = count;
  SaveBuilding(barracks);
  StartJob(*barracks.id, BUILDING_STATE::kBuildingState_Build_Busy, std::max(0.0, seconds));
}

// Fills all barracks. False when the gold was missing.
bool FillAll(Shortfall shortfall) {
  event_message_box_resource_not_enough question;
  question.eventId = e_event_soldier_message_back_buy_resource_to_train_all;
  question.useItemEventId = e_event_soldier_message_back_train_all;
  if (!Pay({.gold = DataBuilding.GetAttackBarracksSupplementGoldCost()}, shortfall, question)) return false;
  for (const TRBBuilding& barracks : Barracks()) {
    if (const int room = GetRoom(barracks); room > 0) StartTraining(barracks, *barracks.armyModelId, room);
  }
  return true;
}

void FillAndFinishAll() {
  const std::int64_t price = PriceOfFillingAll();
  if (!HasDiamonds(price)) return;
  ChargeDiamonds(price);
  for (const TRBBuilding& barracks : Barracks()) {
    if (const int room = GetRoom(barracks); room > 0) StartTraining(barracks, *barracks.armyModelId, room);
    EndJob(*barracks.id);
  }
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
  // The second of the amounts above 0 is the gold.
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

bool Train(std::int64_t buildingId, std::int64_t armyModelId, std::optional<int> count, Shortfall shortfall) {
  const TRBBuilding* held = FindBuilding(buildingId);
  if (!held || held->state.value_or(0) != BUILDING_STATE::kBuildingState_Normal) return false;
  const TRBBuilding barracks = *held;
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

// ---- Output ----

Output GetOutput(std::int64_t buildingId) {
  struct Kind {
    int info, type;
  };
  static constexpr Kind kKinds[] = {{ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_GOLD, RESOURCE_PROP_TYPE_GOLD},
                                    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_WOOD, RESOURCE_PROP_TYPE_WOOD},
                                    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_OIL, RESOURCE_PROP_TYPE_OIL},
                                    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_IRON, RESOURCE_PROP_TYPE_IRON}};
  constexpr double kHoursKept = 10, kHour = 3'600'000;
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building) return {};
  auto info =
      InfoOfRow(DataBuilding.GetSelfBuildingDataByGroupID(building->modelId.value_or(0), building->level.value_or(0)));
  for (const Kind& kind : kKinds) {
    double perHour = info[kind.info];
    if (perHour <= 0) continue;
    perHour += static_cast<double>(Ask("output", GameScriptHandler.getBuildOrArmyInfoBuff, 0, perHour, kind.info, 1));
    Output output{kind.type, perHour * kHoursKept, perHour * kHoursKept};
    if (const auto gathered = city.gatheredAt.find(buildingId); gathered != city.gatheredAt.end()) {
      const double hours = static_cast<double>(clocks.serverTime - gathered->second) / kHour;
      output.amount = std::clamp(perHour * hours, 0.0, output.limit);
    }
    return output;
  }
  return {};
}

void Gather(std::int64_t buildingId) {
  const Output output = GetOutput(buildingId);
  const double room = DataPlayer.GetMaxResourceByType(output.type) - DataPlayer.GetResourceByType(output.type);
  const double amount = std::floor(std::min(output.amount, std::max(0.0, room)));
  const auto resource = std::ranges::find(kResources, output.type, &Resource::type);
  if (resource == std::end(kResources) || amount < 1) return;
  // What the store has no room for stays in the building.
  const double left = (output.amount - amount) / output.limit;
  const TRBBuilding* building = FindBuilding(buildingId);
  city.gatheredAt[buildingId] = clocks.serverTime - static_cast<std::int64_t>(left * 36'000'000);
  DataPlayer.AddResourceByType(output.type, amount);
  auto& served = server.player.*resource->served;
  served = served.value_or(0) + amount;
  event_fly_resource_item fly;
  fly.m_resourceType = output.type;
  fly.m_resourceNum = amount;
  fly.m_bFlyAtScene = true;
  fly.m_StartPoint = {building->x.value_or(0), building->y.value_or(0)};
  EventManager.PushEvent_Immiditly(fly.Make());
}

// ---- The building menu, and the answers to dialogs ----

namespace {

void OpenWindow(int id, std::vector<NamedValue> values = {}) {
  auto& windows = WindowManager.GetCurrentWindowManager();
  if (values.empty()) {
    windows.OpenWindow(id);
  } else {
    windows.OpenWindow(id, std::move(values));
  }
}

// An obstacle goes when the headquarters are high enough, for what its row costs.
void ClearObstacle(const TRBBuilding& obstacle) {
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(obstacle.modelId.value_or(0), obstacle.level.value_or(0));
  if (row && row->intValue("hq_level") > DataBuilding.GetPlayerHQLevel()) {
    GlobleFunc.ShowWarningMessageOnMessageLayer(
        GameScriptHandler.translate("loc_clean_level_info", {std::to_string(row->intValue("hq_level"))}));
    return;
  }
  event_message_box_resource_not_enough question;
  if (!Pay(CostOf(row), Shortfall::kAsk, question)) return;
  RemoveBuilding(*obstacle.id);
  Select(0);
  TellJob(e_event_building_message_back_remove_building, *obstacle.id);
}

void RunOperation(int operation, const Ref<SceneObject>& object) {
  using namespace BUILDING_MENU_OPERATION;
  if (!object) return;
  const std::int64_t id = object->GetBuildingId();
  const TRBBuilding* held = FindBuilding(id);
  if (!held) return;
  const TRBBuilding building = *held;
  const auto number = [](std::int64_t value) { return static_cast<double>(value); };
  switch (operation) {
    case kBuildingOperation_confirmBuild: Build(id); break;
    case kBuildingOperation_cancelBuildWhenSelectPlace:
      RemoveBuilding(id);
      Select(0);
      break;
    case kBuildingOperation_cancelBuildWhenBuilding:
      CancelJob(id);
      Select(0);
      TellJob(e_event_building_message_back_remove_building, id);
      break;
    case kBuildingOperation_showInfo: DataBuilding.showBuildingInfoOrUpgradeUI(id, false, 0); break;
    case kBuildingOperation_showUpgradeUI: Upgrade(id); break;
    case kBuildingOperation_cancelUpgrade:
      CancelJob(id);
      TellJob(e_event_building_message_back_cancel_upgrade, id);
      break;
    case kBuildingOperation_ChangeNationUI: OpenWindow(WINDOW_TYPE::WINDOW_SELECTNATION_UI); break;
    case kBuildingOperation_modifyUnit:
      OpenWindow(514, {{"buildId", number(id)},
                       {"buildGroupID", number(building.modelId.value_or(0))},
                       {"buildLevel", number(building.level.value_or(0))}});
      break;
    case kBuildingOperation_training_Cancel:
      CancelJob(id);
      TellTraining(e_event_soldier_message_back_cancel_train, id);
      break;
    case kBuildingOperation_switch_patrol_ai:
      city.patrolAI[id] = object->GetAIType() == PATROL_AI_TYPE::PATROL_AI_TYPE_STATION
                              ? PATROL_AI_TYPE::PATROL_AI_TYPE_PATROL
                              : PATROL_AI_TYPE::PATROL_AI_TYPE_STATION;
      break;
    case kBuildingOperation_resource_gather: Gather(id); break;
    case kBuildingOperation_soldierCenter_showSoldierUI: OpenWindow(800, {{"buildId", number(id)}}); break;
    case kBuildingOperation_soldierCenter_cancelUpgrade: {
      const std::int64_t group = RunningResearch();
      CancelResearch();
      TellResearch(e_event_army_upgrade_message_back_cancel_upgrade, group);
      break;
    }
    case kBuildingOperation_superWeapon_cancelSwitch: CancelJob(id); break;
    case kBuildingOperation_superWeapon_speedUpSwitch: SpeedUpJob(id); break;
    case kBuildingOperation_remove: ClearObstacle(building); break;
    case kBuildingOperation_shape_change: OpenWindow(716); break;
    default: break;  // the layer's own
  }
}

void FlyResource(const event_fly_resource_item& fly) {
  const auto end = GlobleFunc.flyEnds.find(fly.m_resourceType);
  if (end == GlobleFunc.flyEnds.end() || end->second.expired()) return;
  timers.Once(1, [type = fly.m_resourceType] {
    event_fly_resource_item_move_end arrived;
    arrived.m_resourceType = type;
    EventManager.PushEvent_Immiditly(arrived.Make());
  });
}

// Calls a function with the fields of a command, when the event carries them.
template <class Command, class Function> void On(Function function) {
  EventManager.Listen(Command::kEvent, [function](const Event& event) {
    if (const Command* command = event.As<Command>()) function(*command);
  });
}

}  // namespace

void ConnectCity() {
  On<event_building_operation_back>([](const auto& chosen) { RunOperation(chosen.m_iOperationId, chosen.m_pSender); });
  On<event_building_message_back>([](const auto& answer) {
    switch (answer.operationId) {
      case e_event_building_message_back_use_diamond_to_build: Build(answer.buildingId, Shortfall::kPayDiamonds); break;
      case e_event_building_message_use_item_back_to_build: Build(answer.buildingId); break;
      case e_event_building_message_back_use_diamond_to_upgrade:
        Upgrade(answer.buildingId, Shortfall::kPayDiamonds);
        break;
      case e_event_building_message_use_item_back_to_upgrade: Upgrade(answer.buildingId); break;
      default: break;  // the host's own news
    }
  });
  On<event_soldier_message_back>([](const auto& answer) {
    const auto train = [&](Shortfall shortfall) {
      Train(answer.buildingId, answer.soldierModelId,
            answer.trainNum > 0 ? std::optional(answer.trainNum) : std::nullopt, shortfall);
    };
    switch (answer.operationId) {
      case e_event_soldier_message_back_use_diamond_to_train: train(Shortfall::kPayDiamonds); break;
      case e_event_soldier_message_use_item_back_to_train: train(Shortfall::kAsk); break;
      case e_event_soldier_message_back_train_all: FillAll(Shortfall::kAsk); break;
      case e_event_soldier_message_back_buy_resource_to_train_all: FillAll(Shortfall::kPayDiamonds); break;
      case e_event_soldier_message_back_direct_to_apeedup_all: FillAndFinishAll(); break;
      default: break;
    }
  });
  On<event_army_technology_message_back>([](const auto& answer) {
    switch (answer.operationID) {
      case e_event_army_upgrade_message_back_use_diamond_buy_resource_to_upgrade:
        Research(answer.soldierID, Shortfall::kPayDiamonds);
        break;
      case e_event_technology_message_use_item_back_to_upgrade: Research(answer.soldierID); break;
      default: break;
    }
  });
  // Window 209 answers for all barracks without a command.
  EventManager.Listen(e_event_soldier_message_back_train_all, [](const Event&) { FillAll(Shortfall::kAsk); });
  EventManager.Listen(e_event_soldier_message_back_buy_resource_to_train_all,
                      [](const Event&) { FillAll(Shortfall::kPayDiamonds); });
  On<event_cancel_create_building>([](const auto& cancelled) {
    const TRBBuilding* placed = FindBuilding(cancelled.m_lBuildingId);
    if (!placed || placed->state != BUILDING_STATE::kBuildingState_Select_Place) return;
    RemoveBuilding(cancelled.m_lBuildingId);
    Select(0);
  });
  On<event_fly_resource_item>(FlyResource);
  EventManager.Listen(e_event_game_city_unselect_building, [](const Event&) { Select(0); });
}

}  // namespace host

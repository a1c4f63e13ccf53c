/*
 * Turns the cost of an order into diamonds, takes or returns resources, and works out queues and
 * barracks figures. In Pay, missing amounts are priced one by one; then either window 209 opens
 * and the order ends, or diamonds are charged first and the resources after. Balances are read
 * from DataPlayer and buildings from GameScriptDataCenter at each call, so an answer holds only
 * until these change.
 */
#include "host/city_costs.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "host/call.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace host {

// ---- Paying ----

namespace {

using namespace ENUM_RSOURCE_PROP_TYPE;
using namespace EVENT_TYPE;

struct Resource {
  int type, reduced;
  double CityCost::* cost;
  int priceRow;  // of ct_battle_config: how much a diamond buys
};

// The order matters: Pay fills gold, wood, oil and iron of its question by index, and
// PriceOfFillingAll takes the first entry as gold.
constexpr Resource kResources[] = {
    {RESOURCE_PROP_TYPE_GOLD, e_event_resource_gold_reduce, &CityCost::gold, 222},
    {RESOURCE_PROP_TYPE_WOOD, e_event_resource_wood_reduce, &CityCost::wood, 223},
    {RESOURCE_PROP_TYPE_OIL, e_event_resource_oil_reduce, &CityCost::oil, 224},
    {RESOURCE_PROP_TYPE_IRON, e_e_event_resource_iron_reduce, &CityCost::iron, 225},
};

double MissingOf(const CityCost& cost, const Resource& resource) {
  return std::max(0.0, cost.*resource.cost - DataPlayer.GetResourceByType(resource.type));
}

// The price in diamonds of an amount of a resource.
std::int64_t PriceOf(const Resource& resource, double amount) {
  // A price of 0 means to Pay that nothing is short, so a real shortage must cost at least 1.
  if (amount <= 0) return 0;
  const Ref<ConfigRow> row = TD.getTable("ct_battle_config").row(resource.priceRow);
  const double rate = row ? row->doubleValue("value") : 0;
  // Rounded up: 250 at 100 per diamond costs 3, and 10 costs 1. Without a usable rate the price is
  // 1, whatever the amount.
  return rate > 0 ? std::max<std::int64_t>(1, static_cast<std::int64_t>(std::ceil(amount / rate))) : 1;
}

}  // namespace

void GiveBack(const CityCost& cost) {
  for (const Resource& resource : kResources) {
    if (cost.*resource.cost == 0) continue;
    DataPlayer.AddResourceByType(resource.type, cost.*resource.cost);
    EventManager.PushEvent_Immiditly(resource.reduced);  // refreshes the counters
  }
}

std::optional<Payment> PayDiamonds(std::int64_t price) {
  // A price of 0 skips the balance check, so orders with nothing missing pass through here too.
  if (price > 0 && !DataPlayer.IsEnoughtDiamond(static_cast<double>(price))) {
    DataPlayer.askPlayerWhetherBuyDiamond();
    return {};
  }
  DataPlayer.useDiamond(static_cast<double>(price));
  return Payment{.diamonds = price};
}

std::optional<Payment> Pay(const CityCost& cost, Shortfall shortfall, event_message_box_resource_not_enough question) {
  std::int64_t price = 0;
  // Each resource is rounded up by itself: shortages worth 2.5 and 0.1 diamonds cost 3 + 1 = 4,
  // not 3.
  for (const Resource& resource : kResources) price += PriceOf(resource, MissingOf(cost, resource));
  if (price > 0 && shortfall == Shortfall::kAsk) {
    const auto part = [](double amount) { return amount > 0 ? std::optional(amount) : std::nullopt; };
    // The storage check gets the whole cost, with empty values for resources that the order
    // doesn't need. If it answers no, the order ends before window 209 opens.
    if (!Ask("storage", GameScriptHandler.checkResourceMaxLimit, true, part(cost.gold), part(cost.wood), part(cost.oil),
             part(cost.iron))) {
      return {};
    }
    // The question names the full cost of each resource that is short, not the gap: with 300 held
    // of 500 it carries 500, with 500 held nothing.
    const auto missing = [&](const Resource& resource) {
      return MissingOf(cost, resource) > 0 ? std::optional(cost.*resource.cost) : std::nullopt;
    };
    question.costGold = missing(kResources[0]);
    question.costWood = missing(kResources[1]);
    question.costOil = missing(kResources[2]);
    question.costIron = missing(kResources[3]);
    constexpr int kResourcesShortWindow = 209;
    WindowManager.GetCurrentWindowManager().OpenWindow(kResourcesShortWindow, question);
    return {};
  }
  // Diamonds go first: if they are refused, the order ends with the resources untouched.
  if (!PayDiamonds(price)) return {};
  for (const Resource& resource : kResources) DataPlayer.AddResourceByType(resource.type, -(cost.*resource.cost));
  return Payment{cost, price, shortfall};
}

// The table's steel column fills the iron field. Without a row the cost is zero, which Pay lets
// through without asking.
CityCost CostOf(const Ref<ConfigRow>& row) {
  if (!row) return {};
  return {row->doubleValue("cost_gold"), row->doubleValue("cost_wood"), row->doubleValue("cost_oil"),
          row->doubleValue("cost_steel")};
}

// ---- Queues ----

bool HasQueue(std::int64_t buildingId, int event) {
  const auto& buildings = GameScriptDataCenter.buildings;
  const auto isOrdered = [](const TRBBuilding& building) { return IsBuilderOrdered(building.id.value_or(0)); };
  // A building both under way and ordered counts once. The orders have to be included because the
  // state of their buildings may not show the work yet.
  const auto working = std::ranges::count_if(buildings, [&](const TRBBuilding& building) {
    return building.state == BUILDING_STATE::kBuildingState_Build ||
           building.state == BUILDING_STATE::kBuildingState_Levelup || isOrdered(building);
  });
  const auto& usable = GameScriptHandler.callbackMaxBuildTask;
  if (usable && working >= Ask("build queues", usable, 0)) {
    if (std::ranges::none_of(buildings, isOrdered)) {
      Tell("build queue", GameScriptHandler.callbackBuildTask, buildingId, event);
    } else {  // the layer may not know of these yet, and would offer a queue that the player has
      GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate("loc_queue_full", {}));
    }
    return false;
  }
  const auto& idle = GameScriptHandler.getBuildIdleQueue;
  return !idle || Ask("idle queue", idle, 0) != 0;
}

// ---- Barracks ----

namespace {

// Values are those of the type's current technology level, so capacity and training time can
// change once research ends.
double UnitInfo(std::int64_t armyModelId, int info) {
  return DataArmy.getArmyDataByInfoIndex(
      armyModelId, DataArmyTechnology.getTechnologyLevelByGroupID(armyModelId), info);
}

}  // namespace

int GetCapacity(const TRBBuilding& barracks, std::int64_t armyModelId) {
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(barracks.modelId.value_or(0), barracks.level.value_or(0));
  // At least 1, which rules out a division by zero. Fractions are dropped below: a population of
  // 50 at size 4 holds 12.
  const double size = std::max(1.0, UnitInfo(armyModelId, ENUM_INFOTIP_TYPE::INFOTIP_UNIT_PERSONSIZE));
  return row ? static_cast<int>(row->doubleValue("population") / size) : 0;
}

double TrainingTime(std::int64_t armyModelId, int count) {
  return UnitInfo(armyModelId, ENUM_INFOTIP_TYPE::INFOTIP_UNIT_TRAINTIME) * count;
}

std::vector<TRBBuilding> Barracks() {
  std::vector<TRBBuilding> barracks;
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    const bool isBarracks = building.modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
    // Callers dereference the id of these copies without a check, so a record without one must
    // stay out.
    if (isBarracks && building.id && IsKnownToServer(building)) barracks.push_back(building);
  }
  return barracks;
}

int GetRoom(const TRBBuilding& barracks) {
  const std::int64_t type = barracks.armyModelId.value_or(0);
  // Barracks that are busy, or have no troop type yet, offer no room, whatever their count.
  if (type == 0 || barracks.state.value_or(0) != BUILDING_STATE::kBuildingState_Normal) return 0;
  if (IsOrdered(barracks.id.value_or(0))) return 0;
  // With a capacity of 12, 5 troops leave room for 7, and 15 leave 0 rather than a negative
  // number.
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
  // Amounts that aren't positive are skipped, and the first positive one is reset to 0. "0,30,120"
  // gives 120; "30" alone gives 0.
  for (int found = 0; found < 2 && std::getline(amounts, text, ',');) {
    gold = std::strtod(text.c_str(), nullptr);
    if (gold > 0) ++found;
    if (found < 2) gold = 0;
  }
  // Rounded down once, for the whole count: 25 gold at a factor of 0.5 for 3 troops is 37, not 3
  // times 12.
  return std::floor(gold * DataLibrary.GetSoldierSaleValue(armyModelId) * count);
}

std::int64_t PriceOfFillingAll() {
  std::int64_t price = PriceOf(kResources[0], DataBuilding.GetAttackBarracksSupplementGoldCost());
  for (const TRBBuilding& barracks : Barracks()) {
    // Barracks with an order on its way add no time here; GetRoom gives 0 for them as well.
    if (IsOrdered(*barracks.id)) continue;
    // Busy barracks add the price of their running job, idle ones that of the time to fill them:
    // GetRoom is 0 for the former, PriceOfEnding for the latter.
    price += PriceOfEnding(*barracks.id);
    // TrainingTime is in seconds, PriceOfTime takes milliseconds: 10 troops of 1.5 s make 15000.
    price += PriceOfTime(std::llround(1000 * TrainingTime(barracks.armyModelId.value_or(0), GetRoom(barracks))));
  }
  return price;
}

}  // namespace host

// What the city's buildings yield, and how it is gathered: nothing is sent.
//
// Yours asks the server by a request with Once() (host/net/deed.h), so that two taps gather once. When the answer gets
// lost, call GameNetRequest.requestAllPlayerData, which has your `player` load everything anew.
//
// He also brings when each building was last gathered, or all look full after a start. Set these times
// (city.gatheredAt) after TakePlayerData, which forgets them for another player.
#include <algorithm>
#include <cmath>

#include "host/call.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/data/building.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/local_city.h"
#include "host/script_handler.h"

namespace host {

namespace {

using namespace ENUM_RSOURCE_PROP_TYPE;

constexpr double kHour = 3'600'000;  // ms
constexpr double kHoursKept = 10;    // after that, a building is full

struct Kind {
  int info, type;
};
constexpr Kind kKinds[] = {
    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_GOLD, RESOURCE_PROP_TYPE_GOLD},
    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_WOOD, RESOURCE_PROP_TYPE_WOOD},
    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_OIL, RESOURCE_PROP_TYPE_OIL},
    {ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_IRON, RESOURCE_PROP_TYPE_IRON}};

// What the rows of buildings yield. It is worked out once, as the city asks whenever it is drawn.
std::map<const ConfigRow*, int> ReadOutputTypes(const ConfigTable& buildings) {
  std::map<const ConfigRow*, int> types;
  for (const auto& row : buildings.m_rows) {
    auto info = InfoOfRow(row);
    const auto kind = std::ranges::find_if(kKinds, [&](const Kind& kind) { return info[kind.info] > 0; });
    if (kind != std::end(kKinds)) types[row.get()] = kind->type;
  }
  return types;
}

// What a building of the given level makes per hour; only the amount is set.
Output OutputOfLevel(std::int64_t group, int level) {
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

int GetOutputType(std::int64_t group) {
  const auto& types = TD.getTable("ct_new_buildings").Derived(ReadOutputTypes);
  const auto type = types.find(DataBuilding.GetSelfBuildingDataByGroupID(group, 1).get());
  return type == types.end() ? 0 : type->second;
}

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
    return EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_build_army_group_resource_update);
  }
  const Output output = GetOutput(buildingId);
  const double room = DataPlayer.GetMaxResourceByType(output.type) - DataPlayer.GetResourceByType(output.type);
  const double amount = std::floor(std::min(output.amount, std::max(0.0, room)));
  if (amount < 1) return;
  // Whatever the store has no room for stays in the building.
  const double hoursLeft = (output.amount - amount) / output.limit * kHoursKept;
  city.gatheredAt[buildingId] = clocks.serverTime - std::llround(hoursLeft * kHour);
  DataPlayer.AddResourceByType(output.type, amount);
  local_city::Book(output.type, amount);
  event_fly_resource_item fly;
  fly.m_resourceType = output.type;
  fly.m_resourceNum = amount;
  fly.m_bFlyAtScene = true;
  const TRBBuilding* building = FindBuilding(buildingId);
  fly.m_StartPoint = {building->x.value_or(0), building->y.value_or(0)};
  EventManager.PushEvent_Immiditly(fly.Make());
}

}  // namespace host

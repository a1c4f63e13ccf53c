// The sample player's city: its buildings, troops and research, and the server's build queues.
#include "app/world/city.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/shop.h"
#include "app/world/tasks.h"
#include "game/building/building_messages.h"
#include "game/building/speedup_advert.h"
#include "game/building/speedup_requests.h"
#include "game/common/enums.h"
#include "game/common/stringutils.h"
#include "game/heroes/camp_messages.h"
#include "game/heroes/data_embattle.h"
#include "game/items/speedup_job.h"
#include "game/player/player_pushes.h"
#include "host/city.h"
#include "host/city_jobs.h"
#include "host/clock.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/net/local_city.h"

namespace {

using namespace ENUM_BUILDING_MODEL_ID;

// Sets up the player's city and keeps its build queues and line-up in step with the work done
// there. BeginSampleCity must run first: it fills the server's buildings, creates the line-up that
// the other functions dereference, and registers the handlers. Speed-up requests take items from
// the bag and shorten the job through local_city, while server.onJob reacts to jobs by taking or
// releasing a queue. The line-up is worked out from the soldiers at home, the room for them and
// the player's limits. BuildSampleCity makes cities for other players from the same plan.
constexpr std::int64_t kBoulder = 1010;  // in the way

std::vector<TRBBuilding> MakeCity() {
  struct Place {
    std::int64_t modelId;
    int level;
    double x, y;
  };
  constexpr Place kPlaces[] = {
      {BUILDING_MODEL_ID_Base, 8, 305, 162},
      {BUILDING_MODEL_ID_Radar, 3, 415, 202},
      {BUILDING_MODEL_ID_Commander_Center, 5, 195, 202},
      {BUILDING_MODEL_ID_SoldierCenter, 4, 195, 122},
      {BUILDING_MODEL_ID_AttackArmy, 4, 255, 272},
      {BUILDING_MODEL_ID_AttackArmy, 3, 355, 272},
      {BUILDING_MODEL_ID_MarshalCenter, 3, 305, 272},
      {1001, 5, 415, 122},  // refinery
      {1002, 4, 355, 52},   // sawmill
      {1003, 2, 305, 52},   // oil well
      {BUILDING_MODEL_ID_Gold_Storage, 4, 255, 52},
      {BUILDING_MODEL_ID_Wood_Storage, 4, 145, 162},
      {kBoulder, 1, 465, 262},
      {1040, 1, 505, 172},  // shop
      {1041, 1, 505, 102},  // post office
      {1042, 1, 105, 262},  // pier to the warlords' island
      {1043, 1, 95, 102},   // air command
  };
  std::vector<TRBBuilding> buildings;
  for (const Place& place : kPlaces) {
    TRBBuilding building;
    // The ID is the place in the table, from 1: the headquarters get 1, the boulder 13. A row put
    // in between moves the IDs of those after it.
    building.id = std::ssize(buildings) + 1;
    building.modelId = place.modelId;
    building.level = place.level;
    building.state = BUILDING_STATE::kBuildingState_Normal;
    building.x = place.x;
    building.y = place.y;
    if (place.modelId == BUILDING_MODEL_ID_AttackArmy) {
      // The level tells the two barracks apart: level 4 has riflemen, another level gunners.
      building.armyModelId = place.level == 4 ? kRiflemen : kGunners;
      // Set for barracks alone. Later code takes a building with an armyCount for barracks.
      building.armyCount = 12;
    }
    buildings.push_back(building);
  }
  return buildings;
}

// The seconds that some items save; 0 when one of them isn't in the bag.
double TakeSpeedups(const std::vector<ItemRecord>& items) {
  std::vector<ItemCount> cost;
  std::int64_t seconds = 0;
  for (const ItemRecord& item : items) {
    cost.push_back({item.itemId, item.count});
    seconds += GetSpeedupSeconds(item.itemId) * item.count;
  }
  // The sum counts only if the whole cost could be taken: two items of 300 seconds and one of
  // 3,600 save 4,200 or nothing. An empty list gives 0.
  return TakeSampleItems(cost) ? static_cast<double>(seconds) : 0;
}

// Lies before any server time, so it has to be tested for by itself; a mere comparison would find
// the queue closed.
constexpr std::int64_t kForGood = -1;  // when a queue closes
// The bid of an entry is the building that occupies the queue, 0 when it is free.
std::vector<BuildTaskRecord> queues;

std::optional<TRBBuilding> Find(std::int64_t buildingId) {
  // Returns a copy, which later changes to the city don't reach. Handlers therefore call this
  // again after shortening a job, to answer with the new state.
  const TRBBuilding* building = local_city::Find(buildingId);
  return building ? std::optional(*building) : std::nullopt;
}

// Refuses speed-ups for work that has ended meanwhile, so that the player keeps them.
void NeedWork(const std::optional<TRBBuilding>& building) {
  // Must be called before TakeSpeedups, since the exception is what keeps the items in the bag. A
  // building that doesn't exist is let through.
  if (building && building->state == BUILDING_STATE::kBuildingState_Normal) throw LocalServer::Refused();
}

// ---- The line-up ----

// By barracks: at most how many soldiers fight, where the player has chosen fewer than he could.
std::map<std::int64_t, std::int64_t> limits;

// Those at home, as far as the line-up has room for them.
std::int64_t CountFighters(const TRBBuilding& barracks) {
  const std::int64_t home = barracks.armyCount.value_or(0) - barracks.outArmyCount.value_or(0);
  // With 12 soldiers, 5 of them away, and room for 10, 7 fight; once the 5 are back, 10 do. The
  // room must not be negative, because clamp needs its bounds in order.
  return std::clamp<std::int64_t>(home, 0, GetBarrackRoom(barracks, barracks.armyModelId.value_or(0)));
}

void LineUp(const TRBBuilding& barracks) {
  std::int64_t& soldiers = (*DataBuilding.lineUp)[*barracks.id] = CountFighters(barracks);
  const auto limit = limits.find(*barracks.id);
  // The limit only lowers the number and is itself kept: with a limit of 9 and 7 at home, 7 fight,
  // and 9 as soon as enough have returned.
  if (limit != limits.end()) soldiers = std::min(soldiers, limit->second);
}

// Who takes all that he is offered sets no limit: soldiers who return or are trained join the line-up.
void ChooseFighters(const TRBBuilding& barracks, std::int64_t count) {
  // Confirming the present number must not touch the limit. With a limit of 9 and 7 at home the
  // line-up says 7; without this line, sending 7 back would count as taking everybody and lift the
  // limit.
  if (count == (*DataBuilding.lineUp)[*barracks.id]) return;
  if (count >= CountFighters(barracks)) {
    limits.erase(*barracks.id);
  } else {
    limits[*barracks.id] = std::max<std::int64_t>(0, count);
  }
  LineUp(barracks);
}

}  // namespace

void UpdateSampleLineUp(const TRBBuilding& barracks) {
  LineUp(barracks);
  // Sends the entry of these barracks alone. LineUp has just written it, so at() finds it.
  server.Push(SoldiersTrainedPush{.dispatchTroops = {{*barracks.id, DataBuilding.lineUp->at(*barracks.id)}}});
}

void BeginSampleCity() {
  server.buildings = MakeCity();
  server.technologies = {TRBTechnology{.modelId = kRiflemen, .level = isSamplePlayerNew ? 1 : 3},
                         TRBTechnology{.modelId = kGunners, .level = 1}};
  for (const TRBBuilding& building : server.buildings) {
    // The buildings count as last gathered from three hours ago.
    host::city.gatheredAt[*building.id] = host::clocks.serverTime - 3 * kHour * kMs;
  }

  // Starts with an empty line-up; LineUp and the handlers dereference it without a check.
  auto& lineUp = DataBuilding.lineUp.emplace();
  limits.clear();
  for (const TRBBuilding& building : server.buildings) {
    if (building.armyCount) lineUp[*building.id] = *building.armyCount;
  }
  queues = {{BUILD_TASK::BUILD_QUEUE_FREE, 0, kForGood},
            {BUILD_TASK::BUILD_QUEUE_DIAMOND, 0, host::clocks.serverTime + 48 * kHour * kMs}};
  InLoginPush<BuildQueueLoginPush>([] { return BuildQueueLoginPush{queues}; });
  server.onJob = [](const TRBBuilding& building) {
    if (building.armyCount) UpdateSampleLineUp(building);
    const int state = building.state.value_or(0);
    // A job in another state than these two is taken as ended, or as one that needs no queue.
    const bool begins =
        state == BUILDING_STATE::kBuildingState_Build || state == BUILDING_STATE::kBuildingState_Levelup;
    // Two searches in one. At the end of work it finds the queue that holds this building; at the
    // beginning, the first queue that is free and still open. The permanent one stands first, so
    // the one for diamonds is used when that is busy.
    const auto taken = std::ranges::find_if(queues, [&](const BuildTaskRecord& queue) {
      if (!begins) return queue.bid == *building.id;
      return queue.bid == 0 && (queue.expireTime == kForGood || queue.expireTime > host::clocks.serverTime);
    });
    if (taken == queues.end()) return;  // training needs none
    taken->bid = begins ? *building.id : 0;
    if (begins) {
      server.Push(BuildQueuePush{{*taken}, building});
    } else {
      server.Push(BuildOperationPush{{{*taken}, building}});
    }
  };
  // Watching an advert takes a tenth off a job's time.
  server.On<BuildingSpeedupRequest>([](const BuildingSpeedupRequest& request) {
    const TRBBuilding* building = local_city::Find(request.id);
    if (!building) return BuildingSpeedupReply{};
    // The whole length of the job, from milliseconds to seconds. Missing times count as 0, which
    // gives a length of 0 when both are missing and so rules out the advert below.
    const double seconds =
        static_cast<double>(building->origCompleteTime.value_or(0) - building->startTime.value_or(0)) / 1000;
    if (request.optType == SPEEDUP_OPT_TYPE::ITEMS) {
      NeedWork(*building);
      const double saved = TakeSpeedups(request.items);
      local_city::Shorten(request.id, saved);
      // Counts the time of the items in whole minutes: 4,230 seconds are 70.
      NoteSampleDeed(SampleDeed::speedUp, static_cast<std::int64_t>(saved) / 60, 1);
    } else if (seconds > 0 && ClaimSampleAdvert(kSpeedupAdvert)) {
      local_city::Shorten(request.id, static_cast<double>(GetSpeedupAdvertMinutes(seconds)) * 60);
    }
    return BuildingSpeedupReply{server.player, Find(request.id)};
  });
  server.On<TrainingSpeedupRequest>([](const TrainingSpeedupRequest& request) {
    if (!request.items.empty()) NeedWork(Find(request.id));  // without them, other troops are to be chosen
    local_city::Shorten(request.id, TakeSpeedups(request.items));
    const auto barracks = Find(request.id);
    return TrainingSpeedupReply{server.player, barracks ? std::vector{*barracks} : std::vector<TRBBuilding>()};
  });
  server.On<ResearchSpeedupRequest>([](const ResearchSpeedupRequest& request) {
    const TRBBuilding* centre = host::FindResearchCentre(server.buildings);
    if (centre) NeedWork(*centre);
    local_city::ShortenResearch(request.modelId, TakeSpeedups(request.items));
    ResearchSpeedupReply reply{.playerInfo = server.player};
    // Read through the pointer after the research was shortened, unlike the copies that Find
    // returns.
    if (centre) reply.buildingObject = *centre;
    const auto tech = std::ranges::find(server.technologies, request.modelId, &TRBTechnology::modelId);
    if (tech != server.technologies.end()) reply.techObject = *tech;
    return reply;
  });
  InLoginPush<SoldiersTrainedPush>([] { return SoldiersTrainedPush{.dispatchTroops = *DataBuilding.lineUp}; });
  server.On<AttackBarracksRequest>([](const AttackBarracksRequest& request) {
    if (const auto barracks = Find(request.bid)) ChooseFighters(*barracks, request.armyCount);
    return AttackBarracksReply{*DataBuilding.lineUp};
  });
  // Two more days of a queue, for diamonds.
  server.On<BuyBuildTaskRequest>([](const BuyBuildTaskRequest& request) {
    constexpr double kPrice = 200;
    const bool isForSale =
        request.queue == BUILD_TASK::BUILD_QUEUE_DIAMOND || request.queue == BUILD_TASK::BUILD_QUEUE_CHARGE;
    // The order matters: a queue that isn't for sale is turned down before diamonds are charged.
    if (!isForSale || !ChargeSampleDiamonds(kPrice)) return BuyBuildTaskReply{};
    auto queue = std::ranges::find(queues, request.queue, &BuildTaskRecord::queue);
    // The city begins without a BUILD_QUEUE_CHARGE, so its first purchase adds the entry, at the
    // end of the list.
    if (queue == queues.end()) queue = queues.insert(queue, {.queue = request.queue});
    // Adds to what is left: 10 hours become 58. A queue that has already closed gets 48 hours from
    // now, not from its old end.
    queue->expireTime = std::max(queue->expireTime, host::clocks.serverTime) + 48 * kHour * kMs;
    return BuyBuildTaskReply{{*queue}};
  });
}

std::int64_t BuildSampleCity(std::int64_t playerId, int headquartersLevel) {
  constexpr std::int64_t kFirstId = 101;
  std::vector<TRBBuilding> city = MakeCity();
  // The boulder makes way for the building added below, which stands at the same point.
  std::erase_if(city, [](const TRBBuilding& building) { return building.modelId == kBoulder; });
  city.push_back(TRBBuilding{
      .modelId = BUILDING_MODEL_ID_ELITE_ARMY,
      .level = 2,
      .state = BUILDING_STATE::kBuildingState_Normal,
      .x = 465,
      .y = 262});
  std::int64_t camp = 0;
  for (TRBBuilding& building : city) {
    // Numbers the buildings anew by position, so this must follow the removal and the addition: 17
    // buildings get 101 to 117, and the camp, seventh in the plan, 107. They stay clear of the 1
    // to 17 of the player's own city, but other cities built here repeat them.
    building.id = kFirstId + (&building - city.data());
    if (building.modelId == BUILDING_MODEL_ID_Base) building.level = headquartersLevel;
    if (building.modelId == BUILDING_MODEL_ID_MarshalCenter) camp = *building.id;
  }
  // Replaces a city that this player already had. The camp's ID was noted before the move, as city
  // can't be relied on afterwards.
  server.cities[playerId] = std::move(city);
  return camp;
}

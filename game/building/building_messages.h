// The requests and pushes of the city's buildings: chips, build queues, garrisons and layouts.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "game/building/data_attribute_buff.h"
#include "game/building/data_build_task.h"
#include "game/building/data_city_layout.h"
#include "game/heroes/data_hero.h"
#include "game/items/items.h"
#include "host/net/records.h"

// ---- What raises stats ----

struct ChipLoginPush {
  static constexpr auto kMessage = "Protocol11101";
  std::vector<TechEquipRecord> techEquipList;
};

struct AllianceBenefitPush {
  static constexpr auto kMessage = "Protocol21183";
  std::vector<AllianceBenefit> alncBenefits;
};

// What has changed for the player whose city is being visited.
struct VisitedBuffPush {
  static constexpr auto kMessage = "Protocol11122";
  std::optional<int> nation, vipLv;
  std::vector<AllianceBenefit> alncBenefits;
  std::vector<TechEquipRecord> techEquipList;
};

struct EquipChipUpReply {
  std::optional<TechEquipRecord> equipment;
};

// ---- Build queues ----

struct BuildQueueLoginPush {
  static constexpr auto kMessage = "Protocol11101";
  std::vector<BuildTaskRecord> buildTasks;
};

// Work on a building has begun, or something else was done with it.
struct BuildQueuePush {
  static constexpr auto kMessage = "Protocol11200";
  std::vector<BuildTaskRecord> buildTask;
  std::optional<TRBBuilding> building;
};
struct BuildOperationPush : BuildQueuePush {
  static constexpr auto kMessage = "Protocol11201";
};
struct BuildQueueUpdatePush {
  static constexpr auto kMessage = "Protocol21280";
  std::vector<BuildTaskRecord> buildTask;
};

// A card was bought that ends the training of troops at once.
struct TroopCardPush {
  static constexpr auto kMessage = "Protocol21281";
  std::vector<TRBBuilding> armyBuildings;
  std::map<std::int64_t, std::int64_t> dispatchTroops;  // by attack barracks
};

struct BuildingUpdatePush {
  static constexpr auto kMessage = "Protocol21282";
  std::vector<TRBBuilding> building;
  std::map<int, double> resources;  // new amounts by resource code
};

struct BuyBuildTaskReply {
  std::vector<BuildTaskRecord> buildTask;
};

// Shortens the work on a building, with items or an advert.
struct BuildingSpeedupReply {
  std::optional<TRBGamePlayer> playerInfo;
  std::optional<TRBBuilding> building;
};
struct BuildingSpeedupRequest {
  static constexpr auto kMessage = "Protocol1201";
  using Reply = BuildingSpeedupReply;
  std::int64_t id = 0;
  int useDiamondForRes = 0;
  int optType = 0;  // of SPEEDUP_OPT_TYPE
  int newGuideValue = 0;
  std::int64_t speedupDiamond = 0, requestTime = 0;
  std::vector<ItemRecord> items;
};

struct TrainingSpeedupReply {
  std::optional<TRBGamePlayer> playerInfo;
  std::vector<TRBBuilding> armyBuildings;
};
struct TrainingSpeedupRequest {
  static constexpr auto kMessage = "Protocol1206";
  using Reply = TrainingSpeedupReply;
  std::int64_t id = 0, modelId = 0;  // the barracks and its group
  int trainType = 1;
  int useDiamondForRes = 0;
  int optType = 9;
  int newGuideValue = 0;
  std::int64_t speedupDiamond = 0;
  std::int64_t requestTime = 0;  // seconds
  std::vector<ItemRecord> items;
  std::vector<std::int64_t> buildingIds, costDiamonds;
};

struct ResearchSpeedupReply {
  std::optional<TRBGamePlayer> playerInfo;
  std::optional<TRBBuilding> buildingObject;
  std::optional<TRBTechnology> techObject;
};
struct ResearchSpeedupRequest {
  static constexpr auto kMessage = "Protocol1301";
  using Reply = ResearchSpeedupReply;
  std::int64_t modelId = 0;
  int useDiamondForRes = 0;
  int optType = 6;
  std::vector<ItemRecord> items;
};

// ---- Garrisons ----

struct GarrisonReply {
  std::vector<TRBBuilding> buildings;
  std::vector<Ref<HeroRecord>> heroes;
};
struct GarrisonRequest {
  static constexpr auto kMessage = "Protocol1225";
  using Reply = GarrisonReply;
  enum Type { kPlace = 0, kRemove = 1 };
  int type = kPlace;
  std::map<std::int64_t, std::int64_t> details;  // building to hero
};
struct GarrisonPush : GarrisonReply {
  static constexpr auto kMessage = "Protocol21283";
};
// An item has brought troops.
struct TroopsAddedPush {
  static constexpr auto kMessage = "Protocol21284";
};

// ---- Layouts ----

struct CityLayoutsReply {
  std::map<int, CityLayoutRecord> mapData;  // by layout ID
};
struct CityLayoutsRequest {
  static constexpr auto kMessage = "Protocol1214";
  using Reply = CityLayoutsReply;
};

struct SaveCityLayoutRequest {
  static constexpr auto kMessage = "Protocol1215";
  using Reply = EmptyReply;
  int layoutId = 0;
  std::map<std::int64_t, Point> detail;
};

struct UseCityLayoutRequest {
  static constexpr auto kMessage = "Protocol1216";
  using Reply = EmptyReply;
  int layoutId = 0;
};

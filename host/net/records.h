// The records in which the host and the server speak of the player, buildings and research. The layer gets them as
// encoded bytes and decodes them with MessageCodec.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/net/codec.h"

struct EmptyReply {};  // for replies whose fields nobody reads

struct TRBGarrisonHero {
  std::int64_t heroId = 0;
  int star = 0, quality = 0;
  bool awake = false;
};

// A building, and the job that runs in it: state, startTime and completeTime.
// While it is upgraded it has its old level. Barracks that train other troops than before name those at once, and have
// none of them yet: armyCount is 0.
struct TRBBuilding {
  static constexpr auto kMessage = "TRBBuilding";
  std::optional<std::int64_t> id, modelId;
  std::optional<int> level, state, nation, flag;
  std::optional<std::int64_t> startTime, completeTime;            // ms
  std::optional<std::int64_t> origCompleteTime;                   // before anything shortened it, ms: for progress bars
  std::optional<double> x, y;                                     // the object's origin
  std::optional<std::int64_t> armyModelId;                        // the troop type of a barracks
  std::optional<int> armyCount, outArmyCount, trainingArmyCount;  // armyCount holds those that are out, too
  std::optional<TRBGarrisonHero> garrisonHero;
  // armyGroupBuildingState (1 a ruin, 3 with a turret) and armyGroupBuildingShapeType of the alliance's headquarters
  std::optional<std::string> jsonExtData;
  std::optional<int> GetExtra(const char* field) const;  // one of these; absent when it isn't there
  UnknownFields unknown;
};

struct TRBBuildingList {
  static constexpr auto kMessage = "TRBBuildingList";
  std::vector<TRBBuilding> allBuildings;
};

struct TRBTechnology {
  static constexpr auto kMessage = "TRBTechnology";
  std::optional<std::int64_t> type, modelId;
  std::optional<int> level;
  std::optional<std::int64_t> completeTime;  // ms
  UnknownFields unknown;
};

struct TRBGamePlayer {
  static constexpr auto kMessage = "TRBGamePlayer";
  std::optional<std::int64_t> id;
  std::optional<std::string> name;
  std::optional<int> level, nation, changeNationNum, guideValue;
  std::optional<double> gold, wood, oil, iron, diamond, badge;
  std::optional<double> maxGold, maxWood, maxOil, maxIron, maxBadge;
  std::vector<int> unlockedResources;
  UnknownFields unknown;
};

// A point of the rally map.
struct TRBGvePoint {
  static constexpr auto kMessage = "TRBGvePoint";
  std::optional<std::int64_t> pointId, cfgId, startAt, endAt;  // times in seconds
  std::optional<std::int64_t> rallyId;                         // -1 a new point, 0 one that was seen
  UnknownFields unknown;
};

// The map of a level, as LevelLoader hands it over.
struct TRBDataMap {
  static constexpr auto kMessage = "TRBDataMap";
  double mapOriginX = 0, mapOriginY = 0, mapWidth = 0, mapHeight = 0;
};

struct TRBLevelObject {
  double posx = 0, posy = 0;
  std::int64_t gid = 0;
};

struct TRBLevelBuilding {
  std::optional<TRBLevelObject> levelObject;
  std::int64_t groupID = 0;
  int unitCamp = 0, unitLevel = 0;  // camp 1 the enemy's, 2 the player's
};

struct TRBLevelUnit {
  int num = 0, level = 0;
  std::int64_t groupID = 0, sourceBuildingID = 0;
};

// What stands in a level.
struct TRBDataLevel {
  static constexpr auto kMessage = "TRBDataLevel";
  std::vector<TRBLevelUnit> unitSettings;
  std::vector<TRBLevelBuilding> buildings;
};

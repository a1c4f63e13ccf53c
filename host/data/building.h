// The city's buildings: what their rows say, and the jobs that run in them. Records travel as encoded bytes.
//
// Groups are the models of ct_country_model; the barracks here are those of the assembly area.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "host/config_table.h"
#include "host/net/records.h"

struct HostDataBuilding {
  // ---- Rows ----
  // The row of a building group for a nation and level. Without a level, it is the one that the player has.
  Ref<ConfigRow> GetBuildingDataByGroupID(std::int64_t group, int nation, std::optional<int> level = {}) const;
  Ref<ConfigRow> GetSelfBuildingDataByGroupID(std::int64_t group, int level) const;  // empty above the top level
  // What a building of that level achieves, by info ID (a row of ct_info, which names the attribute's column).
  std::map<int, double> getBuildingInfoData(std::int64_t group, int nation, int level, int shape,
                                            std::int64_t superWeaponId, std::int64_t buildingId = 0) const;
  std::string GetBuildingName(std::int64_t group) const;  // translated
  std::string getObstacleName(std::int64_t group, int nation) const;
  int getBuildingMaxLevel(std::int64_t group) const;
  bool isBuildingLevelByTechLevel(std::int64_t group) const;  // its level is that of a technology
  Ref<ConfigRow> getSuperWeaponSetById(std::int64_t id) const;

  // ---- The player's buildings ----
  int GetBuildingNum(std::int64_t group) const;
  bool IsHaveBuildingByTypeID(std::int64_t group) const { return GetBuildingNum(group) > 0; }
  // Levels; 0 without such a building.
  int GetPlayerHQLevel() const;
  int getFirstBuildingLevel(std::int64_t group) const;
  int GetRadarLevel() const;
  int GetCommanderBuildingLevel() const;
  int getArmyGroupBuildingLevel() const;
  std::string getBuildingDataByBuildingId(std::int64_t buildingId) const;  // a TRBBuilding; empty when there is none
  std::int64_t getSuperWeaponModelId(std::int64_t buildingId) const;       // that stands there; 0: none
  int getResourceBuildingOutputType(std::int64_t group) const;             // of ENUM_RSOURCE_PROP_TYPE; 0: none
  int getResourceBuildingOutputState(std::int64_t buildingId) const;       // 1 nothing yet, 2 some, 3 full

  // ---- Building and upgrading ----
  // Places a new building, selected and with an ID of -100000 or below until it is built.
  void AddPlayerBuilding(std::int64_t group, int nation, int level);
  void showBuildingInfoOrUpgradeUI(std::int64_t buildingId, bool, int shape);  // window 310
  void saveBuildingDataVersion(std::int64_t buildingId);
  void updateBuildingProgressPipe();  // the bars over the buildings are drawn anew
  std::int64_t getBuildingOperationSpeedupDiamond(std::int64_t buildingId) const;
  // These charge that price and end the job.
  void speedupBuildOperation(std::int64_t buildingId);
  void speedupUpgradeOperation(std::int64_t buildingId);
  void speedupTrainSoldier(std::int64_t buildingId);
  void speedupAllTrain();
  // These end it ahead of the server's answer, in the host's store alone.
  void buildingBuildEndClientHandle(std::int64_t buildingId);
  void buildingUpdateEndClientHandle(std::int64_t buildingId);
  void clientHandleTrainSoldierFinish(std::int64_t buildingId);

  // ---- Barracks ----
  struct Army {
    std::int64_t id = 0, m_nBuildingID = 0;  // the troop type; its barracks
    int count = 0;
  };
  int GetAttackBarracksIndexByUID(std::int64_t buildingId) const;  // from 0
  // 0 full, 1 no troops, 2 training, 3 short. Without an index: that of the first barracks with 1 or 3, otherwise 0.
  int GetAttackBarracksState(std::optional<int> index = {}) const;
  bool hasArmyAvailableAttack() const;                   // the line-up sends troops that aren't out
  std::vector<Army> GetBuildingArmyCount() const;        // by barracks
  std::vector<Army> GetBuildingArmySupplyCount() const;  // what filling them all adds, by troop type
  double GetAttackBarracksSupplementGoldCost() const;
  std::int64_t getTrainSpeedupDirectCostDiamond() const;  // for filling and finishing them all at once
  int getShowSoldierNumAtBusyModeByBuildingId(std::int64_t buildingId) const;
  // Trains troops there; without a count as many as have room. False: something was missing, and the player was told.
  bool trainSoldier(std::int64_t buildingId, std::int64_t armyModelId, std::optional<int> count = {});
  void recordArmyTrainCountBeforeBattle();
  bool checkTrainFinishAtWorldMap();  // true once after each training that ended

  std::vector<std::int64_t> savedVersions;             // of buildings whose change the server has yet to confirm
  std::map<std::int64_t, std::int64_t> superWeapons;   // by building
  std::map<std::int64_t, int> trainCountBeforeBattle;  // by barracks
  // How many of a barracks' troops fight, as lined up by the player. Absent where nobody keeps it up to date: all do.
  std::optional<std::map<std::int64_t, std::int64_t>> lineUp;
};
extern HostDataBuilding DataBuilding;

// The shapes of the alliance's headquarters in the city.
struct HostDataArmyGroup {
  std::string GetShapeName(int shape) const;
  std::string GetShapeDesc(int shape) const;
  std::string GetShapeDetailDesc(int shape) const;
  std::string GetShapeAnimName(int shape, int nation) const;  // a file
};
extern HostDataArmyGroup DataArmyGroup;

// What the player holds outside the city.
struct HostDataPlayerResourcePoint {
  std::string getBuildingDataById(std::int64_t buildingId) const;  // a TRBBuilding; empty when there is none
  std::int64_t GetUnionBattlePointId() const { return unionBattlePointId; }
  std::int64_t GetTeamPvpBattlePointId() const { return teamPvpBattlePointId; }

  std::vector<TRBBuilding> buildings;
  std::int64_t unionBattlePointId = 0, teamPvpBattlePointId = 0;
};
extern HostDataPlayerResourcePoint DataPlayerResourcePoint;

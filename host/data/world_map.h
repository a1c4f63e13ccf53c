// The host's campaign map, and the battles that were fought on it.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/config_table.h"

// A point of the map that can be attacked.
struct WorldMapLevel {
  std::int64_t areaId = 0;
  int type = 0;
  std::int64_t ownerId = 0;
  std::int64_t ctCloudId = 0;  // the point's row
  bool isOccupied = false;
  std::string levelName;
};

struct HostDataWorldMap {
  WorldMapLevel getSelectLevel() const { return selected; }
  void SetSelectLevelKey(std::int64_t ctCloudId);  // 0: none
  bool IsNeedUpdateWorldMap() const { return needUpdate; }
  void SetNeedUpdateWorldMap(bool need) { needUpdate = need; }
  void DoShowWorldMap();  // builds the map anew and shows it
  void SetAreaDebugType(int type) { areaDebugType = type; }
  void SetUnlockArea(std::int64_t areaId) { unlockArea = areaId; }
  void ClearGvePointData();

  bool checkPointCanAttack(std::int64_t areaId, std::int64_t ctCloudId) const;  // free, and within the radar's reach
  bool checkAreaCanAttack(std::int64_t areaId) const;  // not all of it is occupied; also beyond the radar
  bool isInCurHistoryBattle(std::int64_t entityId) const;
  bool AirCommandPointIsUnlock() const { return airCommandPointIsUnlock; }
  int GetNewAreaNum() const { return newAreaNum; }
  // The islands that the player holds, by what they yield.
  int GetGoldIslandSize() const;
  int GetWoodIslandSize() const;
  int GetOilIslandSize() const;
  int GetIronIslandSize() const;

  Ref<ConfigRow> GetArea(std::int64_t areaId) const;  // its row of ct_worldmap_area

  WorldMapLevel selected;
  std::vector<WorldMapLevel> m_pLevel_Data;  // all points
  bool needUpdate = false, airCommandPointIsUnlock = false;
  int areaDebugType = 0, newAreaNum = 0;
  int seenRadarLevel = 0;  // when the player last looked at the map
  std::int64_t unlockArea = 0;
  std::vector<std::int64_t> curHistoryBattles;  // entities of the historical battles that are open
};
extern HostDataWorldMap DataWorldMap;

struct HostDataBattleHistory {
  int GetnewHistoryNum() const { return newHistoryNum; }  // unread reports
  int newHistoryNum = 0;
};
extern HostDataBattleHistory DataBattleHistory;

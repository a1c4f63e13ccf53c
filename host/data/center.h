// The store of the city's records, fed with encoded ones. The Update calls merge the fields that are present.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "host/net/records.h"

struct HostDataCenter {
  std::string GetBuidlingsByModelID(std::int64_t modelId) const;  // a TRBBuildingList
  std::string GetAllBuildings() const;                            // a TRBBuildingList
  void UpdateBuilding(std::string_view building, bool flag = false);
  void InsertOneTechnology(std::string_view technology);
  void UpdateTechnology(std::string_view technology);
  std::string GetCurrentTechnology() const;    // the TRBTechnology being researched; empty when none is
  void UpdatePlayer(std::string_view player);  // the counters show it after e_event_ctype_refresh_maincity_ui

  // What belongs to others: the points of the rally map, and the city that is attacked or visited.
  void UpdateGvePointData(std::string_view point);   // a TRBGvePoint, by its pointId
  void EnemyAddBuilding(std::string_view building);  // a TRBBuilding
  // Of the battle that runs.
  void TriggerLayerFocusBattleArea(std::int64_t area) { focusedBattleArea = area; }

  std::vector<TRBBuilding> buildings;
  std::vector<TRBTechnology> technologies;
  std::vector<TRBGvePoint> gvePoints;
  std::vector<TRBBuilding> enemyBuildings;  // shown in visits and, where there are any, in battles and replays
  std::int64_t focusedBattleArea = 0;
};
extern HostDataCenter GameScriptDataCenter;

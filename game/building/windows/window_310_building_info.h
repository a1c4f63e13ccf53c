// Window 310 shows a building, or a troop type of the research institute. The host opens it with the first four fields.
#pragma once

#include <cstdint>
#include <optional>

struct BuildingInfoParam {
  static constexpr int kWindow = 310;
  std::optional<std::int64_t> m_lBuildingId;
  bool m_bFromResourcePointBuilding = false;
  int m_nShape = 0;  // of the army group's building
  bool m_bNeedBack = false;

  // Or a troop type, with the building that trains it.
  bool isFromSoldierUpgradeList = false;
  std::int64_t m_iSoldierID = 0, buildId = 0;
  int buildLevel = 0;
};

inline constexpr int kGarrisonTotalWindow = 332;  // the heroes of all buildings; takes nothing

// Windows 331 and 333: the hero of a building, and the rules for a kind of building.
struct BuildingGarrisonParam {
  static constexpr int kWindow = 331;
  std::int64_t buildingId = 0;
};
struct BuildingGarrisonRuleParam {
  static constexpr int kWindow = 333;
  std::int64_t modelId = 0;
};

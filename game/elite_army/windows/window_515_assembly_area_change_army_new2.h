// Window 515, in which the player chooses how many soldiers of one assembly area march in a troop of the shared maps.
#pragma once

#include <cstdint>

struct AssemblyAreaSLGArmyParam {
  static constexpr int kWindow = 515;
  std::int64_t buildId = 0;  // the assembly area
  int buildLevel = 1;
  std::int64_t armyModelId = 0;  // that it trains
  std::int64_t modelId = 0;      // of the building
  int armyNum = 1;               // that march in the troop now
  int curSelectTab = 1;          // the troop
};

// What the player's nation can build in the city, and how many of each kind: for the building list, and for counting
// what could be built.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct BuildableKind {
  std::int64_t modelGroupId = 0;  // row of ct_country_model
  std::int64_t dataModelId = 0;   // its first level, row of ct_new_buildings
  int type = 0;                   // 1 economy, 2 defence, 3 support
  int num = 0;                    // that the player has
  int maxNum = 0;                 // that he may have at the moment
  int limit = 0;                  // that he may ever have
  std::string needBaseLevel;      // the headquarters level for the next one; empty for a kind that is never unlocked
  std::string lockStr;            // why the server's age forbids all of them; else empty

  int CountBuildable() const { return num < maxNum ? maxNum - num : 0; }
};
std::vector<BuildableKind> GetBuildableKinds();

// The headquarters levels that allow the buildings of a kind, one for each.
const std::vector<std::int64_t>& GetUnlockLevels(std::int64_t modelGroupId);
bool IsBuildingUnlocked(std::int64_t modelGroupId, int number);  // counted from 1

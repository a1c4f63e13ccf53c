// What the game's native library knows.
#include "host/platform.h"

std::vector<std::string> HostDataLibrary::getMiscLevelFile(const std::string& level) const {
  const auto found = miscLevelFiles.find(level);
  return found == miscLevelFiles.end() ? std::vector<std::string>() : found->second;
}

int HostDataLibrary::getCityTerrain(int nation) const { return nation; }

double HostDataLibrary::GetSoldierSaleValue(std::int64_t armyModelId) const {
  const auto found = soldierSaleValues.find(armyModelId);
  return found == soldierSaleValues.end() ? 1 : found->second;
}

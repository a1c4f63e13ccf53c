// What the game's native library knows.
#include <algorithm>

#include "host/city.h"
#include "host/platform.h"
#include "host/ui/node.h"

std::vector<std::string> HostDataLibrary::getMiscLevelFile(const std::string& level) const {
  const auto found = miscLevelFiles.find(level);
  return found == miscLevelFiles.end() ? std::vector<std::string>() : found->second;
}

int HostDataLibrary::getCityTerrain(int nation) const { return nation; }

double HostDataLibrary::GetSoldierSaleValue(std::int64_t armyModelId) const {
  const auto found = soldierSaleValues.find(armyModelId);
  return found == soldierSaleValues.end() ? 1 : found->second;
}

// Some tables name icons without ".png".
void HostDataLibrary::changeModelSkin(const Ref<Node>& node, const std::string& icon, const std::string& skin) {
  node->changeTextureName(icon.ends_with(".png") ? icon : icon + ".png");
  node->setSkin(skin);
}

// As the server charges it: here a diamond for each minute begun.
std::int64_t host::PriceOfTime(std::int64_t ms) {
  constexpr std::int64_t kMinute = 60'000;
  return (std::max<std::int64_t>(0, ms) + kMinute - 1) / kMinute;
}

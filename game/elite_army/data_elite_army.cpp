#include "game/elite_army/data_elite_army.h"

EliteArmyData gEliteArmyData;

void ClearEliteArmyData() { gEliteArmyData = {}; }

Ref<EliteTroopRecord> GetEliteArmyDataById(std::int64_t eliteId) {
  const auto found = gEliteArmyData.eliteArmysCache.find(eliteId);
  return found == gEliteArmyData.eliteArmysCache.end() ? Ref<EliteTroopRecord>() : found->second;
}

// The equipment's bonuses are switched off.
double GetEliteArmyEquipAddition(double, int, bool) { return 0; }

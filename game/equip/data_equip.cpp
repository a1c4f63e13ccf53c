#include "game/equip/data_equip.h"

EquipData gEquipData;

void ClearEquipData() { gEquipData = {}; }

Ref<HeroEquipRecord> GetEquipDataById(std::int64_t equipId) {
  const auto found = gEquipData.equipsCache.find(equipId);
  return found == gEquipData.equipsCache.end() ? Ref<HeroEquipRecord>() : found->second;
}

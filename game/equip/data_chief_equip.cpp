#include "game/equip/data_chief_equip.h"

#include <algorithm>

#include "host/config_table.h"

ChiefEquipData gChiefEquipData;

void ClearChiefEquipData() { gChiefEquipData = {}; }

Ref<ChiefEquipRecord> ExtendChiefEquipData(const Ref<ChiefEquipRecord>& chiefEquip) {
  chiefEquip->chiefEquipCfg = TD.getTable("ct_chief_equip").row(chiefEquip->pos, std::max(chiefEquip->lv, 1));
  return chiefEquip;
}

void UpdateOtherChiefEquips(const std::vector<Ref<ChiefEquipRecord>>& chiefEquips) {
  gChiefEquipData.otherchiefEquipsMap.clear();
  for (const auto& chiefEquip : chiefEquips) {
    gChiefEquipData.otherchiefEquipsMap[chiefEquip->pos] = ExtendChiefEquipData(chiefEquip);
  }
}

// No push changes the store.
void ChiefEquipPushHandler(int, int, std::string_view, int) {}

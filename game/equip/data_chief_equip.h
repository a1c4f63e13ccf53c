// The chief's own equipment: six pieces with three gems each.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "host/ref.h"

class ConfigRow;

struct ChiefGemRecord {
  int lv = 0;  // 0: not activated
};

struct ChiefEquipRecord {
  int pos = 0;  // 1 to 6
  int lv = 0;   // 0: not built
  std::vector<ChiefGemRecord> gems;
  Ref<ConfigRow> chiefEquipCfg;  // ct_chief_equip; the first level's for a piece that isn't built. Not sent
};

struct ChiefEquipData {
  std::vector<Ref<ChiefEquipRecord>> chiefEquips;
  std::map<int, Ref<ChiefEquipRecord>> chiefEquipsCache;     // by position
  std::map<int, Ref<ChiefEquipRecord>> otherchiefEquipsMap;  // of the player viewed last
};

extern ChiefEquipData gChiefEquipData;

void ClearChiefEquipData();
void ChiefEquipPushHandler(int type, int msgId, std::string_view data, int state);

// Gives the record its config row and returns it.
Ref<ChiefEquipRecord> ExtendChiefEquipData(const Ref<ChiefEquipRecord>& chiefEquip);
void UpdateChiefEquips(const std::vector<Ref<ChiefEquipRecord>>& chiefEquips);
void UpdateOtherChiefEquips(const std::vector<Ref<ChiefEquipRecord>>& chiefEquips);

#include "game/corps_battle/data_corps_battle.h"

#include "host/config_table.h"

CorpsBattleData gCorpsBattleData;

void ClearCorpsBattleData() { gCorpsBattleData = CorpsBattleData(); }

bool CheckIsCorpsBattleing() {
  return gCorpsBattleData.isCombatant && gCorpsBattleData.stage >= 4 && gCorpsBattleData.stage <= 6;
}

int GetBenefitsLevel() {
  if (!CheckIsCorpsBattleing()) return 0;
  const ConfigTable& levels = TD.getTable("ct_corps_war_addition");
  int level = 0;
  while (const Ref<ConfigRow> next = levels.row(level + 1)) {
    if (gCorpsBattleData.occupyPointNum < next->intValue("pos_need")) break;
    ++level;
  }
  return level;
}

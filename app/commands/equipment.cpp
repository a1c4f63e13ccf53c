#include "app/command.h"
#include "game/common/localization.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_quality.h"
#include "host/config_table.h"

namespace {

std::string GetName(const char* table, std::int64_t id) {
  const Ref<ConfigRow> row = TD.getTable(table).row(id);
  return row ? tr(row->strValue("name")) : "?";
}

std::string PrintEquipment(const CommandLine&) {
  std::string text;
  for (const auto& equip : gEquipData.equips) {
    const EquipBaseAttrInfo info = GetEquipBaseAttrValue(*equip);
    text += ToText(equip->id) + " " + GetName("ct_hero_equipment", equip->cfgId) + ", level " + ToText(equip->lvl) +
            ", " + GetEquipNameQualitySkin(equip->quality) + ", score " + ToText(equip->score) + ", hit points +" +
            ToText(info.curHp) + "%, attack +" + ToText(info.curAtk) + "%" + (equip->lock ? ", locked" : "") +
            (equip->heroId > 0 ? ", worn by hero " + ToText(equip->heroId) : "") + "\n";
  }
  for (const auto& [slot, queue] : gEquipData.equipsUpgradeMap) {
    if (queue.equipId == 0) continue;
    const EquipLevelExp now = GetEquipUpgradeExp(queue);
    text += "queue " + ToText(slot) + ": " + ToText(queue.equipId) + ", experience " + ToText(now.exp) + " of " +
            ToText(now.maxExp) + "\n";
  }
  text += "The chief wears:";
  for (const auto& piece : gChiefEquipData.chiefEquips) {
    if (piece->lv > 0 && piece->chiefEquipCfg) {
      text += " " + tr(piece->chiefEquipCfg->strValue("name")) + " (level " + ToText(piece->lv) + ")";
    }
  }
  return text + "\n";
}

const RegisterCommand kEquipment({
    .usage = "equipment",
    .purpose = "the equipment of the heroes and the chief",
    .run = PrintEquipment,
});

}  // namespace

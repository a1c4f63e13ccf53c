// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_icons.h"
#include "game/equip/equip_tips.h"
#include "host/record.h"

DESCRIBE_RECORD(ChiefGemRecord, (), (lv))
DESCRIBE_RECORD(ChiefEquipRecord, (), (pos, lv, gems))
DESCRIBE_RECORD(HeroEquipRecord, (),
                (id, cfgId, lvl, exp, hpGear, atkGear, addition, forge, lock, heroId, totalGear, quality, score))
DESCRIBE_RECORD(EquipUpgradeTiming, (), (startTime, duration))
DESCRIBE_RECORD(EquipUpgradeSlotRecord, (), (slot, equipId, timing))
DESCRIBE_RECORD(EquipIconParam, (),
                (equipModelId, animName, skinName, quality, qualityIcon, level, equipType, heroId, isForge, isCanMake))
DESCRIBE_RECORD(EquipTipParam, (),
                (equipData, compareEquipData, skinName, operatorType, heroId, slot, upgradeSlotIdx, isTouchEndClose,
                 windowId))

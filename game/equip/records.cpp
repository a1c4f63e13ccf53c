// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/equip/chief_equip_messages.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/equip/windows/develop/window_352_equip_develop.h"
#include "game/equip/windows/window_351_equip_get.h"
#include "game/equip/windows/window_353_equip_upgrade_speed.h"
#include "game/equip/windows/window_354_equip_rank.h"
#include "game/equip/windows/window_359_chief_equip.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "host/net/describe_record.h"

// Each entry gives the codec a record type and the names of the members it carries, spelled as in
// the struct. Besides the network messages, these are the stored records and the parameters of the
// windows. A record inside another needs its own entry: EquipWearRequest carries param, whose slot
// changes are described by EquipSlotChange, and EquipInfoReply carries pieces and queue slots. A
// request without fields, such as EquipInfoRequest, is still listed, with an empty list. The
// kMessage constants aren't named, since they are static and belong to the type, not to a single
// record.
DESCRIBE_RECORD(ChiefGemRecord, (), (lv))
DESCRIBE_RECORD(ChiefEquipRecord, (), (pos, lv, gems))
DESCRIBE_RECORD(HeroEquipRecord, (),
                (id, cfgId, lvl, exp, hpGear, atkGear, addition, forge, lock, heroId, totalGear, quality, score))
DESCRIBE_RECORD(EquipUpgradeSlotRecord, (), (slot, equipId, timing))
DESCRIBE_RECORD(EquipRankParam, (), (rankId, equipCfgId, rankType))
DESCRIBE_RECORD(EquipMakeParam, (), (pageIdx))
DESCRIBE_RECORD(EquipDevelopParam, (), (pageIdx))
DESCRIBE_RECORD(EquipUpgradeSpeedParam, (), (upgradeInfo))
DESCRIBE_RECORD(EquipGetParam, (), (equip, oldEquipData, isForge))
DESCRIBE_RECORD(ChiefEquipWindowParam, (), (pageIdx, equipIdx))

DESCRIBE_RECORD(ChiefUpgradeReply, (), (equip))
DESCRIBE_RECORD(ChiefEquipUpgradeRequest, (), (pos))
DESCRIBE_RECORD(ChiefGemUpgradeRequest, (), (equipPos, gemType))

DESCRIBE_RECORD(EquipInfoReply, (), (refresh, refreshGoodCount, upgrade, capacity))
DESCRIBE_RECORD(EquipInfoRequest, (), ())
DESCRIBE_RECORD(EquipReply, (), (equip))
DESCRIBE_RECORD(EquipMakeRequest, (), (cfgId, useDiamond))
DESCRIBE_RECORD(EquipRemakeReply, (), (equip, goodCount))
DESCRIBE_RECORD(EquipRemakeRequest, (), (equipId, combo, useDiamond))
DESCRIBE_RECORD(EquipRemakeSaveRequest, (), (equipId, replace))
DESCRIBE_RECORD(EquipDecomposeReply, (), (reward))
DESCRIBE_RECORD(EquipDecomposeRequest, (), (equipId))
DESCRIBE_RECORD(EquipSlotChange, (), (prevId, equipId))
DESCRIBE_RECORD(EquipWearRequest, (), (heroId, param))
DESCRIBE_RECORD(EquipShareRequest, (), (equipId, type))
DESCRIBE_RECORD(EquipUpgradeReply, (), (upgrade))
DESCRIBE_RECORD(EquipUpgradeRequest, (), (equipId, slot))
DESCRIBE_RECORD(EquipSpeedUpRequest, (), (equipId, slot, useItems))
DESCRIBE_RECORD(EquipStopRequest, (), (equipId, slot))
DESCRIBE_RECORD(EquipForgeRequest, (), (equipId))
DESCRIBE_RECORD(EquipLockRequest, (), (equipId, lock))
DESCRIBE_RECORD(EquipBagReply, (), (num))
DESCRIBE_RECORD(EquipBagRequest, (), (num))
DESCRIBE_RECORD(EquipGrownPush, (), (equip, upgrade))

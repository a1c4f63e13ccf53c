// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/elite_army/elite_messages.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/elite_army/windows/window_515_assembly_area_change_army_new2.h"
#include "game/elite_army/windows/window_516_assembly_area_train_list.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/elite_army/windows/window_521_elite_army_info.h"
#include "game/elite_army/windows/window_524_elite_army_compose.h"
#include "host/net/describe_record.h"

// Each entry names a record and then its fields, spelled as in the struct, so renaming a member
// means changing it here as well. Records for windows stand beside those exchanged with the
// server. A nested record needs an entry of its own: EliteLoginPush carries the armies and the
// garrison, which are described above it. Members that aren't data stay out;
// EliteResearchMaterialsParam, for example, also has a callback, which the component page sets
// when it opens the window, but only the slot and the old selection are listed.
DESCRIBE_RECORD(EliteTroopRecord, (), (eliteId, level))
DESCRIBE_RECORD(EliteEquipRecord, (), (pos, level))
DESCRIBE_RECORD(WoundedEliteRecord, (), (id, startAt, duration))
DESCRIBE_RECORD(EliteComponentRecord, (), (pos, level, exp))
DESCRIBE_RECORD(EliteArmysRecord, (), (troops, equipments, wounded, components))
DESCRIBE_RECORD(EliteArmyGarrison, (), (atkEliteId, defEliteId))
DESCRIBE_RECORD(EliteLoginPush, (), (elites, eliteGarrison))
DESCRIBE_RECORD(EliteArmyListParam, (), (buildId, onlyShowDefend, expeditionType, pageType, componentIdx))
DESCRIBE_RECORD(EliteHealParam, (), (eliteId))
DESCRIBE_RECORD(EliteArmyWindowParam, (), (modelId, isUnlock))
DESCRIBE_RECORD(EliteComposeResultParam, (), (costItems, gainedItems))
DESCRIBE_RECORD(EliteComponentPreviewParam, (), (componentPos, componentLevel))
DESCRIBE_RECORD(ResearchItem, (), (itemId, selectNum))
DESCRIBE_RECORD(EliteResearchMaterialsParam, (), (componentPos, oldSelectItems))
DESCRIBE_RECORD(AssemblyAreaParam, (),
                (buildId, buildGroupID, buildLevel, isResetArmy, armyLimitList, armyData, isSupplementArmy))
DESCRIBE_RECORD(AssemblyAreaSLGArmyParam, (), (buildId, buildLevel, armyModelId, modelId, armyNum, curSelectTab))
DESCRIBE_RECORD(AssemblyAreaTrainListParam, (), (barrackList))

DESCRIBE_RECORD(EliteGarrisonRequest, (), (bid, type, eliteId))
DESCRIBE_RECORD(EliteUpgradeReply, (), (elite))
DESCRIBE_RECORD(EliteUpgradeRequest, (), (eliteId, useDiamondForRes))
DESCRIBE_RECORD(EliteEquipUpgradeReply, (), (equipment))
DESCRIBE_RECORD(EliteEquipUpgradeRequest, (), (pos))
DESCRIBE_RECORD(EliteComponentReply, (), (component, updateItems))
DESCRIBE_RECORD(EliteComponentWearRequest, (), (pos))
DESCRIBE_RECORD(EliteComponentUpgradeRequest, (), (pos))
DESCRIBE_RECORD(EliteComponentResearchRequest, (), (pos, costItems))
DESCRIBE_RECORD(EliteComposeReply, (), (costItems, gainedItems))
DESCRIBE_RECORD(EliteComposeRequest, (), (pos))

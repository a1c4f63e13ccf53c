// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/commanders/commanders.h"
#include "game/commanders/windows/window_400_heroes_growth.h"
#include "game/commanders/windows/window_401_commander_garrison.h"
#include "game/commanders/windows/window_403_commander_garrison_select.h"
#include "game/commanders/windows/window_406_heroes_stage_up.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(CommanderRecord, (), (heroId, level, stage, exp))
DESCRIBE_RECORD(GarrisonSlotEntry, (), (index, heroId))
DESCRIBE_RECORD(CommanderGarrisonInfo, (), (attackGroup, defenseGroup, productionGroup))
DESCRIBE_RECORD(CommanderGrowthParam, (), (heroId))
DESCRIBE_RECORD(CommanderGarrisonParam, (), (garrisonType))
DESCRIBE_RECORD(CommanderStageUpParam, (), (heroInfo))
DESCRIBE_RECORD(CommanderGarrisonSelectParam, (), (garrisonType, garrisonId, isChange))

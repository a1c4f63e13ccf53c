// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/battle/data_battle.h"
#include "host/net/record.h"

DESCRIBE_RECORD(PveStartParam, (), (pveType, areaId, passId, rallyId))

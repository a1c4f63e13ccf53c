// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/items/window_225_resource_limited.h"
#include "game/items/window_301_item_speedup.h"
#include "host/record.h"

DESCRIBE_RECORD(ResourcesLimitedParam, (), (resTypeList))
DESCRIBE_RECORD(SpeedupWindowParam, (), (id, speedupType, symbiosisSlot))

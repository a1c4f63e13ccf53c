// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/maze/data_ore.h"
#include "host/net/record.h"

DESCRIBE_RECORD(MinePlunderedRecord, (), (mineType, loseNum))

// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "host/net/record.h"

DESCRIBE_RECORD(RadarUnitDetails, (), (type, cfgId, curCount, timing, point, deleteType))
DESCRIBE_RECORD(RadarTaskRecord, (),
                (taskId, configId, isCompleted, isDoing, isBind, friend_, point, lifeTiming, marchTiming))

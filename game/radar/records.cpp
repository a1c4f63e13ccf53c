// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/radar/data_radar.h"
#include "host/net/record.h"

DESCRIBE_RECORD(RadarUnitDetails, (), (type, cfgId, curCount, timing, point, deleteType))

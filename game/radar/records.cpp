// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/radar/radar_messages.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(RadarUnitDetails, (), (type, cfgId, curCount, timing, point, deleteType))
DESCRIBE_RECORD(RadarTaskRecord, (),
                (taskId, configId, isCompleted, isDoing, isBind, friend_, point, lifeTiming, marchTiming))
DESCRIBE_RECORD(RadarRecord, (), (level, exp, stashNum, refreshTime, tasks))

DESCRIBE_RECORD(RadarInfoReply, (), (code, radar, selfPoint, unitDetails))
DESCRIBE_RECORD(RadarInfoRequest, (), ())
DESCRIBE_RECORD(RadarTaskReply, (), (task))
DESCRIBE_RECORD(RadarGotoTaskRequest, (), (taskId))
DESCRIBE_RECORD(RadarStartTaskRequest, (), (taskId))
DESCRIBE_RECORD(RadarRewardReply, (), (radar, award))
DESCRIBE_RECORD(RadarRewardRequest, (), (taskId))
DESCRIBE_RECORD(RadarTaskPush, (), (task))

// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/air_command/data_air_command.h"
#include "host/net/record.h"

DESCRIBE_RECORD(AirCommandTask, (), (taskId, state))
DESCRIBE_RECORD(AirCommandRecord, (), (chapterId, isPass, tasks))

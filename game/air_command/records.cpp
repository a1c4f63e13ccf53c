// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/air_command/air_command_messages.h"
#include "game/air_command/windows/window_453_support_weapon_unlock.h"
#include "game/items/award.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(AirCommandTask, (), (taskId, state))
DESCRIBE_RECORD(AirCommandRecord, (), (chapterId, isPass, tasks))
DESCRIBE_RECORD(AirCommandReply, (), (airCmd, award, costItems))
DESCRIBE_RECORD(AirCommandInfoRequest, (), ())
DESCRIBE_RECORD(AirPartBuildReply, (), (task))
DESCRIBE_RECORD(AirPartBuildRequest, (), (taskId))
DESCRIBE_RECORD(AirPartRewardReply, (), (award))
DESCRIBE_RECORD(AirPartRewardRequest, (), (taskId))
DESCRIBE_RECORD(AirQuickRewardRequest, (), ())
DESCRIBE_RECORD(SupportWeaponUnlockParam, (), (weaponModelId))

// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_707_corps_info.h"
#include "host/net/record.h"

DESCRIBE_RECORD(AllianceRecord, (),
                (id, name, notice, flagBack, flagFront, ownerId, ownerName, ownerLevel, ownerNation, ownerPower, curNum,
                 maxNum, materialNum, totalPower, examine, medalLimitIndex, languageCode, countryId, zoneId, headIcon,
                 headFrame))
DESCRIBE_RECORD(AllianceSimpleRecord, (),
                (alliId, name, leaderName, flagBack, flagFront, countryId, zoneId, allyCount, allyCapacity))
DESCRIBE_RECORD(AllianceMemberRecord, (),
                (memberId, memberName, title, level, nation, power, lastLoginTime, contributionNum, headIcon,
                 headFrame))
DESCRIBE_RECORD(AllianceInfoParam, (), (otherCorpsInfo))

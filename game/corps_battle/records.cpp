// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/corps_battle/data_corps_battle.h"
#include "host/net/record.h"

DESCRIBE_RECORD(CorpsBattleReminder, (), (unknown))
DESCRIBE_RECORD(CorpsBattlePlayerRecord, (), (playerId, pointId, actValue, actBought, actRecoverAt, defendValue))

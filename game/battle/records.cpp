// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/battle/battle_messages.h"
#include "game/battle/windows/window_911_battle_result.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "host/net/record.h"

DESCRIBE_RECORD(PveStartParam, (), (pveType, areaId, passId, rallyId))
DESCRIBE_RECORD(BattleOutcome, (), (starNum, buildDestoryRate))
DESCRIBE_RECORD(BattleJsonRecord, (), (text, gzip, recordId, battleBinPath, battleBinMd5))
DESCRIBE_RECORD(BattleStartReply, (), (battleJson, enemyPlayer, newGuideValue))
DESCRIBE_RECORD(BattleVersionFields, (), (battleBinMd5, battleClientVer))
DESCRIBE_RECORD(BattleResultReply, (), (award))
DESCRIBE_RECORD(PvpStartParam, (), (fightBackId))
DESCRIBE_RECORD(FriendBattleParam, (), (type, targetId, msgId))
DESCRIBE_RECORD(BattleOperationParam, (), (recordId, operation))
DESCRIBE_RECORD(PveStartRequest, (PveStartParam, BattleVersionFields), (newguidevalue))
DESCRIBE_RECORD(PvpStartRequest, (PvpStartParam, BattleVersionFields), ())
DESCRIBE_RECORD(BeatSelfStartRequest, (), (battleBinMd5, clientVersion))
DESCRIBE_RECORD(FriendBattleRequest, (FriendBattleParam, BattleVersionFields), ())
DESCRIBE_RECORD(PveFinishRequest, (BattleOutcome), ())
DESCRIBE_RECORD(PvpFinishRequest, (BattleOutcome), ())
DESCRIBE_RECORD(BeatSelfFinishRequest, (BattleOutcome), ())
DESCRIBE_RECORD(FriendFinishReply, (), (battleStar))
DESCRIBE_RECORD(FriendFinishRequest, (), (battleStar))
DESCRIBE_RECORD(BattleSyncRequest, (BattleOutcome), ())
DESCRIBE_RECORD(BattleStarRequest, (), (battleStar))
DESCRIBE_RECORD(BattleOperationRequest, (BattleOperationParam), ())
DESCRIBE_RECORD(BattleResultParam, (BattleOutcome), (battleType, pveType, pvpType, isPvP, award))

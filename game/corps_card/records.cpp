// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/battle/battle_loading_description.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/net/describe_record.h"

// The first brackets name other records whose fields are taken in, the second the record's own
// fields; empty ones add nothing. So CorpsCardFinishResult is a BattleLossRecord's fields with
// score added, and CorpsCardMapRequest carries none at all. CorpsCardPointRecord also has isDead,
// which isn't named because it isn't exchanged: the map window sets it from currScore while
// drawing.
DESCRIBE_RECORD(CorpsCardAllianceRecord, (), (simple, defeated, score))
DESCRIBE_RECORD(CorpsCardPointRecord, (), (pointId, player, currScore, maxScore, attackedBy))
DESCRIBE_RECORD(CorpsCardPlayerState, (), (atkCount))
DESCRIBE_RECORD(CorpsCardMemberStat, (), (playerInfo, attackNum, plunderScore))
DESCRIBE_RECORD(CorpsCardReports, (), (view, report, log))
DESCRIBE_RECORD(CorpsCardSignUpRequest, (), (operation))
DESCRIBE_RECORD(CorpsCardMapReply, (), (player, mine, other, tasks, upHeroId))
DESCRIBE_RECORD(CorpsCardMapRequest, (), ())
DESCRIBE_RECORD(CorpsCardReportRequest, (), (infoType, memberId))
DESCRIBE_RECORD(CorpsCardTaskReply, (), (award))
DESCRIBE_RECORD(CorpsCardTaskRequest, (), (taskId))
DESCRIBE_RECORD(CorpsCardBoardPush, (), (alliance, player))
DESCRIBE_RECORD(CorpsCardStatePush, (), ())
DESCRIBE_RECORD(CorpsCardStartRequest, (BattleVersionFields), (pointId, targetId, hero))
DESCRIBE_RECORD(CorpsCardFinishResult, (BattleLossRecord), (score))
DESCRIBE_RECORD(CorpsCardFinishRequest, (), (request))

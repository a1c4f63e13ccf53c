// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/battle/battle_loading_description.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/windows/window_756_corps_battle_march.h"
#include "game/heroes/formation_records_description.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/net/describe_record.h"

// Lists for the codec which fields of each record are exchanged, so that requests, replies and
// pushes can be written and read without code of their own. The first brackets name a shared set
// of fields that a record builds on, the second its own fields; both are empty for a request that
// carries nothing. A field left out here keeps its default after reading: CorpsBattlePointRecord
// omits state, which starts as kPointFree and is worked out locally. Nested records, such as the
// steps of a march, have their own entries.
DESCRIBE_RECORD(CorpsBattleReminder, (), (unknown))
DESCRIBE_RECORD(CorpsBattleNote, (), (unknown))
DESCRIBE_RECORD(CorpsBattlePlayerRecord, (), (playerId, pointId, actValue, actBought, actRecoverAt, defendValue))
DESCRIBE_RECORD(CorpsBattleSideRecord, (), (simple, score, scoreSpeed, scoredAt, zoneId, preparedPoints, baseId))
DESCRIBE_RECORD(CorpsBattleOccupier, (), (alliId, type))
DESCRIBE_RECORD(CorpsBattlePointRecord, (), (id, occupier, memberCount, protectTime))
DESCRIBE_RECORD(CorpsBattleStep, (), (id, cd))
DESCRIBE_RECORD(CorpsBattleMarchRecord, (), (state, point, timing, player))
DESCRIBE_RECORD(CorpsBattleRule, (), (memberNum, activeNum))
DESCRIBE_RECORD(CorpsBattleApplyStage, (), (isApply, cd))
DESCRIBE_RECORD(CorpsBattleWarStage, (), (mine, other, matchResult, settleClaimed, cd))
DESCRIBE_RECORD(CorpsBattleGarrisonRecord, (), (playerId, pointId))
DESCRIBE_RECORD(CorpsBattleStageReply, (),
                (stage, stageTiming, rule, applyStage, matchStage, prepareStage, isCombatant, alliWins))
DESCRIBE_RECORD(CorpsBattleStageRequest, (), ())
DESCRIBE_RECORD(CorpsBattleApplyRequest, (), (operation))
DESCRIBE_RECORD(CorpsBattleFormationRequest, (), ())
DESCRIBE_RECORD(CorpsBattleSaveFormationRequest, (SaveFormationFields), ())
DESCRIBE_RECORD(CorpsBattleEnterReply, (), (player, tasks, mineAlliance, otherAlliance, points))
DESCRIBE_RECORD(CorpsBattleEnterRequest, (), ())
DESCRIBE_RECORD(CorpsBattleIntelligenceReply, (), (view, report, logs))
DESCRIBE_RECORD(CorpsBattleIntelligenceRequest, (), (infoType))
DESCRIBE_RECORD(CorpsBattleRewardReply, (), (award))
DESCRIBE_RECORD(CorpsBattleTaskRequest, (), (taskId))
DESCRIBE_RECORD(CorpsBattleSettleRequest, (), ())
DESCRIBE_RECORD(CorpsBattleMarchRequest, (), (pointId))
DESCRIBE_RECORD(CorpsBattleMarchCancelRequest, (), (back))
DESCRIBE_RECORD(CorpsBattleStartRequest, (BattleVersionFields), (pointId, targetId))
DESCRIBE_RECORD(CorpsBattleFinishRequest, (), (starNum, buildDestoryRate))
DESCRIBE_RECORD(CorpsBattleMarkRequest, (), (pointId, cancel, mark))
DESCRIBE_RECORD(CorpsBattleMembersReply, (), (player, npc, marchPoints, marchDuration))
DESCRIBE_RECORD(CorpsBattleMembersRequest, (), (pointId))
DESCRIBE_RECORD(CorpsBattleSendGarrisonRequest, (), (pointId, pid))
DESCRIBE_RECORD(CorpsBattleGarrisonReply, (), (player, playerSimple))
DESCRIBE_RECORD(CorpsBattleGarrisonRequest, (), ())
DESCRIBE_RECORD(CorpsBattleBuyRequest, (), (count, diamond))
DESCRIBE_RECORD(CorpsBattlePointRequest, (), (pointId, action))
DESCRIBE_RECORD(CorpsBattleFieldPush, (), (march, marchDeleted, alliance, player, point))
DESCRIBE_RECORD(CorpsBattleMarksPush, (), (updated, removed))
DESCRIBE_RECORD(CorpsBattleNewStagePush, (), (stage))
DESCRIBE_RECORD(CorpsBattleMarchParam, (), (marchPoints, marchDuration, targetPointId))

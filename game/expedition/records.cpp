// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/battle/battle_loading_description.h"
#include "game/battle/data_battle.h"
#include "game/expedition/expedition_messages.h"
#include "game/expedition/windows/window_481_expedition_chapter.h"
#include "game/expedition/windows/window_488_expedition_battle_result.h"
#include "game/expedition/windows/window_489_expedition_reminder.h"
#include "game/items/award.h"
#include "host/net/describe_record.h"

// Each entry gives the record, then its bases, then its own members, spelled as in the struct, so
// buildDestoryRate has to keep its odd spelling here unless the member is renamed too.
// ExpeditionStartRequest is the one entry with a base. ExpeditionRequest has no members and is
// still listed, with both lists empty. The last three entries are parameters of windows, whose
// headers are included above for this purpose; the others are the data and messages of the
// feature.
DESCRIBE_RECORD(ExpeditionPassRecord, (), (type, star, claimed, sweep, top1, power))
DESCRIBE_RECORD(ExpeditionFormRecord, (), (hero, soldier, defend, elitePower, armyPower, unknown))
DESCRIBE_RECORD(ExpeditionClearRecord, (), (type, player, time, power, battleId))
DESCRIBE_RECORD(ExpeditionReply, (), (level, dayOfWeek, nextDayOfStart, form))
DESCRIBE_RECORD(ExpeditionRequest, (), ())
DESCRIBE_RECORD(ExpeditionStartRequest, (BattleVersionFields), (cfgId, form))
DESCRIBE_RECORD(ExpeditionFinishRecord, (), (battleStar, buildDestoryRate))
DESCRIBE_RECORD(ExpeditionFinishReply, (), (resp))
DESCRIBE_RECORD(ExpeditionFinishRequest, (), (req))
DESCRIBE_RECORD(ExpeditionAwardReply, (), (award))
DESCRIBE_RECORD(ExpeditionSweepRequest, (), (type))
DESCRIBE_RECORD(ExpeditionStarRewardRequest, (), (type, star))
DESCRIBE_RECORD(ExpeditionRecordReply, (), (record))
DESCRIBE_RECORD(ExpeditionRecordRequest, (), (cfgId))
DESCRIBE_RECORD(ExpeditionResultParam, (), (starNum, buildDestoryRate, isPvP, pvpType))
DESCRIBE_RECORD(ExpeditionTrialParam, (), (expeditionType))
DESCRIBE_RECORD(ExpeditionReminderParam, (), (expeditionType))

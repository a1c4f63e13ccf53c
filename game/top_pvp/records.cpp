// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/battle/battle_loading_description.h"
#include "game/corps/alliance_records.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "game/top_pvp/windows/siege/window_1235_siege_pickers.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "game/top_pvp/windows/window_1221_top_pvp_embattle.h"
#include "game/top_pvp/windows/window_1222_top_pvp_battle.h"
#include "game/top_pvp/windows/window_1234_top_pvp_embattle_city.h"
#include "host/net/describe_record.h"

// Lists, record by record, the type, its base types and its fields. Only TopPvpStartRequest has a
// base to name, BattleVersionFields; the second argument of the others is empty. The static
// kMessage and the Reply alias of a request are not data and don't appear. Records stand before
// those that contain them, from TopPvpMassStat up to TopArenaRecord, then the messages, and at the
// end the parameters of the windows. The names are the members' own, so a renamed member has to be
// renamed here too, odd spellings such as buildDestoryRate included.
DESCRIBE_RECORD(TopPvpMassStat, (), (winCount, killed, hurt, time, battleStar, destroy))
DESCRIBE_RECORD(TopPvpEntrant, (), (player, massStat, hisMaxPower))
DESCRIBE_RECORD(TopPvpMassForm, (), (win, hero, reportId))
DESCRIBE_RECORD(TopPvpMassOpponent, (), (pid, index, form))
DESCRIBE_RECORD(TopPvpTeamResult, (), (win, reportId, hero, hurt, kill, time, battleStar, destroy))
DESCRIBE_RECORD(TopPvpMatchSide, (), (pid, form))
DESCRIBE_RECORD(TopPvpMatch, (), (left, right, winner))
DESCRIBE_RECORD(TopPvpBracket, (), (quarter, semi, last, last2))
DESCRIBE_RECORD(TopArenaRecord, (),
                (stage, selfHighStage, matched, periodId, gid, groupIndex, selfSubGrpId, timing, mass, massOpponent,
                 groupStage, groupFinal, form))
DESCRIBE_RECORD(TopPvpTeamRequest, (), (actId, id, form))
DESCRIBE_RECORD(TopPvpStartReply, (), (winDirect, battleId, actId, enemyPlayer, enemyAlliance, startBattle))
DESCRIBE_RECORD(TopPvpStartRequest, (BattleVersionFields), (actId, formId, targetPid))
DESCRIBE_RECORD(TopPvpResultRequest, (), (actId, battleId, starNum, buildDestoryRate))
DESCRIBE_RECORD(TopPvpCheerRequest, (), (actId, groupId, subGrpId, subGrpIndex, targetPid, score))
DESCRIBE_RECORD(TopPvpCheerTally, (), (member, amount))
DESCRIBE_RECORD(TopPvpCheerReply, (), (encourage, self))
DESCRIBE_RECORD(TopPvpTallyRequest, (), (actId, groupId, subGrpId, subGrpIndex, stage))
DESCRIBE_RECORD(TopPvpCheerRecord, (),
                (stage, groupIndex, subGrpId, left, right, leftSupportAmount, rightSupportAmount, leftHisMaxPower,
                 rightHisMaxPower, selfLeftSupport, selfRightSupport, winner, reward))
DESCRIBE_RECORD(TopPvpCheerListReply, (), (encourage))
DESCRIBE_RECORD(TopPvpCheerListRequest, (), (actId, groupId))
DESCRIBE_RECORD(TopPvpZoneReply, (), (arena))
DESCRIBE_RECORD(TopPvpZoneRequest, (), (actId, groupId))
DESCRIBE_RECORD(TopPvpReportSide, (), (player, form))
DESCRIBE_RECORD(TopPvpMatchReport, (), (left, right))
DESCRIBE_RECORD(TopPvpMatchReportRequest, (), (actId, groupId, subGrpId, subGrpIndex, stage))
DESCRIBE_RECORD(TopPvpWinnersReply, (), (player, timing))
DESCRIBE_RECORD(TopPvpTopEightRequest, (), (actId, periodId, groupIndex))
DESCRIBE_RECORD(TopPvpHistoryRequest, (), (actId, periodId, groupIndex))
DESCRIBE_RECORD(TopPvpOwnReport, (), (arena, city))
DESCRIBE_RECORD(TopPvpOwnReportsReply, (), (report))
DESCRIBE_RECORD(TopPvpOwnReportsRequest, (), (actId))

DESCRIBE_RECORD(TopPvpMainParam, (), (actId, isBattleBack, timing))
DESCRIBE_RECORD(TopPvpEmbattleParam, (), (actId, formIndex, stateNum, promoted))
DESCRIBE_RECORD(TopPvpEmbattleCityParam, (), (emBattleType, curSelectTab, actId, stateNum, promoted, showWoundState))
DESCRIBE_RECORD(SiegeArmyPickerParam, (), (buildId, buildGroupID, buildLevel, armyId))
DESCRIBE_RECORD(SiegeElitePickerParam, (), (emBattleType, eliteId))
DESCRIBE_RECORD(SiegeHeroPickerParam, (), (actId, emBattleType, curSelectCampIndex))
DESCRIBE_RECORD(TopPvpBattleParam, (), (actId, stateNum, playEndTime))

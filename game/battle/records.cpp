// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/battle/battle_loading_description.h"
#include "game/battle/battle_messages.h"
#include "game/battle/battle_reports.h"
#include "game/battle/data_battle.h"
#include "game/battle/windows/window_911_battle_result.h"
#include "game/battle/windows/window_916_battle_leave_message.h"
#include "game/corps/alliance_records.h"
#include "game/equip/data_equip.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "game/player/player_records_description.h"
#include "host/net/describe_record.h"

// A row gives the record's name, then in brackets the records it builds on, then its own fields.
// Empty brackets mean none: PveFinishRequest has only the starNum and buildDestoryRate of
// BattleOutcome, and BattleStanceRequest has no fields at all. A change to BattleOutcome therefore
// reaches the finish requests, BattleSyncRequest and BattleResultParam together. CODE_RECORD takes
// a name alone, so the fields of those records aren't listed here. Field names follow the members
// letter by letter, odd spellings included: the HUD of the defence war fills buildDestoryRate
// under just that name, so rename both or neither.
DESCRIBE_RECORD(PveStartParam, (), (pveType, areaId, passId, rallyId))
DESCRIBE_RECORD(BattleOutcome, (), (starNum, buildDestoryRate))
DESCRIBE_RECORD(BattleJsonRecord, (), (text, gzip, recordId, battleBinPath, battleBinMd5))
CODE_RECORD(BattleStartReply)
CODE_RECORD(BattleVersionFields)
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
DESCRIBE_RECORD(BattleLeaveMessageParam, (), (pvpType, reportId, leaveMessage))
DESCRIBE_RECORD(BattleResultParam, (BattleOutcome), (battleType, pveType, pvpType, isPvP, award))

// ---- Units and reports ----

DESCRIBE_RECORD(HeroStatRecord, (), (damage, hurt, cure))
DESCRIBE_RECORD(BattleHeroRecord, (), (heroId, modelId, skinId, level, star, stage, weaponLvl, awaken, equips, stat))
DESCRIBE_RECORD(BattleEliteRecord, (), (modelId, level, fightCount, lostCount))
DESCRIBE_RECORD(BattleTroopRecord, (), (ctArmyId, nation, techLevel, count, maxCount))
DESCRIBE_RECORD(LeaveMessageRecord, (), (content, read))
DESCRIBE_RECORD(BattleSideRecord, (PlayerCardRecord), (heroes, elite))
DESCRIBE_RECORD(BattleReportRecord, (),
                (reportId, pointId, createdAt, attacker, defender, atkArmies, win, defeated, battleStar, destroy,
                 leaveMsg))
DESCRIBE_RECORD(ResourceValue, (), (type, value))
DESCRIBE_RECORD(PvpBattleRecord, (),
                (recordId, battleId, attackerId, winnerId, recordAt, attacker, defender, alliance, resource,
                 defResource, heroes, elite, armies, message, beatBack))
DESCRIBE_RECORD(LostHeroRecord, (), (heroId, currHp))
DESCRIBE_RECORD(LostTroopRecord, (), (ctId, deadCount))
CODE_RECORD(BattleLossRecord)

// ---- The defence war, the warlord's island, replays ----

DESCRIBE_RECORD(DefenceWarRecord, (), (cfgId, unknown))
DESCRIBE_RECORD(DefenceWarPush, (DefenceWarRecord), ())
DESCRIBE_RECORD(DefenceStartRequest, (BattleVersionFields), (cfgId))
DESCRIBE_RECORD(DefenceResultRequest, (), (battleStar))
DESCRIBE_RECORD(DefenceRewardReply, (), (award, winAward))
DESCRIBE_RECORD(DefenceRewardRequest, (), (cfgId))
DESCRIBE_RECORD(DefenceDataRequest, (), ())
DESCRIBE_RECORD(WarLordRecord, (), (count, endTime, passId))
DESCRIBE_RECORD(WarLordRequest, (), ())
DESCRIBE_RECORD(InstanceListParam, (), (cfgId))
DESCRIBE_RECORD(WarLordParam, (), (WarLordType))
DESCRIBE_RECORD(BattleStanceReply, (), (unknown))
DESCRIBE_RECORD(BattleStanceRequest, (), ())
DESCRIBE_RECORD(BattleStanceRewardRequest, (), (id))
DESCRIBE_RECORD(BattleHistoryRecord, (), (id, unknown))
DESCRIBE_RECORD(BattleHistoryReply, (), (historyReplays, playbackUrlPrefix))
DESCRIBE_RECORD(BattleHistoryRequest, (), ())
DESCRIBE_RECORD(BattleIssueRequest, (), (id, report_reason))
DESCRIBE_RECORD(ReplayRecord, (), (id, playbackPath, playbackMd5, engineVer))
DESCRIBE_RECORD(ReplayReply, (), (playbackUrlPrefix, replayData))
DESCRIBE_RECORD(ReplayRequest, (), (id))
DESCRIBE_RECORD(BattleCommentRequest, (), (pvpType, reportId, content))
DESCRIBE_RECORD(BattleCommentReadRequest, (), (pvpType, reportId))
DESCRIBE_RECORD(BattleCommentAbuseRequest, (), (pvpType, reportId))

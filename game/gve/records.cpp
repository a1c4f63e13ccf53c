// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/gve/gve_messages.h"
#include "game/gve/windows/window_211_battle_army.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "game/gve/windows/window_733_corps_gve_member_info.h"
#include "game/gve/windows/window_735_rally_map.h"
#include "host/net/describe_record.h"

// The codec knows a record by the fields listed here, so the names must be those of the members.
// The static kMessage and Reply are no data and stay out, and a request without fields, such as
// RallyListRequest, still has its entry. Records inside others are described on their own:
// RallyDetail needs RallyRecord and RallyMemberRecord. The windows' parameters are described as
// well, hence the includes of their headers. RallyMapData's rallyId is used by the push handler
// but isn't listed, so whoever stores a decoded map has to set it.
DESCRIBE_RECORD(RallyPlantRecord, (), (cfgId, startAt, endAt))
DESCRIBE_RECORD(RallyLeaderInfo, (), (initiator, mapPointId, isLooked))
DESCRIBE_RECORD(RallyRecord, (), (rallyId, state, joined, startAt, endAt, gve, initiator, power, leaderInfo))
DESCRIBE_RECORD(RallyMemberRecord, (), (player, heroes, elite, armies))
DESCRIBE_RECORD(RallyDetail, (), (rally, member))
DESCRIBE_RECORD(RallyMapPoint, (), (level, state, posX, poxY))
DESCRIBE_RECORD(RallyBattleRecord, (), (attackWhat, star, who, time, hero, elite, armies))
DESCRIBE_RECORD(RallyProfile, (), (attackRemain, boughtCount))
DESCRIBE_RECORD(RallyMapData, (), (point, record, profile))
DESCRIBE_RECORD(RallyListReply, (), (rewardRemain, rally))
DESCRIBE_RECORD(RallyListRequest, (), ())
DESCRIBE_RECORD(RallyDetailReply, (), (rally))
DESCRIBE_RECORD(RallyDetailRequest, (), (rallyId))
DESCRIBE_RECORD(RallyJoinRequest, (), (rallyId))
DESCRIBE_RECORD(RallyLeaveRequest, (), (rallyId))
DESCRIBE_RECORD(RallyKickRequest, (), (rallyId, memberId))
DESCRIBE_RECORD(RallyStartRequest, (), (rallyId))
DESCRIBE_RECORD(RallyInviteRequest, (), (pointId, chat))
DESCRIBE_RECORD(RallyPointSeenRequest, (), (pointId))
DESCRIBE_RECORD(RallyMapRequest, (), (rallyId))
DESCRIBE_RECORD(RallyBuyAttackRequest, (), (rallyId))
DESCRIBE_RECORD(RallyPointsPush, (), (points, rallyIds))
DESCRIBE_RECORD(RallyChangedPush, (), (rally, deletedRallyId, victory))
DESCRIBE_RECORD(RallyMapPush, (), (rallyId, point, record))
DESCRIBE_RECORD(RallyMapParam, (), (rallyId))
DESCRIBE_RECORD(BattleArmyParam, (), (animationName))

DESCRIBE_RECORD(RallyTeamParam, (), (key, rallyId))
DESCRIBE_RECORD(RallyMemberParam, (), (rallyId))

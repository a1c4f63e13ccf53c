// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/battle/battle_loading_description.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/heroes/formation_records_description.h"
#include "game/items/award.h"
#include "host/net/describe_record.h"

// The arguments are the record, its described bases and its own fields. Inherited fields aren't
// repeated: ScrumWarStartReply names its base and adds `nation`, while ScrumWarFieldPush names
// ScrumWarMapReply and adds nothing. A request without fields, such as ScrumWarQuitRequest, still
// has its line with both lists empty. The lists follow the order of declaration in the structs,
// which makes it easy to compare the two. kMessage and Reply are left out, as they belong to the
// type and not to a single record. UpdatePlayerData also encodes ScrumWarPlayerRecord to see
// whether it is empty, so that description matters for more than the network.
DESCRIBE_RECORD(ScrumWarTimedScore, (), (score, refreshedAt, speed))
DESCRIBE_RECORD(ScrumWarAllianceRecord, (), (alliance, score, timedScore, attackCount, skillCount))
DESCRIBE_RECORD(ScrumWarPointSkillRecord, (), (cfgId, count, timing))
DESCRIBE_RECORD(ScrumWarOccupier, (), (alliId, player))
DESCRIBE_RECORD(ScrumWarPointRecord, (), (id, occupier, attackingBy, skill, benefit, destroy, protection))
DESCRIBE_RECORD(ScrumWarEnergyRecord, (), (count, refreshedAt, speed))
DESCRIBE_RECORD(ScrumWarPlayerRecord, (), (energy, heroForm, player, claimedTaskId, attackCount, skillUseCount))
DESCRIBE_RECORD(ScrumWarMemberRecord, (), (playerInfo, pointId, attackNum, defenceNum))
DESCRIBE_RECORD(ScrumWarOverviewRecord, (), (memberNum, points, totalAttackNum, totalDefenceNum, score, players))
DESCRIBE_RECORD(ScrumWarMapReply, (), (alliance, point, player))
DESCRIBE_RECORD(ScrumWarMapRequest, (), (regionId))
DESCRIBE_RECORD(ScrumWarInspectRequest, (), (pointId, regionId))
DESCRIBE_RECORD(ScrumWarStartReply, (BattleStartReply), (nation))
DESCRIBE_RECORD(ScrumWarStartRequest, (BattleVersionFields), (pointId, targetId, hero))
DESCRIBE_RECORD(ScrumWarOverReply, (), (response, score))
DESCRIBE_RECORD(ScrumWarOverRequest, (), (request))
DESCRIBE_RECORD(ScrumWarSkillRequest, (), (regionId, skillId, pointId))
DESCRIBE_RECORD(ScrumWarOccupyRequest, (), (pointId, regionId))
DESCRIBE_RECORD(ScrumWarTeamRequest, (SaveFormationFields), ())
DESCRIBE_RECORD(ScrumWarApplyRequest, (), ())
DESCRIBE_RECORD(ScrumWarRewardReply, (), (award))
DESCRIBE_RECORD(ScrumWarTaskRequest, (), (taskId, regionId))
DESCRIBE_RECORD(ScrumWarResultRewardRequest, (), (regionId))
DESCRIBE_RECORD(ScrumWarQuitRequest, (), ())
DESCRIBE_RECORD(ScrumWarMarkRequest, (), (pointId, regionId, cancel, mark))
DESCRIBE_RECORD(ScrumWarReportReply, (), (type, view, report, log))
DESCRIBE_RECORD(ScrumWarReportRequest, (), (type, memberId))
DESCRIBE_RECORD(ScrumWarFieldPush, (ScrumWarMapReply), ())
DESCRIBE_RECORD(ScrumWarMarksPush, (), (updated, removed))

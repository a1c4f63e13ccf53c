// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/arena/hero_arena_messages.h"
#include "game/arena/windows/window_460_arena.h"
#include "game/arena/windows/window_464_hero_arena_last_rank.h"
#include "game/arena/windows/window_466_hero_arena_report.h"
#include "game/arena/windows/window_471_hero_arena_battle_result.h"
#include "game/battle/battle_loading_description.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/player/player_records_description.h"
#include "host/net/describe_record.h"

// Tells the codec how the hero arena's records are built. Each line names a record, then in the
// first parentheses the records whose fields it takes over, then its own fields. HeroArenaEntry,
// for example, has just score of its own; the player that the windows read from it comes from
// PlayerCardRecord. Requests and pushes without fields still need their line, with both
// parentheses empty. The last four records are no messages but parameters with which windows are
// opened: ArenaHubParam, for one, is read back by the hub through ReadParam. The fields are given
// by name, so renaming one in its struct means renaming it here.
DESCRIBE_RECORD(HeroArenaEntry, (PlayerCardRecord), (score))
DESCRIBE_RECORD(HeroArenaZone, (), (serverId, score, contrib))
DESCRIBE_RECORD(HeroArenaGroup, (), (startAt, endAt, groupType, rank, server))
DESCRIBE_RECORD(HeroArenaSelf, (), (player, score, rewardScore, rewardClaimed, challengeFree, challengeBought))
DESCRIBE_RECORD(HeroArenaSide, (PlayerCardRecord), (heroes))
DESCRIBE_RECORD(HeroArenaReportRecord, (),
                (attacker, defender, defeated, attackScore, defendScore, leaveMsg, createdAt, battleId))
DESCRIBE_RECORD(HeroArenaReply, (), (group, player, hasLast, selfRank))
DESCRIBE_RECORD(HeroArenaRequest, (), (tips))
DESCRIBE_RECORD(HeroArenaRivalsReply, (), (opponent))
DESCRIBE_RECORD(HeroArenaRivalsRequest, (), ())
DESCRIBE_RECORD(HeroArenaLastRankReply, (), (server, player))
DESCRIBE_RECORD(HeroArenaLastRankRequest, (), ())
DESCRIBE_RECORD(HeroArenaBuyRequest, (), (count))
DESCRIBE_RECORD(HeroArenaAwardReply, (), (award))
DESCRIBE_RECORD(HeroArenaScoreRewardRequest, (), (rewardId))
DESCRIBE_RECORD(HeroArenaDefender, (), (power, heroes))
DESCRIBE_RECORD(HeroArenaChallengeReply, (), (defender))
DESCRIBE_RECORD(HeroArenaChallengeRequest, (), (id))
DESCRIBE_RECORD(HeroArenaStartReply, (BattleStartReply), (battleId))
DESCRIBE_RECORD(HeroArenaStartRequest, (BattleVersionFields), (id))
DESCRIBE_RECORD(HeroArenaFinishRequest, (), (battleId, star))
DESCRIBE_RECORD(HeroArenaReportsReply, (), (report))
DESCRIBE_RECORD(HeroArenaReportsRequest, (), ())
DESCRIBE_RECORD(HeroArenaStatePush, (), (challenge, reward, report))
DESCRIBE_RECORD(HeroArenaNewGroupPush, (), ())
DESCRIBE_RECORD(HeroArenaLastRankParam, (), (serverRank, playerRank))
DESCRIBE_RECORD(HeroArenaReportParam, (), (reportType))
DESCRIBE_RECORD(HeroArenaResultParam, (), (pvpType, isWon, heroes))
DESCRIBE_RECORD(ArenaHubParam, (), (jumpIndex))

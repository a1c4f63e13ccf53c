// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/items/award.h"
#include "game/season/season_messages.h"
#include "game/season/windows/window_605_pvp_battle_shield.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(PvpSeasonRecord, (), (seasonId, active, attacked, claimed, protectEndTime, protectReduceTime))
DESCRIBE_RECORD(PvpSeasonReply, (), (season))
DESCRIBE_RECORD(PvpSeasonRequest, (), ())
DESCRIBE_RECORD(PvpRewardReply, (), (award))
DESCRIBE_RECORD(PvpRewardRequest, (), (cfgId))
DESCRIBE_RECORD(PvpReportsReply, (), (record))
DESCRIBE_RECORD(PvpReportsRequest, (), ())
DESCRIBE_RECORD(PvpShieldRequest, (), ())
DESCRIBE_RECORD(PvpAttackedPush, (), (record))
DESCRIBE_RECORD(PvpTierPush, (), (fromSeasonId, toSeasonId, fromTier, toTier))
DESCRIBE_RECORD(PvpBattleShieldParam, (), (shieldTime))

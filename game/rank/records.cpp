// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/corps/alliance_records.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "game/player/player_records_description.h"
#include "game/rank/rank_messages.h"
#include "game/rank/windows/window_297_rank_reward.h"
#include "game/rank/windows/window_298_hero_rank.h"
#include "game/rank/windows/window_299_rank.h"
#include "host/net/describe_record.h"

// Each line gives the record, its base records and its own fields. RankRow and RankAchiever name
// PlayerCardRecord as their base, so that the inherited player and alliance are described with
// them; a record without a base has empty parentheses. The field names must match the structs in
// data_rank.h, rank_messages.h and the window headers, so renaming a field there means changing it
// here as well.
DESCRIBE_RECORD(RankRow, (PlayerCardRecord), (rank, score, hero, heroEquip))
DESCRIBE_RECORD(RankReply, (), (rank, self))
DESCRIBE_RECORD(RankAchiever, (PlayerCardRecord), (time))
DESCRIBE_RECORD(RankRewardTarget, (), (orderId, claimed, role))
DESCRIBE_RECORD(RankRequest, (), (rankCfgId))
DESCRIBE_RECORD(HeroRankRequest, (), (heroModelId, rankCfgId))
DESCRIBE_RECORD(EquipRankRequest, (), (cfgId, rankCfgId))
DESCRIBE_RECORD(RankClaimReply, (), (award))
DESCRIBE_RECORD(RankClaimRequest, (), (rankCfgId, orderId))
DESCRIBE_RECORD(RankTargetsReply, (), (target))
DESCRIBE_RECORD(RankTargetsRequest, (), (rankCfgId))
DESCRIBE_RECORD(RankRewardPush, (), (rankCfgId, orderId))
DESCRIBE_RECORD(RankUnclaimedEntry, (), (rankCfgId, unclaimedOrderId))
DESCRIBE_RECORD(RankUnclaimedPush, (), (entry))
DESCRIBE_RECORD(RankWindowParam, (), (rankId))
DESCRIBE_RECORD(HeroRankParam, (), (rankId, heroModelId, rankType))
DESCRIBE_RECORD(RankRewardParam, (), (rankId, rankType))

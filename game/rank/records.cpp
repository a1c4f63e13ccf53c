// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/player/player_records_description.h"
#include "game/rank/data_rank.h"
#include "host/net/record.h"

DESCRIBE_RECORD(RankRow, (PlayerCardRecord), (rank, score, token, hero, heroEquip))
DESCRIBE_RECORD(RankReply, (), (rank, self))

// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/items/award.h"
#include "game/maze/data_ore.h"
#include "game/maze/maze_messages.h"
#include "game/player/player_records.h"
#include "host/net/record.h"

DESCRIBE_RECORD(MinePlunderedRecord, (), (mineType, loseNum))

// ---- The maze ----

DESCRIBE_RECORD(MazeCellRecord, (), (dataId, cellRemainHp, block, clear))
DESCRIBE_RECORD(MazeMemberRecord, (), (moveValue, attackValue, moveLastCd, attackCd, rewardIds))
DESCRIBE_RECORD(MazeRandomBoxRecord, (), (id, improveNum))
DESCRIBE_RECORD(MazeStatEntry, (), (playerInfo, moveValue, attackValue, consumeStat))
DESCRIBE_RECORD(MazeReply, (), (id, mapId, passTime, cells, cellSkins, itemId, mineData, settleTiming, box))
DESCRIBE_RECORD(MazeRequest, (), ())
DESCRIBE_RECORD(MazeOperateReply, (), (mineData, box))
DESCRIBE_RECORD(MazeOpenCellRequest, (), (dataId))
DESCRIBE_RECORD(MazeOperateCellRequest, (), (dataId, costValue))
DESCRIBE_RECORD(MazeLogReply, (), (logs, stats))
DESCRIBE_RECORD(MazeLogRequest, (), ())
DESCRIBE_RECORD(MazeRewardReply, (), (award))
DESCRIBE_RECORD(MazeRewardRequest, (), (id))
DESCRIBE_RECORD(MazeRankRequest, (), (isZone))
DESCRIBE_RECORD(MazeEnergyReply, (), (member))
DESCRIBE_RECORD(MazeEnergyRequest, (), (mode, count))
DESCRIBE_RECORD(MazeBoxReply, (), (box, reward))
DESCRIBE_RECORD(MazeBoxRequest, (), ())
DESCRIBE_RECORD(MazeCellsPush, (), (cells, player, itemId))
DESCRIBE_RECORD(MazeNextLayerPush, (), ())

// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/battle/battle_loading_description.h"
#include "game/heroes/formation_records_description.h"
#include "game/items/award.h"
#include "game/maze/maze_messages.h"
#include "game/maze/ore_messages.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "game/task/data_task.h"
#include "host/net/describe_record.h"

// ---- The mine war ----

DESCRIBE_RECORD(MinePlunderedRecord, (), (mineType, loseNum))
DESCRIBE_RECORD(OreOccupier, (), (player))
DESCRIBE_RECORD(OrePointRecord, (), (type, id, occupier, unknown))
DESCRIBE_RECORD(OreCountRecord, (), (remain, nextTime))
DESCRIBE_RECORD(TRBMineRecord, (), (recordId, recordAt, type, unknown))
DESCRIBE_RECORD(OreRankRecord, (), (player, rank, score))
DESCRIBE_RECORD(OreRankList, (), (rank, self))
DESCRIBE_RECORD(OreBattleResult, (), (errorCode, award, unknown))
DESCRIBE_RECORD(OreMainParam, (), (oreType, seniorPage))
DESCRIBE_RECORD(OreMainReply, (), (gather, refreshCount, gatherCount, atkCount, groupZones, startAt, endAt, pageType))
DESCRIBE_RECORD(OreMainRequest, (), ())
DESCRIBE_RECORD(OreEnterReply, (),
                (point, refreshCount, currCrazePage, nextCrazePage, currCrazeEndAt, settling, totalPage, pageType))
DESCRIBE_RECORD(OreEnterParam, (), (type, page, refresh))
DESCRIBE_RECORD(OreEnterRequest, (OreEnterParam), ())
DESCRIBE_RECORD(OreFormationRequest, (), ())
DESCRIBE_RECORD(OreSaveFormationRequest, (SaveFormationFields), ())
DESCRIBE_RECORD(OreDoubleInfo, (), (currCrazePage, nextCrazePage, currCrazeEndAt, unknown))
DESCRIBE_RECORD(OreDoubleRequest, (), ())
DESCRIBE_RECORD(OreGatherReply, (), (gatherCount, atkCount))
DESCRIBE_RECORD(OreGatherRequest, (), (type, id))
DESCRIBE_RECORD(OreLeaveRequest, (), ())
DESCRIBE_RECORD(OreStartReply, (), (battle))
DESCRIBE_RECORD(OreStartRequest, (BattleVersionFields), (type, id, occupy))
DESCRIBE_RECORD(OreFinishReply, (), (response))
DESCRIBE_RECORD(OreFinishRequest, (), (request))
DESCRIBE_RECORD(OreReportsReply, (), (record))
DESCRIBE_RECORD(OreReportsRequest, (), (lastReportId))
DESCRIBE_RECORD(OreRankRequest, (), (global))
DESCRIBE_RECORD(OreTasksReply, (), (task))
DESCRIBE_RECORD(OreTasksRequest, (), ())
DESCRIBE_RECORD(OreTaskRewardReply, (), (award))
DESCRIBE_RECORD(OreTaskRewardRequest, (), (id))
DESCRIBE_RECORD(OrePointPush, (), (point))
DESCRIBE_RECORD(OreNewsPush, (), (taskId, reportId))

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
DESCRIBE_RECORD(MazeLogParam, (), (logs, stats))
DESCRIBE_RECORD(MazeRankRewardParam, (), (rankType, ownRank))

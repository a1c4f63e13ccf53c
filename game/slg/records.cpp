// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/common/server_timing.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"
#include "host/net/record.h"

DESCRIBE_RECORD(TilePoint, (), (x, y))
DESCRIBE_RECORD(SLGMapDesc, (), (type, coord, basePoint, firstPoint, migrateCount))
DESCRIBE_RECORD(JumpTileParam, (), (tileX, tileY, moveTime, scale))
DESCRIBE_RECORD(SLGReportHero, (), (modelId, level, star, weaponLvl, awaken, maxHp))
DESCRIBE_RECORD(SLGReportTroop, (), (ctArmyId, nation, techLevel, count, maxCount))
DESCRIBE_RECORD(SLGRoundHero, (), (bid, power, damage, hurt, curHp))
DESCRIBE_RECORD(SLGRoundElite, (), (bid, count, lose, power, damage))
DESCRIBE_RECORD(SLGBattleSide, (), (marchId, heroes, elite))
DESCRIBE_RECORD(SLGReportRecord, (), (reportId, time, mapId, read, cfgId))
DESCRIBE_RECORD(SLGReportEntry, (), (pageType, reportType, reportId, time, mapId, serverData))

// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/battle/battle_units.h"
#include "game/common/map_marks_description.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"
#include "host/net/record.h"

// ---- Units ----

DESCRIBE_RECORD(TilePoint, (), (x, y))
DESCRIBE_RECORD(SLGBattling, (), (tgtId, objId, initHp, maxHp, initDef))
DESCRIBE_RECORD(SLGOccupier, (),
                (pid, alliId, marchId, marchCount, power, speed, claimed, destroy, settledAt, refreshedAt, occupiedAt,
                 timing, abandon))
DESCRIBE_RECORD(SLGOwner, (), (alliId, owned, currHp, maxHp))
DESCRIBE_RECORD(SLGCity, (), (pid, power, defense, defendCount, protecting, shadowPoint))
DESCRIBE_RECORD(SLGMonster, (), (cfgId, pid, alliId, firstAtkPid, power, curHp, maxHp, lifetime))
DESCRIBE_RECORD(SLGDeposit, (), (cfgId, capacity, claimed, occupier))
DESCRIBE_RECORD(SLGRadarUnit, (), (cfgId, taskId, pid, monster, resource))
DESCRIBE_RECORD(SLGFrontEvent, (), (actId, npcNum))
DESCRIBE_RECORD(SLGFront, (), (cfgId, activityId, occupiedStartAt, difficulty, occupied, power, actInfo))
DESCRIBE_RECORD(DeclarationRecord, (), (alliId, markTime, score, word))
DESCRIBE_RECORD(SLGBuilding, (),
                (cfgId, alliId, openStartAt, owner, occupier, strengthen, npcNum, firstClaimed, hp, npcPower, guard,
                 markAllis, occupiedTime))
DESCRIBE_RECORD(SLGUnitKinds, (),
                (city, shadowCity, monster, assembleMonster, placementBoss, rebelsBoss, resource, box, radarUnit, front,
                 alliFront, kvkAlliBase, kvkFlag, kvkDoor, kvkFront, kvkThrone, capitalBuilding, capitalCenter))
DESCRIBE_RECORD(SLGUnitData, (SLGUnitKinds), (id, mapId, alliId, type, point, battling))

// ---- Marches, troops, rallies ----

DESCRIBE_RECORD(SLGTarget, (), (cfgId, pid))
DESCRIBE_RECORD(SLGTargets, (),
                (target, city, monster, assembleMonster, placementBoss, boss, front, kvkBuilding, kvkFlag, kvkDoor,
                 kvkFront, kvkThrone, capitalBuilding, capitalCenter))
DESCRIBE_RECORD(SLGWalking, (), (passed, speed, skipped, timing))
DESCRIBE_RECORD(SLGStay, (), (pos, timing))
DESCRIBE_RECORD(SLGMarchData, (SLGTargets),
                (id, mapId, senderId, player, action, state, display, line, walking, garrisoning, assembling, battling,
                 hero, power, tramcar))
DESCRIBE_RECORD(SLGFormSlot, (), (id, hero))
DESCRIBE_RECORD(SLGTroopForm, (), (heroOrElite, armies))
DESCRIBE_RECORD(SLGTroopProps, (), (heroPowers, elitePower, buildBenefit, armyBenefits))
DESCRIBE_RECORD(SLGTreatingHero, (), (bid, startAt, duration, remain, isBadly))
DESCRIBE_RECORD(SLGTreating, (), (heroes))
DESCRIBE_RECORD(SLGTroopData, (), (troopId, marchId, state, form, props, treating, march))
DESCRIBE_RECORD(SLGEnergy, (), (value, maxValue, recoverAt))
DESCRIBE_RECORD(SLGPeople, (), (player, alliance))
DESCRIBE_RECORD(SLGBenefit, (), (value, pid))
DESCRIBE_RECORD(SLGSupportData, (SLGPeople), (march, benefit))
DESCRIBE_RECORD(SLGMilitaryData, (SLGPeople, SLGTargets), (march, joiner, pid, benefit))
DESCRIBE_RECORD(BossRallyData, (SLGPeople), (bossId, cfgId, point, rally, timing))
DESCRIBE_RECORD(SLGDeclaredBuilding, (), (bid, cfgId, markEndAt, point))
DESCRIBE_RECORD(SLGMilitaryChange, (), (military, boss, declaredBuilding))
DESCRIBE_RECORD(SLGMapAlliance, (), (zone, baseCfgId, firstCfgId, chunkId))
DESCRIBE_RECORD(SLGFlag, (MapMarkRecord), (objId, point, content2))

DESCRIBE_RECORD(SLGBattleObj, (), (objId, hp, xp, def))
DESCRIBE_RECORD(SLGBattleHurt, (), (objId, atkHp, csHp, atkDef, csDef))
DESCRIBE_RECORD(SLGBattleEvent, (), (obj, hurt, tgtUnitId))
DESCRIBE_RECORD(SLGBattleResult, (), (marchId, result))
DESCRIBE_RECORD(SLGTaskState, (), (selfScore, alliScore, claimed))
DESCRIBE_RECORD(SLGAssemblePower, (), (power, alwaysOpen))

// ---- The map, reports ----

DESCRIBE_RECORD(SLGMapDesc, (), (type, coord, basePoint, firstPoint, migrateCount))
DESCRIBE_RECORD(JumpTileParam, (), (tileX, tileY, moveTime, scale))
DESCRIBE_RECORD(SLGReportHero, (), (modelId, level, star, weaponLvl, awaken, maxHp))
DESCRIBE_RECORD(SLGRoundHero, (), (bid, power, damage, hurt, curHp))
DESCRIBE_RECORD(SLGRoundElite, (), (bid, count, lose, power, damage))
DESCRIBE_RECORD(SLGBattleSide, (), (marchId, heroes, elite))
DESCRIBE_RECORD(SLGReportRecord, (), (reportId, time, mapId, read, cfgId))
DESCRIBE_RECORD(SLGReportEntry, (), (pageType, reportType, reportId, time, mapId, serverData))

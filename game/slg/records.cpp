// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/capital/data_capital.h"
#include "game/common/map_marks_description.h"
#include "game/equip/data_equip.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/map_messages.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_report.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_641_slg_king_war_report.h"
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"
#include "game/slg/windows/troops/window_1019_slg_heroheal.h"
#include "game/slg/windows/troops/window_623_slg_team_formation.h"
#include "game/slg/windows/troops/window_634_slg_assemble_set_fight.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "game/slg/windows/window_636_slg_military_details.h"
#include "host/net/describe_record.h"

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
                 hero, power, tramcar, result))
DESCRIBE_RECORD(SLGFormSlot, (), (id, hero))
DESCRIBE_RECORD(SLGTroopForm, (), (heroOrElite, armies))
DESCRIBE_RECORD(SLGTroopProps, (), (heroPowers, elitePower, buildBenefit, armyBenefits))
DESCRIBE_RECORD(SLGTreatingHero, (), (bid, startAt, duration, remain, isBadly))
DESCRIBE_RECORD(SLGTreating, (), (heroes))
DESCRIBE_RECORD(SLGHealEntry, (SLGTreatingHero), (id))
DESCRIBE_RECORD(SLGHeroHealParam, (), (treatingHeroes, troopId))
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

// ---- Pushes ----

DESCRIBE_RECORD(SLGReportLists, (), (monsterReport, resourceReport, assembleMonsterReport, invasionReport, pvpReport))
DESCRIBE_RECORD(SLGMilitaryPush, (SLGMilitaryChange), (removed))
DESCRIBE_RECORD(SLGUnitsPush, (), (alliance, unit, player, removed, removedPos))
DESCRIBE_RECORD(SLGMarchesPush, (), (player, alliance, removed, march))
DESCRIBE_RECORD(SLGTroopsPush, (), (troop, march, removed))
DESCRIBE_RECORD(SLGReportsPush, (SLGReportLists), (energy))
DESCRIBE_RECORD(SLGCityDefeated, (), (name))
DESCRIBE_RECORD(SLGFreeMigrate, (), (cfgId))
DESCRIBE_RECORD(SLGOutcomePush, (), (monsterBattleEnd, cityDefeated, capitalFreeMigrate))
DESCRIBE_RECORD(SLGTerritoryPush, (), (capitalAlliInfo, capitalAlliCfgId, mapId, chunkOccupierId))
DESCRIBE_RECORD(SLGMembersPush, (), (memberPoint))
DESCRIBE_RECORD(SLGFlagsPush, (), (updated, removed))
DESCRIBE_RECORD(SLGMapPush, (), (mapId))
DESCRIBE_RECORD(SLGScoresPush, (), (selfScore, alliScore))
DESCRIBE_RECORD(SLGUnitDetailsPush, (), (unitDetails))

// ---- The map, reports ----

DESCRIBE_RECORD(SLGMapDesc, (), (type, coord, basePoint, firstPoint, migrateCount))
DESCRIBE_RECORD(JumpTileParam, (), (tileX, tileY, moveTime, scale))
DESCRIBE_RECORD(SLGReportHero, (), (modelId, level, star, weaponLvl, awaken, maxHp, equips, unlockedSkinIds))
DESCRIBE_RECORD(SLGReportElite, (), (bid, modelId, level, attack, hp, fightCount, lostCount, maxCount))
DESCRIBE_RECORD(SLGReportMarch, (), (playerId, point, hero, army, elite, buildingPower))
DESCRIBE_RECORD(SLGRoundHero, (), (bid, power, damage, hurt, curHp))
DESCRIBE_RECORD(SLGRoundElite, (), (bid, count, lose, power, damage))
DESCRIBE_RECORD(SLGRoundTroop, (), (bid, count, lose, power))
DESCRIBE_RECORD(SLGBattleSide, (), (marchId, heroes, elite, armies, heroHpUp, heroAtkUp))
DESCRIBE_RECORD(SLGBattleRound, (), (attacker, defender, winner, reportId))
DESCRIBE_RECORD(SLGBattleReport, (), (player, alliance, march, attackerCaptainId, defenderCaptainId, winnerId, round))
DESCRIBE_RECORD(SLGReportRecord, (),
                (reportId, time, mapId, read, cfgId, point, costEnergy, awardOrNot, award, claimed, report))
DESCRIBE_RECORD(SLGReportEntry, (),
                (pageType, name, reportType, reportId, time, mapId, isRead, showRed, serverData, report, winState,
                 enemyPlayer, enemyAlli, resourceReports))

DESCRIBE_RECORD(SLGLogTroop, (), (troopId, playerId, atkSide, hero, initHp, hurtHp, lostHp))
DESCRIBE_RECORD(SLGLogProfile, (), (player, alliance, troop))
DESCRIBE_RECORD(SLGLogRoundTroop, (), (troopId, initHp, lostHp, initDef, lostDef))
DESCRIBE_RECORD(SLGLogTarget, (), (defTroopId, hpLost, defLost))
DESCRIBE_RECORD(SLGLogAttack, (), (atkTroopId, strike, target))
DESCRIBE_RECORD(SLGLogRound, (), (tick, troop, event))
DESCRIBE_RECORD(TRBMapPvpReportDetail, (), (profile, round))

// ---- What the player asks for ----

DESCRIBE_RECORD(SLGMoveCityReply, (), (migrateCount, position))
DESCRIBE_RECORD(SLGMoveCityRequest, (), (mapId, itemId, useDiamond, position, returnShadow, mapCapitalMigrateCfgId))
DESCRIBE_RECORD(SLGPlaceBossRequest, (), (activityId, cfgId, point))
DESCRIBE_RECORD(SLGPointReply, (), (point))
DESCRIBE_RECORD(SLGFreeMoveRequest, (), (choose))
DESCRIBE_RECORD(SLGRallyPointRequest, (), (point))
DESCRIBE_RECORD(SLGTroopReply, (), (troop))
DESCRIBE_RECORD(SLGCreateTeamRequest, (), (troopId, form, dry))
DESCRIBE_RECORD(SLGRallySettings, (), (duration, power, openPower, rallyCount))
DESCRIBE_RECORD(SLGAttackCount, (), (count))
DESCRIBE_RECORD(SLGJoinedRally, (), (marchId))
DESCRIBE_RECORD(SLGMarchReply, (), (duration, gatherRate))
DESCRIBE_RECORD(SLGMarchRequest, (), (targetId, point, troopId, action, calcDuration, assemble, monster, joinRally))
DESCRIBE_RECORD(SLGSpeedReply, (), (success))
DESCRIBE_RECORD(SLGSpeedRequest, (), (marchId, itemId, useDiamond))
DESCRIBE_RECORD(SLGRetreatRequest, (), (marchId))
DESCRIBE_RECORD(SLGTreatmentRequest, (), (diamond, troopId, bid, count))
DESCRIBE_RECORD(SLGMilitaryReply, (SLGMilitaryChange), (remainJoinReward))
DESCRIBE_RECORD(SLGMilitaryRequest, (), ())
DESCRIBE_RECORD(SLGRefuseJoinRequest, (), (rallyId, joinId))
DESCRIBE_RECORD(AutoJoinState, (), (troopId, type, queue, timing))
DESCRIBE_RECORD(SLGAutoJoinRequest, (), ())
DESCRIBE_RECORD(SLGSetAutoJoinRequest, (), (troopId, type, close))
DESCRIBE_RECORD(SLGPosReply, (), (pos))
DESCRIBE_RECORD(SLGQuitAutoAssembleRequest, (), (activityId))
DESCRIBE_RECORD(SLGRallyPowerParam, (), (cfgId))
DESCRIBE_RECORD(SLGAssemblePowerRequest, (), (type, power, open))
DESCRIBE_RECORD(SLGReportsReply, (SLGReportLists), (pvpReportDetailUrlPrefix))
DESCRIBE_RECORD(SLGReportsRequest, (), (delete_))
DESCRIBE_RECORD(SLGReportRewardReply, (), (award))
DESCRIBE_RECORD(SLGReportRewardRequest, (), (reportId, delete_))
DESCRIBE_RECORD(SLGRemoveReportRequest, (), (type, reportId))
DESCRIBE_RECORD(SLGReadReportRequest, (), (mapId, type, reportId))
DESCRIBE_RECORD(SLGSearchRequest, (), (type, level))
DESCRIBE_RECORD(SLGSupportRequest, (), (mapId, objId))
DESCRIBE_RECORD(SLGRemoveSupportRequest, (), (mapId, objId, marchId))
DESCRIBE_RECORD(SLGOccupyTime, (), (alliance, duration))
DESCRIBE_RECORD(SLGOccupyTimeReply, (), (line))
DESCRIBE_RECORD(SLGOccupyTimeRequest, (), (mapId, objId))
DESCRIBE_RECORD(SLGPointFlagRequest, (), (mapId, objId, mark, cancel))
DESCRIBE_RECORD(SLGReinforceRequest, (), (objId, mapId, point, destroy))
DESCRIBE_RECORD(SLGTaskRewardReply, (), (award, task))
DESCRIBE_RECORD(SLGTaskRewardRequest, (), (mapId, taskId))
DESCRIBE_RECORD(KingWarCandidate, (), (player, score, assigned))
DESCRIBE_RECORD(KingWarItemReply, (), (item))
DESCRIBE_RECORD(KingWarItemRequest, (), (actId, pkgId))
DESCRIBE_RECORD(KingWarAllocationReply, (), (award))
DESCRIBE_RECORD(KingWarAllocationRequest, (), (actId, pkgId, playerId))

DESCRIBE_RECORD(SLGEnterReply, (),
                (mapId, mapDesc, freeMigrate, troop, march, kvkAlliInfo, capitalAlliInfo, member, flags, task, details,
                 selfCity, capitalAlliance, energy, assemblePower, selfShadowPoint, mapCapitalFreeMigrateCfgId))
DESCRIBE_RECORD(SLGEnterRequest, (), (first))
DESCRIBE_RECORD(SLGLeaveRequest, (), ())
DESCRIBE_RECORD(SLGViewArea, (), (p1, p2, p3, p4))
DESCRIBE_RECORD(SLGChangeViewReply, (), (alliance, unit, player, march, unitId, marchId, migrateCount))
DESCRIBE_RECORD(SLGChangeViewRequest, (), (area, layer))
DESCRIBE_RECORD(SLGFormationParam, (), (curSelectTab))
DESCRIBE_RECORD(SLGSearchParam, (), (searchType))
DESCRIBE_RECORD(SLGRallyDetailsParam, (), (marchId))
DESCRIBE_RECORD(ResourceWarTimeParam, (), (actId, difficulty))

// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/battle/battle_reports.h"
#include "game/battle/data_battle.h"
#include "game/equip/data_equip.h"
#include "game/player/player_records_description.h"
#include "host/net/record.h"

DESCRIBE_RECORD(PveStartParam, (), (pveType, areaId, passId, rallyId))

// ---- Units and reports ----

DESCRIBE_RECORD(HeroStatRecord, (), (damage, hurt, cure))
DESCRIBE_RECORD(BattleHeroRecord, (), (heroId, modelId, skinId, level, star, stage, weaponLvl, awaken, equips, stat))
DESCRIBE_RECORD(BattleEliteRecord, (), (modelId, level, fightCount, lostCount))
DESCRIBE_RECORD(BattleTroopRecord, (), (ctArmyId, nation, techLevel, count, maxCount))
DESCRIBE_RECORD(LeaveMessageRecord, (), (content, read))
DESCRIBE_RECORD(BattleSideRecord, (PlayerCardRecord), (heroes, elite))
DESCRIBE_RECORD(BattleReportRecord, (),
                (reportId, pointId, createdAt, attacker, defender, atkArmies, win, defeated, battleStar, destroy,
                 leaveMsg))
DESCRIBE_RECORD(ResourceValue, (), (type, value))
DESCRIBE_RECORD(PvpBattleRecord, (),
                (recordId, battleId, attackerId, winnerId, recordAt, attacker, defender, alliance, resource,
                 defResource, heroes, elite, armies, message, beatBack))

// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/heroes/data_hero.h"
#include "game/heroes/formation_records_description.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/growth/window_413_hero_star_success.h"
#include "game/heroes/windows/growth/window_414_hero_stage.h"
#include "game/heroes/windows/growth/window_415_hero_stage_success.h"
#include "game/heroes/windows/growth/window_420_hero_reset.h"
#include "game/heroes/windows/growth/window_423_hero_friendship.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(HeroRecord, (),
                (heroId, modelId, level, exp, star, initStar, stage, isLock, equips, awakes, friendships, skinId,
                 weaponLvl, bid, symbiosis, originalLevel, originalStage, garrisonAttack, garrisonDefense))
DESCRIBE_RECORD(WoundedHeroRecord, (), (id, startAt, duration, remain))
DESCRIBE_RECORD(HeroSkinRecord, (), (id, level))
DESCRIBE_RECORD(HeroBookStar, (), (star, state))
DESCRIBE_RECORD(HeroBookRecord, (), (modelId, states, awakenState))
DESCRIBE_RECORD(SymbiosisSlotRecord, (), (slot, heroId, endTime))
DESCRIBE_RECORD(SymbiosisInfoRecord, (), (slots, heroId, level, stage))
DESCRIBE_RECORD(SymbiosisPush, (SymbiosisInfoRecord), ())
DESCRIBE_RECORD(HeroRebornInfo, (), (modelId, remainTimes))
DESCRIBE_RECORD(HeroesReply, (), (capacity, heroes, wounded, skins))
DESCRIBE_RECORD(HeroesRecruitParam, (), (selectPoolId))
DESCRIBE_RECORD(HeroesShowParam, (), (modelId, heroId))
DESCRIBE_RECORD(HeroDetailEntry, (), (modelId, heroId))
DESCRIBE_RECORD(HeroDetailParam, (), (modelId, heroId, heroDataList, heroIdx, sourceType, isCloseHeroList, pageType))
DESCRIBE_RECORD(HeroStarSuccessParam, (), (heroId))
DESCRIBE_RECORD(HeroStageParam, (), (heroId))
DESCRIBE_RECORD(HeroStageSuccessParam, (), (heroId, oldStage))
DESCRIBE_RECORD(HeroResetParam, (), (heroId))
DESCRIBE_RECORD(HeroFriendshipParam, (), (sourceType, heroId, modelId, friendshipIdx))
DESCRIBE_RECORD(HeroGarrisonListParam, (), (buildId, selectTabIndex, emBattleType, isBossBattle, actId, onlyShowDefend))
DESCRIBE_RECORD(BarrackTroopRecord, (), (bid, modelId, count, unknown))
DESCRIBE_RECORD(TeamRecord, (), (hero, eliteId, soldier, unknown))
CODE_RECORD(FormationsReply)
CODE_RECORD(SaveFormationFields)

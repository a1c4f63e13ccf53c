// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/heroes/camp_messages.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/embattle_messages.h"
#include "game/heroes/formation_records_description.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/detail/window_475_hero_weapon_preview.h"
#include "game/heroes/windows/growth/window_413_hero_star_success.h"
#include "game/heroes/windows/growth/window_414_hero_stage.h"
#include "game/heroes/windows/growth/window_415_hero_stage_success.h"
#include "game/heroes/windows/growth/window_420_hero_reset.h"
#include "game/heroes/windows/growth/window_423_hero_friendship.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/heroes/windows/roster/window_421_hero_reborn_select_hero.h"
#include "game/heroes/windows/roster/window_427_hero_symbiosis_success.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "host/net/describe_record.h"

// The first argument names the record, the second its base records and the third its own fields.
// SymbiosisPush is the one record here with a base: it takes its fields from SymbiosisInfoRecord
// and adds none. A request without content, such as RecruitStateRequest, is still named, with two
// empty lists. The parameters of windows, such as HeroDetailParam, are described in the same way
// as the messages. FormationsReply and SaveFormationFields list no fields here and use CODE_RECORD
// instead. HeroWoundPush and EliteWoundPush name the same two fields, type and wounded, because
// they are two readings of one message.
DESCRIBE_RECORD(RecruitLogEntry, (), (id, num, playerName))
DESCRIBE_RECORD(RecruitWish, (), (wishHero, getDetail, expireTime))
DESCRIBE_RECORD(RecruitPoolRecord, (),
                (id, freeTimes, refreshTime, specialTimes, totalTimes, todayRecruitTimes, limitTimes, wish, logs,
                 floorTimes, round, progress, isFree, hopeModelId, nextFreeCd))
DESCRIBE_RECORD(RecruitScoreRecord, (), (score, cycle))
DESCRIBE_RECORD(SRecruitRecord, (), (id, round, progress, claimed, isFree))
DESCRIBE_RECORD(RecruitReply, (), (award, recruitInfo, scoreInfo))
DESCRIBE_RECORD(RecruitRequest, (), (id, recruitType))
DESCRIBE_RECORD(RecruitStateReply, (), (recruitInfo, scoreInfo, sRecruitInfo))
DESCRIBE_RECORD(RecruitStateRequest, (), ())
DESCRIBE_RECORD(HeroCampRecord, (), (bid, attackHeroId, defenseHeroId))
DESCRIBE_RECORD(SaveCampHeroRequest, (), (bid, type, heroId))
DESCRIBE_RECORD(AttackBarracksReply, (), (aries))
DESCRIBE_RECORD(AttackBarracksRequest, (), (bid, armyCount))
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
DESCRIBE_RECORD(HeroListParam, (), (pageType))
DESCRIBE_RECORD(HeroWeaponPreviewParam, (), (modelId))
DESCRIBE_RECORD(RebornTargetParam, (), (selectRebornTargetId))
DESCRIBE_RECORD(SymbiosisSuccessParam, (), (heroId))
DESCRIBE_RECORD(HeroFriendshipParam, (), (sourceType, heroId, modelId, friendshipIdx))
DESCRIBE_RECORD(HeroGarrisonListParam, (), (buildId, selectTabIndex, emBattleType, isBossBattle, actId, onlyShowDefend))
DESCRIBE_RECORD(BarrackTroopRecord, (), (bid, modelId, count, unknown))
DESCRIBE_RECORD(TeamRecord, (), (hero, eliteId, soldier, unknown))
CODE_RECORD(FormationsReply)
CODE_RECORD(SaveFormationFields)

DESCRIBE_RECORD(ArenaFormationsRequest, (), ())
DESCRIBE_RECORD(SaveArenaFormationRequest, (), (heroes, attack))

DESCRIBE_RECORD(HeroesRequest, (), ())
DESCRIBE_RECORD(HeroBagReply, (), (capacity, award))
DESCRIBE_RECORD(HeroBagRequest, (), ())
DESCRIBE_RECORD(HeroHealReply, (), (heroId, eliteId))
DESCRIBE_RECORD(HeroHealRequest, (), (heroId, eliteId, diamond))
DESCRIBE_RECORD(HeroWoundPush, (), (type, wounded))
DESCRIBE_RECORD(EliteWoundPush, (), (type, wounded))

DESCRIBE_RECORD(HeroBooksReply, (), (books))
DESCRIBE_RECORD(HeroBooksRequest, (), ())
DESCRIBE_RECORD(HeroBookUpReply, (), (book))
DESCRIBE_RECORD(HeroBookUpRequest, (), (modelId))

DESCRIBE_RECORD(HeroReply, (), (hero, heroInfo))
DESCRIBE_RECORD(HeroGrownReply, (), (hero, returnAward, heroInfo))
DESCRIBE_RECORD(HeroAwardReply, (), (hero, award))
DESCRIBE_RECORD(HeroLevelUpRequest, (), (heroId, items))
DESCRIBE_RECORD(HeroStarUpRequest, (),
                (upHeroId, consumeBaseHeroIds, consumeOtherHeroIds, consumeItemCount, useDiamond, heroId))
DESCRIBE_RECORD(HeroShardStarUpRequest, (), (upHeroId, costItemMap))
DESCRIBE_RECORD(HeroStageUpReply, (), (hero, result, returnAward, heroInfo))
DESCRIBE_RECORD(HeroStageUpRequest, (), (upHeroId, upType, consumeHeroId, consumeItemId, useDiamond, upCount, heroId))
DESCRIBE_RECORD(HeroAwakeRequest, (),
                (awakeHeroId, type, consumeBaseHeroIds, consumeOtherHeroIds, consumeItemCount, useDiamond))
DESCRIBE_RECORD(HeroShardAwakeRequest, (), (awakeHeroId, type, costItemMap))
DESCRIBE_RECORD(HeroFriendshipUpRequest, (), (heroId, friendshipId, friendHeroIds, useDiamond))
DESCRIBE_RECORD(HeroDecomposeReply, (), (award))
DESCRIBE_RECORD(HeroDecomposeRequest, (), (heroIds, diamondDouble, diamondConvert))
DESCRIBE_RECORD(HeroComposeRequest, (), (consumeHeroIds, useDiamond))
DESCRIBE_RECORD(HeroResetRequest, (), (heroId))
DESCRIBE_RECORD(HeroListRecruitRequest, (), (heroId))
DESCRIBE_RECORD(HeroLockRequest, (), (heroId, lock))
DESCRIBE_RECORD(HeroRebornInfoRequest, (), (garrisonInfo))
DESCRIBE_RECORD(HeroRebornTargetRequest, (), (modelId))
DESCRIBE_RECORD(HeroRebornReply, (), (result, hero, award, remainTimes))
DESCRIBE_RECORD(HeroRebornRequest, (), (consumeHeroId))
DESCRIBE_RECORD(HeroRebornSaveRequest, (), (save))

DESCRIBE_RECORD(HeroSkinUpRequest, (), (id, expectLvl))
DESCRIBE_RECORD(HeroSkinOpenRequest, (), (heroId, skinId))

DESCRIBE_RECORD(SymbiosisInfoRequest, (), ())
DESCRIBE_RECORD(SymbiosisSlotReply, (), (slot))
DESCRIBE_RECORD(SymbiosisUnlockRequest, (), (slot))
DESCRIBE_RECORD(SymbiosisSlotUpRequest, (), (slot, heroId))
DESCRIBE_RECORD(SymbiosisSlotDownRequest, (), (slot))
DESCRIBE_RECORD(SymbiosisSpeedRequest, (), (slot, useDiamond, items))

DESCRIBE_RECORD(HeroWeaponUpReply, (), (weaponLvl))
DESCRIBE_RECORD(HeroWeaponUpRequest, (), (heroId, useItems))
DESCRIBE_RECORD(EmbattleWindowParam, (), (emBattleType, showWoundState, curSelectTab, newBuilidModelId))

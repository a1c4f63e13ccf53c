// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_icons.h"
#include "game/icons/attribute_sheet.h"
#include "game/icons/game_tips.h"
#include "game/icons/hero_attr_tips.h"
#include "game/icons/hero_tips.h"
#include "game/icons/resource_check.h"
#include "game/icons/reward_box.h"
#include "game/icons/simple_tips.h"
#include "game/icons/skill_desc.h"
#include "game/icons/skill_tips.h"
#include "game/player/award.h"
#include "game/player/player_records.h"
#include "host/record.h"

DESCRIBE_RECORD(AttributeSheetInfo, (), (groupId, level, playerNation, isUpgrade, eliteArmyIsUnlock, sWeaponId))
DESCRIBE_RECORD(GameTipParam, (), (tipsId, tipType))
DESCRIBE_RECORD(TransferAgreeParam, (), (skin))
DESCRIBE_RECORD(HeroAttrTipParam, (), (heroData, level, star, stage, weaponLvl, attrName))
DESCRIBE_RECORD(HeroTipParam, (), (isShowEquip, equips, isRight, windowId))
DESCRIBE_RECORD(HeroTipState, (), (heroData, level, star, stage, weaponLvl))
DESCRIBE_RECORD(ResourceCheckParam, (), (costResType, costResNum, eventId, useItemEventId))
DESCRIBE_RECORD(RewardBoxEntry, (), (hero, reward, maxNum))
DESCRIBE_RECORD(DropBagEntry, (), (rewardType, heroModelId, level, star, itemId, itemNum))
DESCRIBE_RECORD(DescTipParam, (), (desc, bgWidth, addWidth, addHeight))
DESCRIBE_RECORD(ArmyTipParam, (), (name, armyCount, outArmyCount, canUseCount))
DESCRIBE_RECORD(LeaveMessageTipParam, (), (message, pvpType, reportId))
DESCRIBE_RECORD(PlayerBubbleParam, (), (playerInfo, alliance))
DESCRIBE_RECORD(SkillDescParam, (),
                (hp, atk, skill_count, skill_time, skill_damage_para, skill_para1, skill_para2, skill_para3,
                 hp_addition, atk_addition, cd, hp_origin, atk_origin, energy, energy_recovery))
DESCRIBE_RECORD(HeroSkillTipParam, (),
                (skillId, skillIdx, skillLevel, isUnlock, isAwakeSkill, unlockLevel, unlockStar, heroQuality, heroLevel,
                 heroStage, heroStar, heroData, modelId, weaponLvl))
DESCRIBE_RECORD(HeroSkillWeaponTipParam, (), (skillId, heroStar, skillLevel, weaponUpSkillLevel))

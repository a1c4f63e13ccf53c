// The stats of buildings and soldiers (game/building/data_attribute_buff.h). Keep the order of the sums: the server
// calculates in the same way.
#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/building/data_attribute_buff.h"
#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/logger.h"
#include "game/common/stringutils.h"
#include "game/equip/data_chief_equip.h"
#include "game/guide/scenes.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "host/script_handler.h"

namespace {

using namespace ENUM_BUFFER_TYPE;
using namespace ENUM_INFOTIP_TYPE;

enum CfgType { kBuilding = 1, kSoldier = 2 };

// Rounds towards positive infinity, so 10.2 becomes 11 and -10.8 becomes -10. NaN fails the
// comparison below, so it ends as 0 like a value that is too large, and the cast never meets a
// number it can't represent.
std::int64_t ToWholeUp(double value) {
  constexpr double kMost = 9e18;  // the result can't hold more
  return std::abs(value) < kMost ? static_cast<std::int64_t>(std::ceil(value)) : 0;
}

// ---- Base values ----

double GetAttack(const ConfigRow& row, int cfgType) {
  // The sign is dropped, so a row with a negative atk still gives a positive stat. A soldier's atk
  // may have a fraction; a building's is read as a whole number.
  return std::abs(cfgType == kSoldier ? row.doubleValue("atk") : static_cast<double>(row.intValue("atk")));
}

// A building of the alliance has its dps in the row, and isTrans with a soldier gives 0. Otherwise
// it is the attack times the shots over the whole cycle: atk 30, atk_count 2, atk_speed 0.5 and cd
// 1.5 give 30 * 2 / 2 = 30. Negative parts count as 0, and a cycle of 0 gives 0 instead of a
// division by zero.
double GetAttackPerSecond(const ConfigRow& row, int cfgType, bool isTrans) {
  if (isTrans) return cfgType == kBuilding ? std::abs(static_cast<double>(row.intValue("dps"))) : 0;
  const double cycle = std::max(row.doubleValue("atk_speed"), 0.0) + std::max(row.doubleValue("cd"), 0.0);
  const auto count = static_cast<double>(std::max<std::int64_t>(row.intValue("atk_count"), 0));
  return cycle > 0 ? GetAttack(row, cfgType) * count / cycle : 0;
}

// Healing per second goes through the same formula as damage per second. A kind without a case
// gives 0, which getBuildOrArmyInfoBase takes as "no such stat" before it looks at any bonus.
double GetRawValue(const ConfigRow& row, int infotipType, int cfgType, bool isTrans) {
  switch (infotipType) {
    case INFOTIP_BUILD_HP:
    case INFOTIP_STAY_ARMY_HP:
    case INFOTIP_UNIT_HP: return static_cast<double>(row.intValue("hp"));
    case INFOTIP_BULLET_DAMAGE: return GetAttack(row, cfgType);
    case INFOTIP_BULLET_PERSECOND_DAMAGE:
    case INFOTIP_BULLET_PERSECOND_HEAL:
    case INFOTIP_STAY_ARMY_PER_DAMAGE: return GetAttackPerSecond(row, cfgType, isTrans);
    default: return 0;
  }
}

// A battle has its own records.
std::optional<TRBBuilding> FindBuilding(std::int64_t objId) {
  // Without a scene, or in a peaceful one, the record comes from the player's building data. In a
  // battle it is decoded from the scene object, and stays empty if there is no such object.
  const Ref<SceneGame> game = GetCurGame();
  if (!game || game->IsPeaceGame()) return GetBuildingById(objId);
  const Ref<SceneObject> object = game->GetObjectByObjID(objId);
  return object ? MessageCodec::Decode<TRBBuilding>(object->GetObjectData()) : std::nullopt;
}

// What the hero who guards a building adds to a stat, in percent.
double GetGarrisonPercent(int infotipType, std::int64_t objId, std::int64_t modelId) {
  // Health and damage per hit ask for the hero's attribute 1, the per-second kinds for attribute
  // 2. Healing and INFOTIP_UNIT_HP get nothing from a guard. Callers that leave objId or modelId
  // at 0 skip the bonus altogether.
  int attribute = 0;
  switch (infotipType) {
    case INFOTIP_BUILD_HP:
    case INFOTIP_BULLET_DAMAGE: attribute = 1; break;
    case INFOTIP_BULLET_PERSECOND_DAMAGE:
    case INFOTIP_STAY_ARMY_PER_DAMAGE: attribute = 2; break;
    default: return 0;
  }
  if (modelId <= 0 || objId <= 0) return 0;
  const Ref<ConfigRow> model = TD.getTable("ct_country_model").row(modelId);
  // The building level from which a guard counts. 0, or a model without a row, means that guards
  // add nothing here, whatever the level.
  const std::int64_t firstLevel = model ? model->intValue("garrison_on") : 0;
  if (firstLevel <= 0) return 0;
  const auto building = FindBuilding(objId);
  if (!building || building->level.value_or(0) < firstLevel || !building->garrisonHero) return 0;
  const TRBGarrisonHero& hero = *building->garrisonHero;
  return hero.heroId > 0 ? GetGarrisonAttrAdd(modelId, hero.star, hero.awake, hero.quality, attribute) : 0;
}

// isTrans matters for buildings only: it picks another table for the same id. An unknown cfgType
// gives an empty row, which the callers turn into a stat of 0.
Ref<ConfigRow> FindRow(std::int64_t cfgId, int cfgType, bool isTrans) {
  switch (cfgType) {
    case kBuilding: return isTrans ? TD.getTable("ct_trans").row(cfgId) : GetBuildingEntityDataModel(cfgId);
    case kSoldier: return GetArmyEntityDataModel(cfgId);
    default: return {};
  }
}

std::int64_t GetBase(std::int64_t cfgId, int cfgType, bool isTrans, int infotipType, std::int64_t objId,
                     std::int64_t modelId) {
  return getBuildOrArmyInfoBase(FindRow(cfgId, cfgType, isTrans), infotipType, cfgType, isTrans, objId, modelId);
}

// ---- Buffs ----

// The talents of all nations, by buff: type to value.
std::map<std::int64_t, std::map<int, double>> ReadTalents(const ConfigTable& table) {
  std::map<std::int64_t, std::map<int, double>> talents;
  for (const auto& row : table.m_rows) {
    const std::int64_t id = row->intValue("id");
    for (const auto& [type, value] : GetBuffDataById(id)) {
      // A type that isn't a whole number is left out, and a value that can't be read counts as 0,
      // so a bad entry doesn't spoil the rest of the row.
      if (const auto buff = ToWholeNumber(type)) talents[id][static_cast<int>(*buff)] += ToNumber(value).value_or(0);
    }
  }
  return talents;
}

// Empty for a nation without talents: a visited city's nation is unknown at first.
double GetTalentBonus(double baseValue, int buffType, int nation) {
  const Ref<ConfigRow> gift = GetCountryGiftCfg(nation);
  if (!gift) return 0;
  const auto& talents = TD.getTable("ct_new_buff").Derived(ReadTalents);
  const auto talent = talents.find(gift->intValue("buff_id"));
  if (talent == talents.end()) return 0;
  const auto value = talent->second.find(buffType);
  if (value == talent->second.end()) return 0;
  // This one buff is a fixed amount and ignores the base. The others are percentages: a talent of
  // 15 on a base of 200 adds 30.
  return buffType == BUFFER_TYPE_BUILD_DEAD_ENERGY ? value->second : baseValue * (value->second / 100);
}

// Chips that have never been upgraded start working with the first research institute.
void StartChips() {
  // This changes the player's stored levels while a stat is being read. Once the zeros are raised
  // to 1, the first test ends later calls early, before the unlock and the building are looked up.
  // Until both conditions hold, the zeros stay and are tried again at the next stat.
  auto& chips = gAttributeBuff.techEquipList;
  if (std::ranges::none_of(chips, [](const auto& chip) { return chip.second == 0; })) return;
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::equipChip)) return;
  if (DataBuilding.GetBuildingNum(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter) <= 0) return;
  for (auto& [pos, level] : chips) level = std::max(level, 1);
}

double GetSkinPercent(int buffType) {
  switch (buffType) {
    case BUFFER_TYPE_DEFINE: return GetSkinAddBuildingAtkPro();
    case BUFFER_TYPE_DEFINE_HP: return GetSkinAddBuildingHpPro();
    case BUFFER_TYPE_ATTACK: return GetSkinAddArmyAtkPro();
    case BUFFER_TYPE_ATTACK_HP: return GetSkinAddArmyHpPro();
    default: return 0;
  }
}

// An entry of kind kAmount is added as it is; any other is a percentage, so 5 on a base of 400
// adds 20.
double GetChiefBonus(double baseValue, int buffType) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::chiefEquip)) return 0;
  const auto& buffs = GetChiefEquipAddAttr();
  const auto buff = buffs.find(buffType);
  if (buff == buffs.end()) return 0;
  return buff->second.buffType == ChiefBuffEntry::kAmount
             ? buff->second.buffValue
             : baseValue * buff->second.buffValue / 100;
}

}  // namespace

// The table is emptied before the host gets its handlers, so no answer is built on data of an
// earlier session. The host asks for base values by config id, hence GetBase, which finds the row
// first.
void StartAttributeBuff() {
  ClearAttributeData();
  GameScriptHandler.getBuildOrArmyInfoBase = GetBase;
  GameScriptHandler.getBuildOrArmyInfoBuff = getBuildOrArmyInfoBuff;
  GameScriptHandler.getBuildOrArmyInfoBuff2 = getBuildOrArmyInfoBuff2;
  GameScriptHandler.getBuildOrArmyFight = getBuildOrArmyFight;
}

// Both bonuses are taken from the raw value, so they add up and don't multiply each other. Raw
// 1000 with a guard of 10 percent and 50 from the hero collection gives 1000 + 100 + 50 = 1150.
// Rounding happens once, on the sum; rounding each part could give a higher result.
std::int64_t getBuildOrArmyInfoBase(const Ref<ConfigRow>& cfg, int infotipType, int cfgType, bool isTrans,
                                    std::int64_t objId, std::int64_t modelId) {
  if (!cfg) return 0;
  const double raw = GetRawValue(*cfg, infotipType, cfgType, isTrans);
  if (raw == 0) return 0;
  const double garrison = raw * (GetGarrisonPercent(infotipType, objId, modelId) / 100);
  return ToWholeUp(raw + garrison + GetHeroCollectionValue(raw, InfoBuffChangeAttrBuff(cfgType, infotipType)));
}

// The result serves as the key for the hero collection as well as for the buffs, so a changed case
// moves both the base and the bonus of that stat.
int InfoBuffChangeAttrBuff(int cfgType, int infotipType) {
  if (cfgType == kSoldier) {
    switch (infotipType) {
      case INFOTIP_UNIT_HP:
      case INFOTIP_STAY_ARMY_HP:
      case INFOTIP_BUILD_HP: return BUFFER_TYPE_ATTACK_HP;
      case INFOTIP_BULLET_DAMAGE:
      case INFOTIP_BULLET_PERSECOND_HEAL:
      case INFOTIP_BULLET_PERSECOND_DAMAGE:
      case INFOTIP_STAY_ARMY_PER_DAMAGE: return BUFFER_TYPE_ATTACK;
      default: return 0;
    }
  }
  if (cfgType != kBuilding) return 0;
  switch (infotipType) {
    case INFOTIP_BUILD_HP: return BUFFER_TYPE_DEFINE_HP;
    case INFOTIP_BULLET_DAMAGE:
    case INFOTIP_BULLET_PERSECOND_HEAL:
    case INFOTIP_BULLET_PERSECOND_DAMAGE: return BUFFER_TYPE_DEFINE;
    // The troops stationed in a building are raised by the troop buffs, not by those for the
    // building itself.
    case INFOTIP_STAY_ARMY_HP: return BUFFER_TYPE_ATTACK_HP;
    case INFOTIP_STAY_ARMY_PER_DAMAGE: return BUFFER_TYPE_ATTACK;
    case INFOTIP_BUILD_ENERGYPROVIDE: return BUFFER_TYPE_BATTEL_ENERGY;
    case INFOTIP_BUILD_PROTECTED: return BUFFER_TYPE_BUILD_PROTECTED;
    case INFOTIP_BUILD_PERHOUR_GOLD: return BUFFER_TYPE_GOLD_CREATE;
    case INFOTIP_BUILD_PERHOUR_WOOD: return BUFFER_TYPE_WOOD_CREATE;
    case INFOTIP_BUILD_PERHOUR_OIL: return BUFFER_TYPE_OIL_CREATE;
    case INFOTIP_BUILD_PERHOUR_IRON: return BUFFER_TYPE_STEEL_CREATE;
    // The storage limits of all four resources share one buff, unlike their production, which has
    // a buff for each.
    case INFOTIP_RESOURCE_EXTEND_GOLD:
    case INFOTIP_RESOURCE_EXTEND_WOOD:
    case INFOTIP_RESOURCE_EXTEND_OIL:
    case INFOTIP_RESOURCE_EXTEND_IRON: return BUFFER_TYPE_BUILD_VALUE;
    default: return 0;
  }
}

// Returns only what is added, without the base, rounded up: a bonus of 12.1 becomes 13. A stat
// that no buff raises gives 0 without going through the sources.
std::int64_t getBuildOrArmyInfoBuff(double baseValue, int infotipType, int cfgType) {
  const int buffType = InfoBuffChangeAttrBuff(cfgType, infotipType);
  const std::int64_t bonus = buffType == 0 ? 0 : ToWholeUp(getBuildOrArmyInfoBuff2(baseValue, buffType));
  logger.debug("stat %d, buff %d: %lld", infotipType, buffType, static_cast<long long>(bonus));
  return bonus;
}

// Each source works on the same baseValue and they are summed, so no bonus raises another. In a
// visited city the owner's data is used, except for kAlwaysOwn, which reads the player's own data
// in every scene.
double getBuildOrArmyInfoBuff2(double baseValue, int buffType) {
  constexpr int kAlwaysOwn = 1085;
  const bool isVisit = buffType != kAlwaysOwn && GetCurSceneType() == SCENE_TYPE::SCENE_VISIT_CITY;
  const AttributeBuffData& held = gAttributeBuff;
  // Must come before the chip sum below, which looks levels up by their exact number.
  StartChips();

  double bonus = GetTalentBonus(baseValue, buffType, isVisit ? held.otherNation : DataPlayer.GetNationType());
  for (const AllianceBenefit& benefit : isVisit ? held.enemyAlncBenefits : held.alncBenefits) {
    // With a base of 500, a benefit of 0.1 adds 50 as a fraction, but just 0.1 as a fixed amount.
    if (benefit.buffType == buffType) bonus += benefit.valueType == 0 ? benefit.value : baseValue * benefit.value;
  }
  bonus += baseValue * GetTechEquipBuff(isVisit ? held.otherTechEquipList : held.techEquipList, buffType);
  // The sources below belong to the player, so the sum for a visited city has to end here, with
  // the owner's VIP level.
  if (isVisit) return bonus + GetVipBuffValue(baseValue, buffType, held.otherVipLv);

  if (const double skin = GetSkinPercent(buffType); skin > 0) bonus += baseValue * skin / 100;
  bonus += GetVipBuffValue(baseValue, buffType, GetVipLevel());
  bonus += GetChiefBonus(baseValue, buffType);
  return bonus + GetCardBuff(buffType, baseValue, MonthCardId::kProduction);
}

// Health and damage per hit are weighted by the row's hp_para and atk_para: health 1000 * 0.1 plus
// damage 50 * 2 gives 200. INFOTIP_BUILD_HP serves soldiers too, since it reads the same hp column
// for both. The row is looked up with isTrans false, so alliance buildings aren't covered.
std::int64_t getBuildOrArmyFight(std::int64_t cfgId, int cfgType, std::int64_t objId, std::int64_t modelId) {
  const Ref<ConfigRow> row = FindRow(cfgId, cfgType, false);
  if (!row) return 0;
  const auto total = [&](int infotipType, int buffType) {
    const auto base = static_cast<double>(getBuildOrArmyInfoBase(row, infotipType, cfgType, false, objId, modelId));
    // The base is already rounded up here, but the buffs aren't; they are rounded only with the
    // final sum.
    return base + getBuildOrArmyInfoBuff2(base, buffType);
  };
  const bool isBuilding = cfgType == kBuilding;
  const double hp = total(INFOTIP_BUILD_HP, isBuilding ? BUFFER_TYPE_DEFINE_HP : BUFFER_TYPE_ATTACK_HP);
  const double damage = total(INFOTIP_BULLET_DAMAGE, isBuilding ? BUFFER_TYPE_DEFINE : BUFFER_TYPE_ATTACK);
  return ToWholeUp(hp * row->doubleValue("hp_para") + std::abs(damage * row->doubleValue("atk_para")));
}

/*
 * Turns config rows, a hero's growth and the player's bonuses into hit points, attack, damage per
 * second and power. GrowthRows gathers the rows, GetBase sums one attribute from them, and
 * GetExtra works out what skins, VIP level, star skill and weapon skills add to that base. Hit
 * points and attack share this path and differ only in the Attribute passed, kHp or kAtk. The
 * public functions choose where fractions are cut, so an extra must be given the base value that
 * it belongs to. Nothing is stored here between calls.
 */
#include "game/heroes/hero_stats.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <unordered_map>

#include "game/activity/data_activity.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/rounding.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_weapon.h"
#include "game/player/cosmetics.h"
#include "host/config_table.h"

namespace {

// Of the row for the present number of stars.
double GetSkinBuff(const char* column) {
  // Rows are keyed by the number of stars plus one, so a player with no stars reads row 1. A
  // number without a row adds nothing.
  const auto row = TD.getTable("ct_skin_buff").row(GetSkinTotalStar() + 1);
  return row ? row->doubleValue(column) : 0;
}

// Mind the direction: true leaves the fraction for the caller to round, false cuts it. 12.7 stays
// 12.7 with true and becomes 12 with false.
double Floor(double value, bool isRounding) { return isRounding ? value : std::floor(value); }

// ---- The two attributes ----

struct Attribute {
  // Everything that differs between hit points and attack is listed here, so that one formula
  // serves both. The function pointers are called at each computation, so a change in books or
  // skins counts at once.
  const char* base;      // column of ct_hero
  const char* addition;  // column of the tables of levels, stars, stages and skills
  std::int64_t id;
  int vipBuff;
  // Goes to GetHeroWeaponSkillAdd as its addType, where "atk" selects attack and every other text
  // selects hit points.
  const char* weaponSkill;
  double HeroEquipSum::* equip;
  double (*getBookPercent)();
  double (*getSkinPercent)();
};
constexpr Attribute kHp{
    "hp",
    "hp_addition",
    kHeroHpAttr,
    ENUM_BUFFER_TYPE::BUFFER_TYPE_MAX_Hp_Up,
    "hp",
    &HeroEquipSum::hp,
    GetHeroCollectionAddHpPro,
    GetCitySkinAddHpPro};
constexpr Attribute kAtk{
    "atk",
    "atk_addition",
    kHeroAtkAttr,
    ENUM_BUFFER_TYPE::BUFFER_TYPE_Attack_Up,
    "atk",
    &HeroEquipSum::atk,
    GetHeroCollectionAddAtkPro,
    GetHeroSkinAddAtkPro};

// What a growth row adds, in percent; nothing when it is missing.
double GetAddition(const Ref<ConfigRow>& row, const Attribute& attribute) {
  return row ? row->doubleValue(attribute.addition) : 0;
}

// ---- A hero's rows ----

// Skills 1 and 2 unlock by level, and their own levels grow with it.
struct LevelSkill {
  const char *id, *unlockLevel, *level;
};
// GrowthRows::skills takes its size from this list and is filled in the same order.
constexpr std::array kLevelSkills{LevelSkill{"skill1_id", "skill1_unlock_level", "skill1_level"},
                                  LevelSkill{"skill2_id", "skill2_unlock_level", "skill2_level"}};

struct SkillState {
  std::int64_t id = 0;  // 0: none, or locked
  int level = 0;
};

// A skill counts from exactly its unlock level on. Its own level is a column of the hero's level
// row, so without that row the skill is treated as locked.
SkillState GetSkill(const ConfigRow& hero, const Ref<ConfigRow>& levelRow, int level, const LevelSkill& skill) {
  const std::int64_t id = hero.intValue(skill.id);
  if (id <= 0 || level < hero.intValue(skill.unlockLevel) || !levelRow) return {};
  return {id, levelRow->int32Value(skill.level)};
}

// A locked skill gives an empty row, which GetAddition turns into 0, so callers can loop over all
// skills without checking.
Ref<ConfigRow> GetSkillRow(const SkillState& skill) {
  return skill.id > 0 ? TD.getTable("ct_hero_skill_level").row(skill.id, skill.level) : nullptr;
}

// Holds references to the hero's row and record, so it must not outlive the arguments it was built
// from. The hero's row must not be empty, since its quality is read at once. With a record, the
// record's weapon level wins over the argument. That concerns the weapon's flat attributes only:
// GetExtra gets its level straight from the caller.
struct GrowthRows {
  GrowthRows(const Ref<ConfigRow>& hero, const HeroGrowth& growth, const Ref<HeroRecord>& heroData, int weaponLvl)
      : hero(hero),
        heroData(heroData),
        weaponLvl(heroData ? heroData->weaponLvl : weaponLvl),
        equip(GetHeroEquipSum(heroData)) {
    const auto& [level, star, stage] = growth;
    const std::int64_t quality = hero->intValue("quality");
    levelRow = TD.getTable("ct_hero_level").row(quality, level);
    starRow = TD.getTable("ct_hero_star").row(quality, star);
    stageRow = TD.getTable("ct_hero_stage").row(quality, stage);
    // Has to come after levelRow is set, as GetSkill reads the skill levels from it.
    for (std::size_t i = 0; i < skills.size(); ++i) skills[i] = GetSkill(*hero, levelRow, level, kLevelSkills[i]);
  }

  const Ref<ConfigRow>& hero;
  const Ref<HeroRecord>& heroData;
  int weaponLvl;
  HeroEquipSum equip;
  Ref<ConfigRow> levelRow, starRow, stageRow;  // empty where config has none
  std::array<SkillState, kLevelSkills.size()> skills;
};

// ---- Base values ----

// The parts keep their fractions, but for those of equipment and books.
HeroStat GetBase(const GrowthRows& growth, const Attribute& attribute) {
  const double base = static_cast<double>(growth.hero->intValue(attribute.base));
  const double levelShare = GetAddition(growth.levelRow, attribute) / 100;
  const double starPercent = GetAddition(growth.starRow, attribute);
  const double stagePercent = GetAddition(growth.stageRow, attribute);
  const double equipShare = growth.equip.*attribute.equip / 100;
  const double bookShare = attribute.getBookPercent() / 100;

  // Two sums run side by side: level is for the part shown, factor for the total. Skills belong to
  // both, while stars, stage, equipment and books go only into factor.
  double level = levelShare, factor = 1 + levelShare;
  for (const SkillState& skill : growth.skills) {
    const double share = GetAddition(GetSkillRow(skill), attribute) / 100;
    level += share;
    factor += share;
  }
  factor += starPercent / 100;
  factor += stagePercent / 100;
  factor += equipShare;
  factor += bookShare;

  const std::int64_t modelId = growth.hero->intValue("hero_id");
  HeroStat stat;
  stat.level = base * (1 + level);
  stat.star = base * starPercent / 100;
  stat.stage = base * stagePercent / 100;
  stat.awake = GetHeroAwakeAddAttr(growth.hero, growth.heroData, attribute.id);
  stat.skin = GetHeroSkinTotalAttr(modelId, attribute.id);
  // Only the part is cut, while the total uses the full share. A base of 333 with 10% shows 33
  // here but adds 33.3 to the value.
  stat.equip = std::floor(base * equipShare);
  stat.book = std::floor(base * bookShare);
  stat.weapon = GetHeroWeaponAddAttr(modelId, growth.weaponLvl, attribute.id);
  // Awakening, skin and weapon attributes are flat amounts, added after the factor so that no
  // percentage raises them.
  stat.value = base * factor + stat.awake + stat.skin + stat.weapon;
  return stat;
}

// ---- What is added to them ----

double GetStarSkillShare(const Ref<ConfigRow>& hero, int star, const Attribute& attribute) {
  const std::int64_t id = hero->intValue("skill3_id");
  if (id <= 0 || star < hero->intValue("skill3_unlock_star")) return 0;
  const auto starRow = TD.getTable("ct_hero_star").row(hero->intValue("quality"), star);
  if (!starRow) return 0;
  return GetAddition(GetSkillRow({id, starRow->int32Value("skill3_level")}), attribute) / 100;
}

double GetStarSkillAdd(double base, const Ref<ConfigRow>& hero, int star, const Attribute& attribute, bool isRounding) {
  return Floor(base * GetStarSkillShare(hero, star, attribute), isRounding);
}

// Weapon skills are always whole numbers.
double GetExtra(double base, const Ref<ConfigRow>& hero, int star, int weaponLvl, const Attribute& attribute,
                bool isRounding) {
  double extra = base * (attribute.getSkinPercent() / 100);
  extra += GetVipBuffValue(base, attribute.vipBuff, GetVipLevel());
  extra += GetStarSkillAdd(base, hero, star, attribute, isRounding);
  extra += GetHeroWeaponSkillAdd(base, hero->intValue("hero_id"), weaponLvl, attribute.weaponSkill);
  return extra;
}

double GetExtraHp(double base, const Ref<ConfigRow>& hero, int star, int weaponLvl, bool isRounding) {
  // The flag works twice, on the star skill and on the sum. When cutting, 10.6 from skins and 5.7
  // from the star skill give 10.6 + 5 = 15.6 and so 15, not 16.
  return Floor(GetExtra(base, hero, star, weaponLvl, kHp, isRounding), isRounding);
}
double GetExtraAttack(double base, const Ref<ConfigRow>& hero, int star, int weaponLvl) {
  // The false cuts only the star skill's part; the sum keeps its fraction, because attack is cut
  // later, when it becomes damage per second.
  return GetExtra(base, hero, star, weaponLvl, kAtk, false);
}

// ---- The power of skills ----

// By skill and level: the power of the skill's levels up to that one, added up.
using SkillPowers = std::unordered_map<std::int64_t, std::vector<std::int64_t>>;

// The vectors are indexed by level, with index 0 left at 0. Powers of 5, 7 and 9 for levels 1 to 3
// become 0, 5, 12, 21. A level without a row adds nothing, and of two rows for the same level the
// later one counts.
SkillPowers SumSkillPowers(const ConfigTable& table) {
  SkillPowers sums;
  for (const auto& row : table.m_rows) {
    const std::int64_t level = row->intValue("level");
    // The level becomes a vector index, so a negative one would be out of range and a huge one
    // would allocate that much memory.
    if (level < 1 || level > 10'000) continue;
    auto& powers = sums[row->intValue("id")];
    if (std::ssize(powers) <= level) powers.resize(level + 1);
    powers[level] = row->intValue("power");
  }
  // Summing waits until all rows are in, so the order of the rows in the table doesn't matter.
  for (auto& [skill, powers] : sums) std::partial_sum(powers.begin(), powers.end(), powers.begin());
  return sums;
}

double GetSkillPower(const SkillState& skill) {
  if (skill.id <= 0 || skill.level <= 0) return 0;
  const auto& sums = TD.getTable("ct_hero_skill_level").Derived(SumSkillPowers);
  const auto found = sums.find(skill.id);
  if (found == sums.end()) return 0;
  // A level above the highest configured one counts as the highest: with rows up to level 3, level
  // 5 reads index 3. The vector is never empty here, since each one was resized for a level of at
  // least 1.
  return static_cast<double>(found->second[std::min<std::size_t>(skill.level, found->second.size() - 1)]);
}

double GetFight(const ConfigRow& hero, double hp, double attack) {
  return hp * hero.doubleValue("hp_para") + attack * hero.doubleValue("atk_para");
}

}  // namespace

// ---- Hit points ----

HeroStat GetHeroHpValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth, const Ref<HeroRecord>& heroData,
                        int weaponLvl, bool isRounding) {
  // The temporary GrowthRows lives until GetBase returns, which is long enough for the references
  // inside it.
  HeroStat hp = GetBase({heroConfig, growth, heroData, weaponLvl}, kHp);
  // These three parts are cut whatever isRounding says; the flag decides about the total only.
  for (double* part : {&hp.level, &hp.star, &hp.stage}) *part = std::floor(*part);
  hp.value = Floor(hp.value, isRounding);
  return hp;
}

double GetHeroSkillAddHp(double baseHp, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth, bool isRounding) {
  return GetStarSkillAdd(baseHp, heroConfig, growth.star, kHp, isRounding);
}

// The record isn't known here, so the weapon skills of an owned hero count only if the caller
// passes his weapon level.
double GetHeroExtraHpValue(double baseHp, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth, int weaponLvl,
                           bool isRounding) {
  return GetExtraHp(baseHp, heroConfig, growth.star, weaponLvl, isRounding);
}

std::int64_t GetHeroTotalHpValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                 const Ref<HeroRecord>& heroData, int weaponLvl) {
  // Base and extra are each cut before they are added, so the total equals the sum of
  // GetHeroHpValue and GetHeroExtraHpValue with their default rounding.
  const double base = GetHeroHpValue(heroConfig, growth, heroData, weaponLvl).value;
  return ToCount(base + GetExtraHp(base, heroConfig, growth.star, weaponLvl, false));
}

// ---- Attack, and damage per second ----

HeroStat GetHeroBaseAttack(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth, const Ref<HeroRecord>& heroData,
                           int weaponLvl) {
  return GetBase({heroConfig, growth, heroData, weaponLvl}, kAtk);
}

double GetHeroSkillAddAtk(double baseAtk, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth, bool isRounding) {
  return GetStarSkillAdd(baseAtk, heroConfig, growth.star, kAtk, isRounding);
}

HeroExtraAttack GetHeroExtraAttackValue(double baseAtk, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                        int weaponLvl) {
  // skinPart repeats the first summand of GetExtra and is already contained in value, so the two
  // must not be added.
  return {GetExtraAttack(baseAtk, heroConfig, growth.star, weaponLvl), baseAtk * GetHeroSkinAddAtkPro() / 100};
}

double GetHeroTotalAttackValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                               const Ref<HeroRecord>& heroData, int weaponLvl) {
  const double base = GetHeroBaseAttack(heroConfig, growth, heroData, weaponLvl).value;
  return base + GetExtraAttack(base, heroConfig, growth.star, weaponLvl);
}

// Attack times hits, divided by the cooldown: 100 attack with an atk_count of 3 and a true_cd of
// 1.7 gives 176.47 and so 176. A cooldown of 0 or less gives 0 instead of a division by zero.
double AtkChangeToSecondAtk(const Ref<ConfigRow>& heroConfig, double atk) {
  const double cooldown = heroConfig->doubleValue("true_cd");
  return cooldown > 0 ? std::floor(atk * static_cast<double>(heroConfig->intValue("atk_count")) / cooldown) : 0;
}

HeroStat GetHeroSecondAtkValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                               const Ref<HeroRecord>& heroData, int weaponLvl) {
  HeroStat attack = GetHeroBaseAttack(heroConfig, growth, heroData, weaponLvl);
  // Each part is converted and cut on its own, so together they can come to less than the
  // converted total.
  for (double* part : {&attack.value, &attack.level, &attack.star, &attack.stage, &attack.friendship, &attack.awake,
                       &attack.skin, &attack.equip, &attack.book, &attack.weapon}) {
    *part = AtkChangeToSecondAtk(heroConfig, *part);
  }
  return attack;
}

HeroExtraAttack GetHeroExtraSecondAtkValue(double baseAtk, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                           int weaponLvl) {
  const HeroExtraAttack extra = GetHeroExtraAttackValue(baseAtk, heroConfig, growth, weaponLvl);
  return {AtkChangeToSecondAtk(heroConfig, extra.value), AtkChangeToSecondAtk(heroConfig, extra.skinPart)};
}

double GetHeroTotalSecondAtk(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                             const Ref<HeroRecord>& heroData, int weaponLvl) {
  const double base = GetHeroBaseAttack(heroConfig, growth, heroData, weaponLvl).value;
  // Converted separately so that the total matches the base and extra values shown beside it. With
  // one hit per 2 seconds, 101 and 11 give 50 + 5 = 55, although 112 in one go would give 56.
  return AtkChangeToSecondAtk(heroConfig, base) +
         AtkChangeToSecondAtk(heroConfig, GetExtraAttack(base, heroConfig, growth.star, weaponLvl));
}

// Growth and bonuses are left out: a configured attack of 200 at 150 percent converts 300.
double GetHeroSecondAtkValueByPro(const Ref<ConfigRow>& heroConfig, double percent) {
  return AtkChangeToSecondAtk(heroConfig, static_cast<double>(heroConfig->intValue("atk")) * percent / 100);
}

// ---- Power ----

std::int64_t GetHeroFightValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                               const Ref<HeroRecord>& heroData, int weaponLvl) {
  // Built once for both attributes, so the rows and the equipment are looked up a single time. Its
  // skills and equipment power are needed again below.
  const GrowthRows rows(heroConfig, growth, heroData, weaponLvl);
  const double baseHp = GetBase(rows, kHp).value, baseAttack = GetBase(rows, kAtk).value;
  // Passing true keeps the fraction of the extra hit points; the power is rounded up only once, at
  // the end.
  const double hp = baseHp + GetExtraHp(baseHp, heroConfig, growth.star, weaponLvl, true);
  const double attack = baseAttack + GetExtraAttack(baseAttack, heroConfig, growth.star, weaponLvl);
  double fight = GetFight(*heroConfig, hp, attack);
  // Only the two level skills bring power of their own. The star skill counts through the hit
  // points and attack that it adds.
  for (const SkillState& skill : rows.skills) fight += GetSkillPower(skill);
  fight += static_cast<double>(GetHeroAwakeAddFight(heroConfig, heroData) + rows.equip.power);
  return static_cast<std::int64_t>(RoundUp(fight));
}

std::int64_t GetHeroFight(const Ref<HeroRecord>& hero) {
  const auto model = TD.getTable("ct_hero").row(hero->modelId);
  // No weapon level is passed, so the weapon counts with its attributes from the record but not
  // with its skills.
  return model ? GetHeroFightValue(model, hero->GetGrowth(), hero) : 0;
}

// Hit points and attack are taken as given, already final. Only the power of the two level skills
// is added, at the levels that the hero's level row gives them.
std::int64_t GetEnemyHeroFightValue(const Ref<ConfigRow>& heroConfig, const EnemyHeroStats& data) {
  const auto levelRow = TD.getTable("ct_hero_level").row(heroConfig->intValue("quality"), data.level);
  double fight = GetFight(*heroConfig, data.hp, data.attack);
  for (const LevelSkill& skill : kLevelSkills) {
    fight += GetSkillPower(GetSkill(*heroConfig, levelRow, data.level, skill));
  }
  return static_cast<std::int64_t>(RoundUp(fight));
}

// ---- What the stars of the player's frames and skins add ----

double GetCitySkinAddHpPro() { return GetSkinBuff("hero_hp"); }
double GetHeroSkinAddAtkPro() { return GetSkinBuff("hero_atk"); }
double GetSkinAddEliteHpPro() { return GetSkinBuff("elite_hp"); }
double GetSkinAddEliteAtkPro() { return GetSkinBuff("elite_atk"); }
double GetSkinAddBuildingHpPro() { return GetSkinBuff("building_hp"); }
double GetSkinAddBuildingAtkPro() { return GetSkinBuff("building_atk"); }
double GetSkinAddArmyHpPro() { return GetSkinBuff("troop_hp"); }
double GetSkinAddArmyAtkPro() { return GetSkinBuff("troop_atk"); }

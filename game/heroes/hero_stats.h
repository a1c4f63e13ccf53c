// What a hero is worth: hit points, attack, caps, skills.
//
// The formulas take the hero's row of ct_hero and the growth to compute for. With the record of an owned hero they
// include what he wears; without one they give the values of a model that the player is looking at. A weapon level of 0
// means no weapon. isRounding: the caller rounds, so the fraction stays; it is cut off otherwise. Other results keep
// their fractions unless stated otherwise.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/heroes/data_hero.h"

// A base value and where it comes from. The parts don't add up: each is computed, and some are rounded, on its own.
struct HeroStat {
  double value = 0;
  double level = 0;  // with the model's configured value
  double star = 0;
  double stage = 0;
  double friendship = 0;  // always 0
  double awake = 0;
  double skin = 0;
  double equip = 0;
  double book = 0;
  double weapon = 0;
};

// ---- Hit points ----

HeroStat GetHeroHpValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                        const Ref<HeroRecord>& heroData = {}, int weaponLvl = 0, bool isRounding = false);
// What the star skill adds to a base value.
double GetHeroSkillAddHp(double baseHp, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                         bool isRounding = false);
// What player skins, VIP level, star skill and weapon skills add to a base value.
double GetHeroExtraHpValue(double baseHp, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth, int weaponLvl = 0,
                           bool isRounding = false);
std::int64_t GetHeroTotalHpValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                 const Ref<HeroRecord>& heroData = {}, int weaponLvl = 0);

// ---- Attack, and damage per second ----

struct HeroExtraAttack {
  double value = 0;
  double skinPart = 0;  // of it, from the player's skins
};

HeroStat GetHeroBaseAttack(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                           const Ref<HeroRecord>& heroData = {}, int weaponLvl = 0);
double GetHeroSkillAddAtk(double baseAtk, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                          bool isRounding = false);
// What player skins, VIP level, star skill and weapon skills add to a base value.
HeroExtraAttack GetHeroExtraAttackValue(double baseAtk, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                        int weaponLvl = 0);
double GetHeroTotalAttackValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                               const Ref<HeroRecord>& heroData = {}, int weaponLvl = 0);

// Whole numbers: an attack becomes damage per second.
double AtkChangeToSecondAtk(const Ref<ConfigRow>& heroConfig, double atk);
HeroStat GetHeroSecondAtkValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                               const Ref<HeroRecord>& heroData = {}, int weaponLvl = 0);
HeroExtraAttack GetHeroExtraSecondAtkValue(double baseAtk, const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                           int weaponLvl = 0);
double GetHeroTotalSecondAtk(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                             const Ref<HeroRecord>& heroData = {}, int weaponLvl = 0);

// ---- Power ----

// A whole number. Without weaponLvl, the weapon's skills don't count.
std::int64_t GetHeroFightValue(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                               const Ref<HeroRecord>& heroData = {}, int weaponLvl = 0);

std::int64_t GetHeroFight(const Ref<HeroRecord>& hero);  // of an owned one as he is; 0 for a model without a row

// For a hero of whom only this is known, so without any bonus.
struct EnemyHeroStats {
  double hp = 0, attack = 0;
  int level = 1;
};
std::int64_t GetEnemyHeroFightValue(const Ref<ConfigRow>& heroConfig, const EnemyHeroStats& data);

struct HeroFight {
  Ref<HeroRecord> heroData;
  std::int64_t fight = 0;
};
// The strongest owned hero of a model; empty when none is owned.
std::optional<HeroFight> GetHeroMaxFightByHeroId(std::int64_t modelId);

// ---- What the stars of the player's frames and skins add to everything that he has, in percent ----

double GetCitySkinAddHpPro();  // to heroes
double GetHeroSkinAddAtkPro();
double GetSkinAddEliteHpPro();
double GetSkinAddEliteAtkPro();
double GetSkinAddBuildingHpPro();
double GetSkinAddBuildingAtkPro();
double GetSkinAddArmyHpPro();
double GetSkinAddArmyAtkPro();

// ---- Caps, by hero quality (1 to 6) ----

int GetHeroMaxStar();
int GetHeroLimitLevel(int quality);  // at the present headquarters level
int GetHeroLimitStage(int quality);
int GetHeroMaxLevel(int quality);  // at the highest one
int GetHeroMaxStage(int quality);

// ---- Skills ----

struct HeroSkillEntry {
  int skillIdx = 0;  // 1 to 3
  std::int64_t skillId = 0;
  int skillLevel = 1;
  bool isUnlock = false;
  std::optional<int> unlockLevel, unlockStar;  // absent for the awakening skill
  bool isAwakeSkill = false;
};

// Up to four: the model's skills, and the awakening skill when it has one.
std::vector<HeroSkillEntry> GetHeroShowSkills(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                              const Ref<HeroRecord>& heroData = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

double GetHeroSecondAtkValueByPro(const Ref<ConfigRow>& heroConfig, double percent);  // of the configured attack

// Caps at the next headquarters level, by hero quality.
int GetHeroNextLimitLevel(int quality);
int GetHeroNextLimitStage(int quality);

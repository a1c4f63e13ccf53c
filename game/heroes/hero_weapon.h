// The exclusive weapons that some models have. A hero may use his from a certain star on; it is unlocked at level 1 and
// raised with fragments. It adds attributes, skills and levels of the first skill, and changes the default look.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/heroes/data_hero.h"

// ---- Who has one ----

bool IsHeroWeapon(std::int64_t modelId, std::optional<int> star);      // usable at that star
bool IsHeroWeapon2(std::int64_t modelId);                              // at some star
int GetHeroWeaponUnlockLevel(std::int64_t modelId);                    // that star; -1: the model has no weapon
std::map<int, Ref<ConfigRow>> GetHeroWeaponCfg(std::int64_t modelId);  // by weapon level; empty without a weapon

// ---- What it gives at a level; nothing at level 0 ----

double GetHeroWeaponAddAttr(std::int64_t modelId, int weaponLvl, std::int64_t attrId);
// What the weapon's skills add to a base value of "hp" or "atk".
double GetHeroWeaponSkillAdd(double baseValue, std::int64_t modelId, int weaponLvl, const std::string& addType,
                             bool isRounding = false);
const std::vector<std::int64_t>& GetHeroWeaponSkills(const ConfigRow& level);  // of a row by level: the unlocked ones
int GetHeroWeaponUpSkill(std::int64_t skillId, std::int64_t modelId, int weaponLvl);  // levels added to the skill
int GetHeroWeaponUnlockSkill(std::int64_t skillId, std::int64_t modelId);  // the weapon level that brings it; 0: none
// A picture or an animation of the weapon's level; the fallback without one.
std::string GetHeroWeaponRes(int weaponLvl, std::int64_t modelId, const std::string& column,
                             const std::string& fallback);

// ---- Red points ----

// What the device remembers about a model: 1 its awakening or weapon has just become available, 2 the player has seen
// that. The hero's window writes the 2 under the key.
std::string GetHeroAwakeFirstUnlockKey(std::int64_t modelId);
std::string GetHeroWeaponFirstUnlockKey(std::int64_t modelId);
int GetHeroAwakeFirstUnlockState(std::int64_t modelId);
int GetHeroWeaponFirstUnlockState(std::int64_t modelId);
void UpdatetHeroAwakeFirstUnlockState(std::int64_t modelId, int star);  // a hero has reached the star
void UpdatetHeroWeaponFirstUnlockState(std::int64_t modelId, int star);

bool IsShowHeroWeaponRed(std::int64_t modelId);  // new, or the fragments suffice for the next level

// ---- The request ----

// Unlocks the weapon or raises it by a level: with its own fragments (upType 1), or with universal ones in place of
// those that are missing (2). They are booked. When there are too few, the ways to get more open.
void RequestHeroWeaponUp(const Ref<HeroRecord>& heroData, int upType);

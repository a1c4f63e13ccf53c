// Hero skins and exclusive weapons: their config, what they add, and how a hero looks in them.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/heroes/data_hero.h"

// ---- Skins ----

Ref<ConfigRow> GetHeroSkinCfgById(std::int64_t skinId);
// The skins of a model in their order, its default look first. Without a model all skins, in no order.
const std::vector<Ref<ConfigRow>>& GetHeroSkinCfgsById(std::int64_t modelId = 0);
const std::vector<Ref<ConfigRow>>& GetSkinLevelCfg(std::int64_t skinId);  // from level 1 up
bool IsHeroHaveSKin(std::int64_t modelId);                                // more than one

// The worn skin; 0 without a hero, or when its model has no skins.
std::int64_t GetHeroCurSkinId(const Ref<HeroRecord>& heroData);
std::int64_t GetHeroCurSkinId(std::int64_t skinId, std::int64_t modelId);  // for the heroes of other players
std::string GetHeroSkinAni(const Ref<HeroRecord>& heroData);               // an animation file, with its extension

// A line in a list of attributes.
struct AttrDisplayEntry {
  std::int64_t attrId = 0;
  std::string title, valueStr;
  std::string param;  // the army group that it is for; empty for the hero itself
};

std::vector<AttrDisplayEntry> GetHeroCurSkinAttr(const Ref<ConfigRow>& skinCfg, int level);

// ---- Exclusive weapons ----

std::map<int, Ref<ConfigRow>> GetHeroWeaponCfg(std::int64_t modelId);  // by weapon level; empty without a weapon
// What the weapon's skills add to a base value of "hp" or "atk".
double GetHeroWeaponSkillAdd(double baseValue, std::int64_t modelId, int weaponLvl, const std::string& addType,
                             bool isRounding = false);
int GetHeroWeaponUpSkill(std::int64_t skillId, std::int64_t modelId, int weaponLvl);  // levels added to the skill
int GetHeroWeaponUnlockSkill(std::int64_t skillId, std::int64_t modelId);             // weapon level that brings it

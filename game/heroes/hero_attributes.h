// What a hero gains beyond level, star and stage: equipment, awakening, friendships.
//
// Without a record, the awakening and friendships of a fully grown hero count, but no equipment.
#pragma once

#include <cstdint>
#include <map>

#include "game/heroes/data_hero.h"

inline constexpr std::int64_t kHeroHpAttr = 1093, kHeroAtkAttr = 1094;  // in all lists of attributes

// What a row adds to an attribute, by its columns attribute_type and attribute_value.
double GetListedAttr(const ConfigRow& row, std::int64_t attrId);

// ---- Equipment ----

struct HeroEquipAddition {
  Ref<ConfigRow> additionCfg;  // of ct_hero_equipment_addition
  int buffNum = 0;             // how often it is worn
};
struct HeroEquipAttr {
  double percent = 0;
  std::map<std::int64_t, HeroEquipAddition> additions;  // all of them, also those for other attributes
};
HeroEquipAttr GetHeroEquipAddAttr(const Ref<HeroRecord>& heroData, std::int64_t attrId);
// The lowest quality, 1 to 6, among the pieces in the six slots; 0 when a slot is empty. The resonances from 1 to that
// level apply to the hero.
int GetHeroEquipResonanceLevel(const Ref<HeroRecord>& heroData);

// Everything that the formulas need from the equipment.
struct HeroEquipSum {
  double hp = 0, atk = 0;  // percent
  std::int64_t power = 0;
};
HeroEquipSum GetHeroEquipSum(const Ref<HeroRecord>& heroData);

// ---- Awakening: counts from the model's awake_star on, and only for heroes that are in the store ----

// The model's rows of ct_hero_awake by type (1 to 3: talent lines, 4: the skill) and level.
const std::map<int, std::map<int, Ref<ConfigRow>>>& GetHeroAwakeCfg(const Ref<ConfigRow>& heroConfig);
double GetHeroAwakeAddAttr(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData, std::int64_t attrId);
std::int64_t GetHeroAwakeAddFight(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::int64_t GetHeroEquipAddPower(const Ref<HeroRecord>& heroData);

// What a hero's friendships add. The stats don't count them.
double GetHeroFriendshipAddAttr(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData, int attrType);

// What a piece of equipment adds to the hit points and the attack of its hero, in percent of the hero's base.
//
// It grows with the level and with the gears: rows of ct_hero_equipment_gear_addition, of which higher ones are better.
// Anything missing from config adds nothing.
#pragma once

#include <optional>

#include "host/ref.h"

class ConfigRow;
struct HeroEquipRecord;

// What such a piece can reach at the level asked for.
struct EquipAttrRange {
  double minHp = 0, maxHp = 0, minAtk = 0, maxAtk = 0;
};

struct EquipBaseAttrInfo : EquipAttrRange {  // at level 1, with the lowest and the highest gear
  Ref<ConfigRow> curHpGearCfg, curAtkGearCfg;
  double curHp = 0, curAtk = 0;      // of the piece
  double hpRaise = 0, atkRaise = 0;  // a level
};

// Without a level, that of the piece counts. A forged piece may have higher gears.
EquipBaseAttrInfo GetEquipBaseAttrValue(const HeroEquipRecord& equip, std::optional<int> level = {},
                                        bool isForge = false);

// Only curHp and curAtk of that, for callers that need many pieces.
struct EquipAttrValue {
  double hp = 0, atk = 0;
};
EquipAttrValue GetEquipCurAttrValue(const HeroEquipRecord& equip);

// How many gears forging can add to both; empty when such a piece can't be forged.
struct EquipForgeSteps {
  int least = 0, greatest = 0;
};
std::optional<EquipForgeSteps> GetEquipForgeSteps(const HeroEquipRecord& equip);

// The range that forging can reach. The second function only counts the results with that quality.
EquipAttrRange GetEquipAfterForgeAttrValue(const HeroEquipRecord& equip, int level = 1);
EquipAttrRange GetEquipForgeBaseAttrValue(const HeroEquipRecord& equip, int quality, int level = 1);

/*
 * Computes the hp and atk of a piece from the configuration tables: its present values, the span
 * between the lowest and highest gears, and what forging can reach. The public functions differ in
 * which gears and level they put in; the formula itself sits in Kind, and GetRange applies it to
 * both ends of a span. Nothing is stored, and the piece is only read.
 */
#include "game/equip/equip_attributes.h"

#include <algorithm>

#include "game/common/localization.h"
#include "game/equip/data_equip.h"
#include "host/config_table.h"

namespace {

// A missing row reads as 0, so a missing gear leaves the basic value unchanged and a missing kind
// makes the whole value 0.
double Read(const Ref<ConfigRow>& row, const char* column) { return row ? row->doubleValue(column) : 0; }

// One of the two attributes: its columns in ct_hero_equipment, and the same with "_addition" in the table of the gears.
struct Attribute {
  const char *init, *raise, *initAddition, *raiseAddition;
};
constexpr Attribute kHp{"hp_init", "hp_raise", "hp_init_addition", "hp_raise_addition"};
constexpr Attribute kAtk{"atk_init", "atk_raise", "atk_init_addition", "atk_raise_addition"};

// Looks up the row of the piece once and uses it for all values computed from it.
struct Kind {
  explicit Kind(const HeroEquipRecord& equip) : row(TD.getTable("ct_hero_equipment").row(equip.cfgId)) {}

  double GetRaise(const Attribute& attribute, const Ref<ConfigRow>& gear) const {
    return Read(row, attribute.raise) * (1 + Read(gear, attribute.raiseAddition));
  }
  // An init of 100 with an addition of 0.2 gives 120 at level 1. A raise of 10 with an addition of
  // 0.5 gives 15 a level, so level 4 has 120 + 3 * 15 = 165.
  double GetValue(const Attribute& attribute, const Ref<ConfigRow>& gear, int level) const {
    const double value = Read(row, attribute.init) * (1 + Read(gear, attribute.initAddition));
    return level > 1 ? value + GetRaise(attribute, gear) * (level - 1) : value;
  }

  Ref<ConfigRow> row;
};

// The lowest and the highest of some numbers.
struct Span {
  // Both are empty until the first Add, which sets them to the same number.
  std::optional<int> low, high;

  void Add(int number) {
    low = std::min(low.value_or(number), number);
    high = std::max(high.value_or(number), number);
  }
};

// Only the two end gears are evaluated, so the result is a true range as long as values rise with
// the gear. An empty span gives 0 at both ends.
EquipAttrRange GetRange(const HeroEquipRecord& equip, const Span& hpGears, const Span& atkGears, int level) {
  const Kind kind(equip);
  const auto value = [&](const Attribute& attribute, const std::optional<int>& gear) {
    return gear ? kind.GetValue(attribute, GetEquipGearCfg(*gear), level) : 0;
  };
  return {value(kHp, hpGears.low), value(kHp, hpGears.high), value(kAtk, atkGears.low), value(kAtk, atkGears.high)};
}

}  // namespace

EquipBaseAttrInfo GetEquipBaseAttrValue(const HeroEquipRecord& equip, std::optional<int> level, bool isForge) {
  constexpr int kLowest = 1, kHighestForged = 29;
  const Kind kind(equip);
  const int highest = isForge ? kHighestForged : kHighestGear, reached = level.value_or(equip.lvl);
  // The range is for level 1, while the present values below are for the level asked for, or the
  // piece's own if none is given.
  EquipBaseAttrInfo info{GetRange(equip, {kLowest, highest}, {kLowest, highest}, 1)};
  info.curHpGearCfg = GetEquipGearCfg(equip.hpGear);
  info.curAtkGearCfg = GetEquipGearCfg(equip.atkGear);
  info.curHp = kind.GetValue(kHp, info.curHpGearCfg, reached);
  info.curAtk = kind.GetValue(kAtk, info.curAtkGearCfg, reached);
  info.hpRaise = kind.GetRaise(kHp, info.curHpGearCfg);
  info.atkRaise = kind.GetRaise(kAtk, info.curAtkGearCfg);
  return info;
}

EquipAttrValue GetEquipCurAttrValue(const HeroEquipRecord& equip) {
  const Kind kind(equip);
  return {kind.GetValue(kHp, GetEquipGearCfg(equip.hpGear), equip.lvl),
          kind.GetValue(kAtk, GetEquipGearCfg(equip.atkGear), equip.lvl)};
}

std::optional<EquipForgeSteps> GetEquipForgeSteps(const HeroEquipRecord& equip) {
  // The weights depend on total gear: a piece with 18 reads the column "gear_weight_18". Steps
  // without a weight above 0 are left out.
  const std::string weight = "gear_weight_" + ToText(equip.totalGear);
  Span steps;
  for (const auto& row : TD.getTable("ct_hero_equipment_forge").m_rows) {
    if (row->intValue(weight) > 0) steps.Add(row->int32Value("gear_add"));
  }
  return steps.low ? std::optional(EquipForgeSteps{*steps.low, *steps.high}) : std::nullopt;
}

EquipAttrRange GetEquipAfterForgeAttrValue(const HeroEquipRecord& equip, int level) {
  const auto steps = GetEquipForgeSteps(equip);
  if (!steps) return {};
  const auto [least, greatest] = *steps;
  // With a gear of 10 and steps from 1 to 3, the range runs from gear 11 to gear 13.
  return GetRange(
      equip, {equip.hpGear + least, equip.hpGear + greatest}, {equip.atkGear + least, equip.atkGear + greatest}, level);
}

EquipAttrRange GetEquipForgeBaseAttrValue(const HeroEquipRecord& equip, int quality, int level) {
  Span hpGears, atkGears;
  for (const auto& row : TD.getTable("ct_hero_equipment_gear_addition").rowsInt("quality", quality)) {
    const int gear = row->int32Value("id");
    // Gears below the present one are left out. At an hp gear of 12, a quality with gears 10 to 14
    // gives 12 to 14; if none is left, the values are 0.
    if (gear >= equip.hpGear) hpGears.Add(gear);
    if (gear >= equip.atkGear) atkGears.Add(gear);
  }
  return GetRange(equip, hpGears, atkGears, level);
}

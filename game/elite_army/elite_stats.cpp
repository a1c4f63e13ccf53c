// What elite armies are worth (game/elite_army/data_elite_army.h). Keep the order of sums and roundings: the server
// calculates in the same way.
#include <algorithm>
#include <cmath>

#include "game/activity/data_activity.h"
#include "game/battle/battle_entities.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_components.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

using namespace ENUM_INFOTIP_TYPE;

// These two buff types key every bonus source here, so the hero, VIP and component lookups for hit
// points or attack must be given the same constant.
constexpr int kAttack = ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_ATTACK, kHp = ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_HP;

using Percents = std::map<int, double>;  // by buff

// Healing counts as attack: both readings come from the "atk" column and take the attack buff.
bool IsAttackKind(int infoId) {
  return infoId == INFO_ELITE_ARMY_PERSECOND_HEAL || infoId == INFO_ELITE_ARMY_PERSECOND_DAMAGE;
}

double Round(double value, bool isRounding) { return isRounding ? RoundUp(value) : value; }

// The rows that describe an elite army at a level.
struct EliteRows {
  // A row that the tables lack is null, so callers check the rows they use before reading a
  // column.
  Ref<ConfigRow> unit, model, common;
};

// The entity's ID depends on the player's nation, so one elite ID leads to different rows for
// different nations. The unit row holds for all levels, while the other two are looked up by
// level.
EliteRows FindRows(std::int64_t eliteId, int level) {
  const int nation = DataPlayer.GetNationType();
  const std::string entity = GetEntityId(eliteId, nation);
  return {.unit = TD.getTable("ct_entity_elite_unit").row(entity),
          .model = GetEntityDataModel(eliteId, nation, level),
          .common = TD.getTable("ct_entity_level_common").row(entity, level)};
}

// What the player adds to a base value: the worn skins, the VIP level, the components.
double GetBonus(double base, int buff, const Percents& components) {
  // Each share is taken from the same base, so the sources add up and don't compound. With a base
  // of 1000, a skin of 5 percent, 30 from the VIP level and components of 12 percent, the result
  // is 50 + 30 + 120 = 200. Only the skin and VIP shares are held at zero or above.
  const double skin = base * (buff == kHp ? GetSkinAddEliteHpPro() : GetSkinAddEliteAtkPro()) / 100;
  return std::max(skin, 0.0) + std::max(GetVipBuffValue(base, buff, GetVipLevel()), 0.0) +
         base * FindRecord(components, buff) / 100;
}

// The components' effects in battle, weighed against the power of hit points and of attack.
double GetSpecialPower(double hpPower, double attackPower, const Percents& percents) {
  // Each effect takes its percentage of one of the two powers, then its weight. With an attack
  // power of 4000 and buff 1121 at 10 percent, it adds 4000 * 10 / 100 * 0.25 = 100.
  constexpr struct {
    int buff;
    bool isOfHp;
    double weight;
  } kEffects[] = {{1119, true, 1},     {1120, false, 1},    {1121, false, 0.25},
                  {1122, false, 0.25}, {1124, false, 0.25}, {1123, true, 0.47}};
  double power = 0;
  for (const auto& [buff, isOfHp, weight] : kEffects) {
    power += (isOfHp ? hpPower : attackPower) * FindRecord(percents, buff) / 100 * weight;
  }
  return power;
}

// Expects the model and common rows to be present; GetEliteArmyDataByInfoIndex has returned before
// this point if one is missing.
double GetPower(const EliteRows& rows, bool isUnlock) {
  const Percents components = GetComponentTotalAddAttr();
  double hp = rows.common->doubleValue("hp"), attack = rows.common->doubleValue("atk");
  // The collection value raises the base before GetBonus takes its percentages. With 1000 hit
  // points, 100 from the collection and components of 10 percent alone, the sum is 1100 + 110 =
  // 1210; the other order would give 1200.
  hp += GetHeroCollectionValue(hp, kHp);
  attack += GetHeroCollectionValue(attack, kAttack);
  // The flag decides only about these direct bonuses. The components' special power below is added
  // in both cases.
  if (isUnlock) {
    hp += GetBonus(hp, kHp, components);
    attack += GetBonus(attack, kAttack, components);
  }
  const double hpPower = hp * rows.model->doubleValue("hp_para");
  // A negative attack or factor still adds to the power instead of lowering it.
  const double attackPower = std::abs(attack * rows.model->doubleValue("atk_para"));
  // This is the only rounding in the sum; rounding the parts earlier could change the result.
  return RoundUp(hpPower + attackPower + GetSpecialPower(hpPower, attackPower, components));
}

// Keeps the order of GetPower: the collection first, then the other bonuses on the raised base.
double GetTotal(double base, int buff, bool isCollection) {
  if (isCollection) base += GetHeroCollectionValue(base, buff);
  return base + GetBonus(base, buff, GetComponentTotalAddAttr());
}

}  // namespace

// Tells how many of the army fit into its building, both taken from their rows of level 1. The
// division drops the remainder: 100 places at a size of 30 give 3. A missing row or a size of zero
// gives 0, which also avoids dividing by zero.
std::int64_t GetEliteArmyCount(std::int64_t eliteId) {
  const int nation = DataPlayer.GetNationType();
  const auto building = GetEntityDataModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY, nation, 1);
  const auto elite = GetEntityDataModel(eliteId, nation, 1);
  const std::int64_t size = elite ? elite->intValue("population") : 0;
  return building && size > 0 ? building->intValue("population") / size : 0;
}

// Spreads the hits of one attack cycle over its seconds. With an attack of 100, "whole" at 90 and
// "times" at 2, the cycle lasts 1.5 seconds and the value before RoundUp is 100 / 1.5 * 2, about
// 133.3.
double ExchangeEliteArmySecondDamage(std::int64_t eliteId, double attack) {
  constexpr double kTicks = 60;  // a second
  const auto unit = TD.getTable("ct_entity_elite_unit").row(GetEntityId(eliteId, DataPlayer.GetNationType()));
  const double cycle = unit ? unit->doubleValue("whole") / kTicks : 0;
  // A missing unit row leaves the cycle at 0, so this test also guards the pointer used in the
  // same line.
  return cycle > 0 ? RoundUp(attack / cycle * unit->doubleValue("times")) : 0;
}

double GetEliteArmyDataByInfoIndex(std::int64_t eliteId, int level, int infoId, bool isUnlock, bool isOnlyAtk) {
  const EliteRows rows = FindRows(eliteId, level);
  if (!rows.unit || !rows.model) return 0;
  // These readings don't need the common row, so they are answered even for a level that has none.
  switch (infoId) {
    case INFOTIP_UNIT_MOVESPEED: return rows.unit->doubleValue("speed");
    case INFOTIP_BULLET_FIRERANGE: return rows.unit->doubleValue("range_max");
    case INFOTIP_BULLET_FIRERANGE_MINI: return rows.unit->doubleValue("range_min");
    case INFOTIP_UNIT_PERSONSIZE: return static_cast<double>(rows.model->intValue("population"));
    default: break;
  }
  if (!rows.common) return 0;
  switch (infoId) {
    case INFO_ELITE_ARMY_HP: {
      // Here the base is rounded up before the collection value is taken from it, while GetPower
      // works with the unrounded column.
      const double hp = std::ceil(rows.common->doubleValue("hp"));
      return hp + GetHeroCollectionValue(hp, kHp);
    }
    case INFO_ELITE_ARMY_PERSECOND_DAMAGE:
    case INFO_ELITE_ARMY_PERSECOND_HEAL: {
      double attack = rows.common->doubleValue("atk");
      attack += GetHeroCollectionValue(attack, kAttack);
      // The bare attack stays unrounded; the value per second is rounded in the exchange.
      return isOnlyAtk ? attack : ExchangeEliteArmySecondDamage(eliteId, attack);
    }
    case INFO_BUILD_OR_ARMY_FIGHT: return GetPower(rows, isUnlock);
    default: return 0;
  }
}

// ---- With the player's bonuses ----

double GetEliteArmySkinHpAddition(double baseValue, bool isRounding) {
  return Round(baseValue * GetSkinAddEliteHpPro() / 100, isRounding);
}

double GetEliteArmySkinAtkAddition(double baseValue, bool isRounding) {
  return Round(baseValue * GetSkinAddEliteAtkPro() / 100, isRounding);
}

// Returns only what the VIP level adds, not the sum, and 0 for kinds other than hit points, damage
// and healing.
double GetInfoTrunBuffValue(double baseValue, int infoId) {
  if (infoId == INFO_ELITE_ARMY_HP) return GetVipBuffValue(baseValue, kHp, GetVipLevel());
  return IsAttackKind(infoId) ? GetVipBuffValue(baseValue, kAttack, GetVipLevel()) : 0;
}

// The equipment's bonuses are switched off.
double GetEliteArmyEquipAddition(double, int, bool) { return 0; }

// Returns the value with its additions, each calculated from the value passed in and never below
// zero. Other kinds come back unchanged.
double GetEliteArmyEquipBuffValue(int infoId, double value) {
  if (infoId != INFO_ELITE_ARMY_HP && !IsAttackKind(infoId)) return value;
  const double skin = IsAttackKind(infoId) ? GetEliteArmySkinAtkAddition(value) : 0;  // the panel adds that of the HP
  return value + std::max(skin, 0.0) + std::max(GetInfoTrunBuffValue(value, infoId), 0.0) +
         std::max(GetComponentAttrAdditionByAttrId(value, infoId), 0.0);
}

double GetEliteArmyTotalHp(double baseHp, bool isCollection) { return GetTotal(baseHp, kHp, isCollection); }
double GetEliteArmyTotalAtk(double baseAtk, bool isCollection) { return GetTotal(baseAtk, kAttack, isCollection); }

// ---- Power ----

double GetEliteArmyFight(std::int64_t eliteId, int level) {
  return GetEliteArmyDataByInfoIndex(eliteId, level, INFO_BUILD_OR_ARMY_FIGHT, GetEliteArmyIsUnlock(eliteId).isUnlock);
}

// Gives what one component adds to the power of all units of this army that fit into the building.
// The direct part is a percentage of the bare row values, while the special effects are weighed
// against the totals with the player's bonuses.
double GetOneComponentFightByEliteId(std::int64_t eliteId, const EliteComponentRecord& component, bool isRounding) {
  // An ID of 0 stands for no army, and a level of 0 for a slot without a component; neither adds
  // power.
  if (eliteId == 0 || component.level <= 0) return 0;
  const EliteRows rows = FindRows(eliteId, GetEliteArmyLevel(eliteId));
  if (!rows.model || !rows.common) return 0;
  const double hpPara = rows.model->doubleValue("hp_para"), atkPara = rows.model->doubleValue("atk_para");
  const double hp = rows.common->doubleValue("hp"), attack = rows.common->doubleValue("atk");

  Percents percents;
  const auto row = GetComponentCfg(component.pos, component.level);
  // If a type occurs twice, the later value replaces the earlier one.
  for (const auto& [type, value] : GetComponentAddAttr(row, GetComponentProgress(component))) percents[type] = value;

  // With 1000 hit points, 10 percent and a factor of 0.5, the first half of the sum is 50.
  const double direct =
      hp * FindRecord(percents, kHp) / 100 * hpPara + attack * FindRecord(percents, kAttack) / 100 * atkPara;
  const double special =
      GetSpecialPower(GetEliteArmyTotalHp(hp) * hpPara, GetEliteArmyTotalAtk(attack) * atkPara, percents);
  // The power of one unit is multiplied before the rounding, so a fraction per unit still counts.
  return Round((direct + special) * static_cast<double>(GetEliteArmyCount(eliteId)), isRounding);
}

double GetOneComponentFight(const EliteComponentRecord& component, bool isRounding) {
  // The component counts for both garrison armies, so an army that holds both places counts twice.
  const auto& [attacker, defender] = gEliteArmyData.eliteGarrison;
  return Round(GetOneComponentFightByEliteId(attacker, component) + GetOneComponentFightByEliteId(defender, component),
               isRounding);
}

double GetComponentTotalFight() {
  double total = 0;
  // Slots are numbered from 1. A slot without a record adds nothing.
  for (int pos = 1; pos <= kEliteComponents; ++pos) {
    if (const auto component = GetEliteArmyComponentDataByIdx(pos)) total += GetOneComponentFight(*component);
  }
  return RoundUp(total);
}

// ---- Skill descriptions ----

std::vector<NamedValue> GetEliteArmySkillDescParam(std::int64_t eliteId, int level, std::optional<int> nation) {
  const std::string entity = GetEntityId(eliteId, nation.value_or(DataPlayer.GetNationType()));
  std::vector<NamedValue> values;
  // Keeps names unique: a later value replaces an earlier one of the same name and stays at its
  // place in the list.
  const auto set = [&values](const std::string& name, std::variant<std::string, double> value) {
    const auto held = std::ranges::find(values, name, &NamedValue::name);
    if (held != values.end()) {
      held->value = std::move(value);
    } else {
      values.push_back({name, std::move(value)});
    }
  };
  if (const auto common = TD.getTable("ct_entity_level_common").row(entity, level)) {
    set("hp", common->doubleValue("hp"));
    set("atk", common->doubleValue("atk"));
  }
  // The last row before one that the level hasn't reached, in the table's order; its ID needn't be a level.
  Ref<ConfigRow> reached;
  // Asking for the table first matters because many entities may have none; the values collected
  // so far are then returned.
  if (!entity.empty() && TD.hasTable("ct_entity_level_" + entity)) {
    for (const auto& row : TD.getTable("ct_entity_level_" + entity).m_rows) {
      // Relies on rows in ascending order of level. With rows for levels 1, 5 and 10, level 7 gets
      // the row of level 5.
      if (row->intValue("level") > level) break;
      reached = row;
    }
  }
  if (!reached) return values;  // only some have skills with numbers of their own
  const auto& columns = TD.getTable("ct_entity_level_" + entity).columns().list;
  // The first column is left out. The others go in under their column names, so a column called
  // "hp" or "atk" replaces the common value.
  for (std::size_t i = 1; i < columns.size(); ++i) {
    const auto& [column, kind] = columns[i];
    set(column,
        kind == "string" ? std::variant<std::string, double>(reached->strValue(column)) : reached->doubleValue(column));
  }
  return values;
}

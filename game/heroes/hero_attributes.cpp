/*
 * Adds up what equipment, awakening and friendships give a hero. Two visitors do most of the work:
 * ForEachWorn walks the worn pieces, their additions and then the resonances, and ForEachAwakeNode
 * walks the reached awakening nodes, while the sums built on them differ in what their callbacks
 * add. Parsed buffs are obtained through Derived of their config tables, and awakening rows are
 * kept in gHeroData.awakeCfgCache.
 */
#include "game/heroes/hero_attributes.h"

#include <algorithm>
#include <string>
#include <unordered_map>

#include "game/common/stringutils.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/heroes/friendships.h"
#include "host/config_table.h"

namespace {

// "1093,0|1094,0" gives the first numbers, as does a plain list.
std::vector<double> SplitFirstNumbers(const std::string& text) {
  std::vector<double> numbers;
  // An entry that isn't a number becomes 0 instead of being left out, so that the positions in the
  // two lists that GetListedAttr pairs still match.
  for (const std::string& entry : split(text, "|")) numbers.push_back(ToNumber(split(entry, ",")[0]).value_or(0));
  return numbers;
}

// "1093,0": an attribute or type, and the kind of its value or the value itself.
struct TypeAndValue {
  std::int64_t type = 0;
  double value = 0;
};
TypeAndValue ReadTypeAndValue(const std::string& text) {
  const std::vector<std::string> parts = split(text, ",");
  return {ToWholeNumber(parts[0]).value_or(0), parts.size() > 1 ? ToNumber(parts[1]).value_or(0) : 0};
}

// ---- Equipment ----

constexpr int kQualities = 6;

// A row of the additions or of the resonances.
struct WornBuff {
  // Kept so that GetHeroEquipAddAttr can hand it on as additionCfg.
  Ref<ConfigRow> row;
  std::int64_t attrId = 0;
  double percent = 0;
  std::int64_t power = 0;

  double PercentOf(std::int64_t attribute) const { return attribute == attrId ? percent : 0; }
};
using WornBuffs = std::unordered_map<std::int64_t, WornBuff>;

WornBuffs ReadBuffs(const ConfigTable& table, const char* typeColumn) {
  WornBuffs buffs;
  for (const auto& row : table.m_rows) {
    // The second number of the cell is the kind of value. Kind 0 is given in hundredths of a
    // percent, so a buff_para of 250 becomes 2.5; for other kinds buff_para is already the
    // percentage.
    const TypeAndValue type = ReadTypeAndValue(row->strValue(typeColumn));
    const double value = row->doubleValue("buff_para");
    // If an id occurs twice, emplace keeps the first row.
    buffs.emplace(
        row->intValue("id"), WornBuff{row, type.type, type.value == 0 ? value / 100 : value, row->intValue("power")});
  }
  return buffs;
}
// Derived is handed a function of the table alone, so the column name is bound here, once for each
// table.
WornBuffs ReadAdditions(const ConfigTable& table) { return ReadBuffs(table, "buff_type"); }
WornBuffs ReadResonances(const ConfigTable& table) { return ReadBuffs(table, "buff_id"); }

// Calls onPiece for every worn piece, and returns the hero's resonance level.
template <class OnPiece> int ForEachPiece(const Ref<HeroRecord>& heroData, OnPiece onPiece) {
  if (!heroData) return 0;
  // Starts at the top quality and sinks to that of the poorest piece: qualities 6, 5, 5, 4, 6, 6
  // give resonance 4.
  int worn = 0, lowest = kQualities;
  for (int slot = 1; slot <= kHeroEquipSlots; ++slot) {
    const auto equipId = heroData->equips.find(slot);
    if (equipId == heroData->equips.end() || equipId->second <= 0) continue;
    const auto equip = GetEquipDataById(equipId->second);
    // A piece that the equipment data doesn't know counts as an empty slot, which also rules out
    // any resonance.
    if (!equip) continue;
    ++worn;
    lowest = std::min(lowest, equip->quality);
    onPiece(*equip);
  }
  return worn < kHeroEquipSlots ? 0 : std::max(lowest, 0);
}

// Visits every worn piece and each of its additions, and then the resonances.
template <class OnPiece, class OnAddition, class OnResonance>
void ForEachWorn(const Ref<HeroRecord>& heroData, OnPiece onPiece, OnAddition onAddition, OnResonance onResonance) {
  if (!heroData || heroData->equips.empty()) return;
  const WornBuffs& additions = TD.getTable("ct_hero_equipment_addition").Derived(ReadAdditions);
  // The resonance level is known only after the last piece, so pieces and additions are visited
  // first. An addition that two pieces carry is visited twice, and that is how buffNum counts it.
  const int resonance = ForEachPiece(heroData, [&](const HeroEquipRecord& equip) {
    onPiece(equip);
    for (const std::int64_t id : equip.addition) {
      if (const auto buff = additions.find(id); buff != additions.end()) onAddition(id, buff->second);
    }
  });
  if (resonance == 0) return;
  const WornBuffs& resonances = TD.getTable("ct_hero_equipment_resonance").Derived(ReadResonances);
  // The ids of the resonance rows are the levels, and the levels add up: at resonance 3, rows 1, 2
  // and 3 are all visited.
  for (int level = 1; level <= resonance; ++level) {
    if (const auto buff = resonances.find(level); buff != resonances.end()) onResonance(buff->second);
  }
}

// ---- Awakening ----

// Visits the reached nodes of the lines from the first to `lastLine`.
template <class Visit>
void ForEachAwakeNode(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData, int lastLine, Visit visit) {
  if (heroConfig->intValue("is_awake") != 1) return;
  // Without a record there is no star to compare, and the model counts as awakened.
  if (heroData && heroData->star < heroConfig->intValue("awake_star")) return;
  const auto& lines = GetHeroAwakeCfg(heroConfig);
  for (int line = 1; line <= lastLine; ++line) {
    // A missing record stands for complete talent lines, but only for level 1 of the skill.
    const int reached =
        heroData              ? GetHeroAwakeLevelByType(heroData->heroId, line)
        : line == kAwakeSkill ? 1
                              : kAwakeLineNodes;
    const auto nodes = lines.find(line);
    if (reached <= 0 || nodes == lines.end()) continue;
    for (const auto& [level, row] : nodes->second) {
      // Rows outside 1 to kAwakeLineNodes don't count, however high the reached level is.
      if (level >= 1 && level <= std::min(reached, kAwakeLineNodes)) visit(*row);
    }
  }
}

}  // namespace

// Pairs the two lists by position: types "1093,0|1094,0" with values "5|3" give 3 for 1094. An
// attribute that is listed twice is summed, and entries beyond the shorter list are ignored.
double GetListedAttr(const ConfigRow& row, std::int64_t attrId) {
  const auto& attributes = row.Parsed("attribute_type", SplitFirstNumbers);
  const auto& values = row.Parsed("attribute_value", SplitFirstNumbers);
  double sum = 0;
  for (std::size_t i = 0; i < std::min(attributes.size(), values.size()); ++i) {
    if (attributes[i] == static_cast<double>(attrId)) sum += values[i];
  }
  return sum;
}

// ---- Equipment ----

HeroEquipAttr GetHeroEquipAddAttr(const Ref<HeroRecord>& heroData, std::int64_t attrId) {
  HeroEquipAttr attr;
  ForEachWorn(
      heroData,
      [&](const HeroEquipRecord& equip) {
        // The pieces themselves have base values only for health and attack. For other attributes
        // just the additions and resonances can count.
        if (attrId != kHeroHpAttr && attrId != kHeroAtkAttr) return;
        const EquipAttrValue base = GetEquipCurAttrValue(equip);
        attr.percent += attrId == kHeroHpAttr ? base.hp : base.atk;
      },
      [&](std::int64_t id, const WornBuff& buff) {
        attr.percent += buff.PercentOf(attrId);
        // Noted even if the buff raises another attribute, for which PercentOf has added 0.
        HeroEquipAddition& addition = attr.additions[id];
        addition.additionCfg = buff.row;
        ++addition.buffNum;
      },
      [&](const WornBuff& buff) { attr.percent += buff.PercentOf(attrId); });
  return attr;
}

int GetHeroEquipResonanceLevel(const Ref<HeroRecord>& heroData) {
  return ForEachPiece(heroData, [](const HeroEquipRecord&) {});
}

// The pieces add no power of their own here, only their additions and the resonances.
std::int64_t GetHeroEquipAddPower(const Ref<HeroRecord>& heroData) {
  std::int64_t power = 0;
  ForEachWorn(
      heroData, [](const HeroEquipRecord&) {}, [&](std::int64_t, const WornBuff& buff) { power += buff.power; },
      [&](const WornBuff& buff) { power += buff.power; });
  return power;
}

// Gathers in one walk what would otherwise take GetHeroEquipAddAttr for both attributes and
// GetHeroEquipAddPower.
HeroEquipSum GetHeroEquipSum(const Ref<HeroRecord>& heroData) {
  HeroEquipSum sum;
  const auto add = [&](const WornBuff& buff) {
    sum.hp += buff.PercentOf(kHeroHpAttr);
    sum.atk += buff.PercentOf(kHeroAtkAttr);
    sum.power += buff.power;
  };
  ForEachWorn(
      heroData,
      [&](const HeroEquipRecord& equip) {
        const EquipAttrValue base = GetEquipCurAttrValue(equip);
        sum.hp += base.hp;
        sum.atk += base.atk;
      },
      [&](std::int64_t, const WornBuff& buff) { add(buff); }, add);
  return sum;
}

// ---- Awakening ----

const std::map<int, std::map<int, Ref<ConfigRow>>>& GetHeroAwakeCfg(const Ref<ConfigRow>& heroConfig) {
  const std::int64_t modelId = heroConfig->intValue("hero_id");
  // The entry is made before the rows are read, so a model without rows is remembered too and not
  // looked up again.
  const auto [cached, isNew] = gHeroData.awakeCfgCache.try_emplace(modelId);
  if (isNew) {
    for (const auto& row : TD.getTable("ct_hero_awake").rowsInt("hero_id", modelId)) {
      cached->second[row->int32Value("type")][row->int32Value("level")] = row;
    }
  }
  return cached->second;
}

double GetHeroAwakeAddAttr(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData, std::int64_t attrId) {
  double sum = 0;
  ForEachAwakeNode(heroConfig, heroData, kAwakeLines, [&](const ConfigRow& row) { sum += GetListedAttr(row, attrId); });
  return sum;
}

std::int64_t GetHeroAwakeAddFight(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData) {
  std::int64_t power = 0;
  ForEachAwakeNode(heroConfig, heroData, kAwakeSkill, [&](const ConfigRow& row) {
    // A negative power counts as 0, so that no node lowers the sum.
    power += std::max<std::int64_t>(0, row.intValue("power"));
  });
  return power;
}

// ---- Friendships ----

double GetHeroFriendshipAddAttr(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData, int attrType) {
  double sum = 0;
  for (int i = 1; i <= 3; ++i) {
    const std::int64_t id = GetFriendshipId(*heroConfig, i);
    // Only the row of the current level counts; the bonuses of lower levels aren't added to it. A
    // friendship without a row for its level adds nothing.
    const auto level =
        GetFriendshipLevel(id, heroData ? GetHeroFriendshipLevel(*heroData, id) : GetFriendshipTopLevel(id));
    if (level && level->bonusType == attrType) sum += level->bonus;
  }
  return sum;
}

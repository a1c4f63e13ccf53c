/*
 * Turns rows of the config tables into what a battle needs: a JSON object of variables for one
 * entity, and hero records with computed health and attack. An entity's variables are laid over
 * each other table by table, so the order of the copies decides which value wins. For a campaign
 * level, the kind of battle selects a table and a hero column, the name selects the row, and the
 * column's text goes through the garrison parser. Nothing is kept between calls.
 */
#include "game/battle/battle_entities.h"

#include <nlohmann/json.hpp>

#include "game/common/enums.h"
#include "game/common/logger.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "host/config_table.h"

using nlohmann::json;

namespace {

// Null: a kind that the battle doesn't take.
json ReadCell(const ConfigRow& row, const host::ConfigColumn& column) {
  if (column.kind == "string") return row.strValue(column.name);
  if (column.kind == "float") return row.doubleValue(column.name);
  if (column.kind == "int") return row.intValue(column.name);
  return {};
}

// An empty row copies nothing, because the loop's condition tests it, so callers may pass a failed
// lookup. Counting starts at 1: the first column never reaches the context.
void CopyRow(const ConfigTable& table, const Ref<ConfigRow>& row, json& context) {
  const auto& columns = table.columns().list;
  for (std::size_t i = 1; row && i < columns.size(); ++i) {
    const std::string& name = columns[i].name;
    json value = ReadCell(*row, columns[i]);
    // Storing the null would wipe out a value that an earlier table gave under the same name.
    if (value.is_null()) continue;
    // The letter behind the number tells the battle that it is a real number. "1200" stays whole, "1200.0" real.
    if (name == "hp" || name == "shield" || name == "unit_hp") {
      // A string cell is taken as it is, since dump() would put quotes around it. A whole 1200
      // becomes "1200D", a real one "1200.0D".
      value = (value.is_string() ? value.get<std::string>() : value.dump()) + "D";
    }
    context[name] = std::move(value);
  }
}

// A null table means that the kind has no level table here; null heroes, that its rows are found
// but no column of heroes is read.
struct LevelTable {
  const char *table, *heroes;
};
LevelTable GetLevelTable(int pveType) {
  using namespace BattlePveType;
  switch (pveType) {
    case WorldMapPoint:
    case WorldMapArea:
    case NewHand: return {"ct_map_entity", "level_hero"};
    case GVE: return {"ct_h3o_levels", "def_hero"};
    case WarLord: return {"ct_instance_warlord", "def_hero"};
    case BossBattle:
    case InstanceBoss: return {"ct_map_entity", nullptr};
    case corps4Battle: return {"ct_activity_corps_scrum_level", nullptr};
    default: return {nullptr, nullptr};
  }
}

}  // namespace

void SetBattleEntityParams(const std::string& entityId, int level, const std::string& entityType, json& context) {
  const ConfigTable& common = TD.getTable("ct_entity_level_common");
  CopyRow(common, common.row(entityId, level), context);
  if (const std::string name = "ct_entity_" + entityType; TD.hasTable(name)) {
    const auto& rows = TD.getTable(name).rowsStr("entity_id", entityId);
    // This table is searched by entity alone, not by level, and only the first matching row
    // counts.
    if (!rows.empty()) CopyRow(TD.getTable(name), rows.front(), context);
  }
  if (const auto own = GetEntityLevelRow(entityId, level)) {
    CopyRow(TD.getTable("ct_entity_level_" + entityId), own, context);
  }
}

// Without an exact row, the last one below the level applies. With rows for 1, 5 and 10, level 7
// gives the row of 5, level 12 that of 10, and level 0 none.
Ref<ConfigRow> GetEntityLevelRow(const std::string& entityId, int level) {
  const std::string name = "ct_entity_level_" + entityId;
  if (!TD.hasTable(name)) return {};
  const ConfigTable& table = TD.getTable(name);
  if (const auto exact = table.row(level)) return exact;
  Ref<ConfigRow> reached;
  for (const auto& row : table.m_rows) {
    // Relies on rows sorted by rising level: the first higher one ends the search.
    if (row->intValue("level") > level) break;
    reached = row;
  }
  return reached;
}

std::vector<LevelHeroRecord> GetBattleGarrisonHeroDatas(const std::string& heroStr) {
  std::vector<LevelHeroRecord> heroes;
  if (heroStr.empty() || heroStr == "-1") return heroes;
  for (const std::string& entry : split(heroStr, "|")) {
    const auto fields = split(entry, ",");
    // A missing or unreadable field counts as 0, so an entry of five fields is simply not
    // awakened.
    const auto number = [&](std::size_t i) { return i < fields.size() ? ToWholeNumber(fields[i]).value_or(0) : 0; };
    LevelHeroRecord hero{
        .heroBaseIndex = static_cast<int>(number(0)),
        .heroDataId = number(1),
        .heroLv = static_cast<int>(number(2)),
        .heroStar = static_cast<int>(number(3)),
        .heroStage = static_cast<int>(number(4)),
        .isAwake = number(5) == 1};
    const auto model = TD.getTable("ct_hero").row(hero.heroDataId);
    const std::int64_t quality = model ? model->intValue("quality") : 0;
    const auto levelRow = TD.getTable("ct_hero_level").row(quality, hero.heroLv);
    if (!model || !levelRow) {
      logger.info("a level names hero %lld, which the tables don't know", static_cast<long long>(hero.heroDataId));
      continue;
    }
    // Only the level row is certain here. A missing stage, star or skill row adds 0 percent and
    // doesn't drop the hero.
    const Ref<ConfigRow> rows[] = {
        levelRow, TD.getTable("ct_hero_stage").row(quality, hero.heroStage),
        TD.getTable("ct_hero_star").row(quality, hero.heroStar),
        TD.getTable("ct_hero_skill_level").row(model->intValue("skill2_id"), levelRow->intValue("skill2_level"))};
    // The percentages are summed before they are applied once: 1000 with 10, 5, 0 and 5 gives 1000
    // * 1.2, not a product of four factors.
    const auto compute = [&](const char* base, const char* addition) {
      double percent = 0;
      for (const auto& row : rows) percent += row ? row->doubleValue(addition) : 0;
      return static_cast<std::int64_t>(RoundUp(model->doubleValue(base) * (1 + percent / 100)));
    };
    hero.heroHP = compute("hp", "hp_addition");
    hero.heroAttack = compute("atk", "atk_addition");
    heroes.push_back(hero);
  }
  return heroes;
}

Ref<ConfigRow> GetPVELevelData(int pveType, const std::string& levelName) {
  const LevelTable level = GetLevelTable(pveType);
  if (!level.table) return {};
  const auto& rows = TD.getTable(level.table).rowsStr("name", levelName);
  return rows.empty() ? Ref<ConfigRow>() : rows.front();
}

// A kind without a hero column skips the lookup; that and an unknown level both give an empty
// list.
std::vector<LevelHeroRecord> GetHeroCampDataForLevel(int pveType, const std::string& levelName) {
  const char* column = GetLevelTable(pveType).heroes;
  const auto row = column ? GetPVELevelData(pveType, levelName) : Ref<ConfigRow>();
  return row ? GetBattleGarrisonHeroDatas(row->strValue(column)) : std::vector<LevelHeroRecord>();
}

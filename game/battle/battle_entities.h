// The fighters in battles that the client itself sets up: the variables of an entity from its config tables, and the
// heroes that a level's text names.
#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;

// Adds the variables of an entity at a level: those of its level, of its kind ("unit", "build" or "weapon"), and of its
// own table, if it has one. A later one replaces one of the same name.
void SetBattleEntityParams(const std::string& entityId, int level, const std::string& entityType,
                           nlohmann::json& context);

// The row that applies at a level, in an entity's own table ("ct_entity_level_" and its ID): the table skips levels.
// Empty when there is none.
Ref<ConfigRow> GetEntityLevelRow(const std::string& entityId, int level);

struct LevelHeroRecord {
  int heroBaseIndex = 0;        // the slot
  std::int64_t heroDataId = 0;  // row of ct_hero, and the model
  int heroLv = 0, heroStar = 0, heroStage = 0;
  bool isAwake = false;
  std::int64_t heroHP = 0, heroAttack = 0;
};
// Reads "slot,hero,level,star,stage|...", where an awakened hero has a 1 at the end; "-1" means nobody. A hero without
// a row in the tables is left out.
std::vector<LevelHeroRecord> GetBattleGarrisonHeroDatas(const std::string& heroStr);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// The row of a campaign level, by BattlePveType and its name; empty when there is none.
Ref<ConfigRow> GetPVELevelData(int pveType, const std::string& levelName);
std::vector<LevelHeroRecord> GetHeroCampDataForLevel(int pveType, const std::string& levelName);

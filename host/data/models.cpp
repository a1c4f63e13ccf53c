/*
 * Finds a model's data row by arithmetic on its group's first row, and resets the data stores
 * together. FindModelRow takes the table from the group's type and the row ID from FindModelRowId.
 */
#include "host/data/models.h"

#include <array>

#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/data/world_map.h"

GameLibrary gGameLibrary;

namespace host {

std::string_view NationKey(int nation) {
  static constexpr std::array<std::string_view, 9> kKeys = {
      "", "usa", "deu", "eng", "jap", "sov", "chn", "me", "other"};
  // Index 0 is an empty filler, so that nation numbers serve as indexes directly.
  return nation >= 1 && nation < static_cast<int>(kKeys.size()) ? kKeys[nation] : "";
}

std::int64_t FindModelRowId(std::int64_t group, int nation, int level) {
  const Ref<ConfigRow> model = TD.getTable("ct_country_model").row(group);
  if (!model) return 0;
  const std::int64_t first = model->intValue(std::string(NationKey(nation)) + "_data_id");
  // Rows of successive levels have successive IDs: with a first row of 5001, level 3 is row 5003.
  // A 0 stays 0 instead of turning into a bogus ID.
  return first == 0 ? 0 : first + level - 1;
}

Ref<ConfigRow> FindModelRow(std::int64_t group, int nation, int level) {
  static const std::map<int, std::string> kTables = {
      {1, "ct_new_army"}, {2, "ct_new_buildings"}, {3, "ct_new_weapon"}, {5, "ct_new_elite_army"}};
  const Ref<ConfigRow> model = TD.getTable("ct_country_model").row(group);
  if (!model) return {};
  const auto table = kTables.find(model->int32Value("type"));
  const std::int64_t id = FindModelRowId(group, nation, level);
  return table == kTables.end() || id == 0 ? Ref<ConfigRow>() : TD.getTable(table->second).row(id);
}

void ResetData() {
  DataPlayer = {};
  GameScriptDataCenter = {};
  DataBuilding = {};
  DataPlayerResourcePoint = {};
  DataWorldMap = {};
  DataBattleHistory = {};
  DataEnemyCity = {};
  DataCountRecord = {};
  DataPlayerCity = {};
  gGameLibrary = {};
}

}  // namespace host

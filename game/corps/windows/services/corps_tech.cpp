/*
 * Works out what the tech windows show from the rows of ct_corps_tech, the alliance's tech records
 * and the members' votes. The rows of one tech are consecutive: the tech's id is the row of level
 * 0, and level n is n rows further on. Both the state and the list of levels rely on this.
 */
#include "game/corps/windows/services/corps_tech.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/corps_services.h"
#include "host/config_table.h"
#include "host/ui/node.h"

CorpsTechState GetCorpsTechState(const CorpsTechInfo& tech) {
  const std::int64_t techId = tech.techConfig->intValue("id");
  const Ref<AllianceTechRecord> record = GetTechById(techId);
  CorpsTechState state;
  // A tech without a record is locked, and counts as level 0 with no upgrade running.
  state.isUnlocked = bool(record);
  if (record) {
    state.level = record->level;
    state.endTime = record->techUpEndTime;
  }
  state.isMaxed = state.level >= tech.maxLevel;
  // At the highest level an end time that is still set doesn't count as an upgrade.
  state.isUpgrading = !state.isMaxed && state.endTime > 0;
  state.row = TD.getTable("ct_corps_tech").row(techId + state.level);
  // If the level has no row of its own, the row of level 0 is used, so that callers still have one
  // to read.
  if (!state.row) state.row = tech.techConfig;
  if (!state.isMaxed) state.next = TD.getTable("ct_corps_tech").row(techId + state.level + 1);
  return state;
}

std::vector<Ref<ConfigRow>> GetCorpsTechLevels(std::int64_t techId) {
  std::vector<Ref<ConfigRow>> rows;
  // The number of rows found gives the next id: for tech 100 with two rows found, row 103 is
  // tried. The first gap ends the search, so an id must stay free after a tech's last level.
  while (const Ref<ConfigRow> row = TD.getTable("ct_corps_tech").row(techId + std::ssize(rows) + 1)) {
    rows.push_back(row);
  }
  return rows;
}

std::vector<std::int64_t> GetCorpsTechNeeds(const ConfigRow& techConfig) {
  std::vector<std::int64_t> needs;
  for (const std::string& field : split(techConfig.strValue("preid"), "|")) {
    // Only positive ids count: "101|0|205" gives 101 and 205.
    if (const std::int64_t id = ToWholeNumber(field).value_or(0); id > 0) needs.push_back(id);
  }
  return needs;
}

std::string FormatCorpsTechValue(const ConfigRow& row, std::int64_t type) {
  const double number = row.doubleValue("number");
  // The number is already in percent: 12.7 becomes "12" for type 0 and "12.7%" otherwise.
  return type == 0 ? ToText(std::floor(number)) : fmt::format("{:.1f}%", number);
}

std::string GetCorpsTechLevelText(const CorpsTechState& state, int maxLevel) {
  if (state.isMaxed) return tr("loc_guild_tech_level_max");
  if (!state.isUpgrading) return ToText(state.level) + "/" + ToText(maxLevel);
  const std::int64_t left = (state.endTime - ServerMilliseconds()) / 1000;
  // The end may have passed before the level is updated; the time then stays at zero instead of
  // going negative.
  return timeutils::FormatTimePeriod(std::max<std::int64_t>(left, 0)).text;
}

void ShowCorpsTechVotes(const Ref<Node>& badge, std::int64_t techId) {
  const TechVotes best = GetVoteMaxTechId();
  badge->setVisible(best.techId == techId);
  if (best.techId != techId) return;
  // At least 1, so that the division can't be by zero. Three votes among 12 members give 25
  // percent.
  const int members = std::max(gCorpsData.corpsInfo->curNum, 1);
  badge->At("recommend_label")->setString(tr("loc_guild_tech_someone_vote_update", {best.count * 100 / members}));
}

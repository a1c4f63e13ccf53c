// What the reports of the wars have in common: a fight of two members, and the log of a war day by day.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/battle/battle_reports.h"
#include "game/common/log_entry.h"
#include "game/panels/army_cards.h"

class Node;

std::string GetLocalDateAndTime(std::int64_t time);  // in ms: "5/31    23:30:00", for the heading of a report

// Result, names, alliances, stars and armies, as the player sees them from whose side it is told.
struct FightRowParam {
  std::int64_t viewerId = 0;
  // What stands in place of the other side's alliance name; empty: the name itself.
  std::string enemyAllianceName;
  bool namesNobody = true;  // who has no alliance reads "None" beside its empty emblem; false: nothing
  std::function<void(const ArmyCard& card, const Ref<Node>& button, bool isAttacker)> click;
};
void ShowFightRow(const Ref<Node>& row, const BattleReportRecord& report, const FightRowParam& param);

struct WarLogRow {
  enum Kind { kDate, kEntry, kEnd } kind = kEntry;
  std::string text;
};
// Grouped by UTC days, the latest first. translateArgs: arguments that are translation keys are translated, too.
std::vector<WarLogRow> GroupWarLog(std::vector<LogEntryRecord> logs, bool translateArgs);
// In rows of one layout, which has an animation for each kind. The rows are read when the list is refreshed.
void ShowWarLog(const Ref<Node>& area, const std::string& file, std::vector<WarLogRow> rows,
                bool isRefresh = false);  // a refreshed one stays where the player reads

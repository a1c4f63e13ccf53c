// What the wars' reports have in common: a fight between two members, and the day-by-day log of a war.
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

// Result, names, alliances, stars and armies, from the point of view of the side that the report is for.
struct FightRowParam {
  std::int64_t viewerId = 0;
  // A text shown instead of the other side's alliance name; empty: the name itself.
  std::string enemyAllianceName;
  bool namesNobody = true;  // a player without an alliance gets "None" beside an empty emblem; false: nothing
  std::function<void(const BattleHeroRecord& hero, const Ref<Node>& head, bool isAttacker)> tapHero;
};
void ShowFightRow(const Ref<Node>& row, const BattleReportRecord& report, const FightRowParam& param);
void HideFight(const Ref<Node>& row);  // all but the title, when a side is unknown

struct WarLogRow {
  enum Kind { kDate, kEntry, kEnd } kind = kEntry;
  std::string text;
};
// Grouped by UTC days, the latest first. translateArgs: arguments that are translation keys are translated, too.
std::vector<WarLogRow> GroupWarLog(std::vector<LogEntryRecord> logs, bool translateArgs);
// In rows of one layout, which has an animation for each kind. The rows are read when the list is refreshed.
void ShowWarLog(const Ref<Node>& area, const std::string& file, std::vector<WarLogRow> rows,
                bool isRefresh = false,             // a refreshed one stays where the player reads
                std::vector<double> heights = {});  // of each kind of row; absent: the layout's own

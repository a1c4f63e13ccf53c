/*
 * Turns battle reports and war logs into list rows. ShowFightRow draws one report from the
 * viewer's side, and HideFight leaves just the title of a row. For the log, GroupWarLog sorts and
 * formats the entries into a flat list of day headings, entries and closing rows, which ShowWarLog
 * then shows with an animation and a height chosen by kind. The times come in milliseconds and are
 * divided by 1000 before they become dates.
 */
#include "game/panels/war_reports.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_icons.h"

namespace {

constexpr std::uint32_t kOwnColor = 0x5a3c2cff, kOtherColor = 0xdb1717ff;

std::string FormatTimeOfDay(const CalendarDate& date) {
  std::array<char, 16> text;
  std::snprintf(text.data(), text.size(), "%02d:%02d:%02d", date.hour, date.min, date.sec);
  return text.data();
}

// Without padding, so 7 March is "3/7". GroupWarLog also compares these texts to tell one day from
// the next.
std::string FormatDay(const CalendarDate& date) { return ToText(date.month) + "/" + ToText(date.day); }

}  // namespace

std::string GetLocalDateAndTime(std::int64_t time) {
  const CalendarDate date = timeutils::TimeStampToDate(time / 1000);
  return FormatDay(date) + "    " + FormatTimeOfDay(date);
}

void ShowFightRow(const Ref<Node>& row, const BattleReportRecord& report, const FightRowParam& param) {
  // A viewer who isn't the attacker is treated as the defender, also when the attacker has no
  // player.
  const bool isAttacker = report.attacker.player && report.attacker.player->playerId == param.viewerId;
  // report.win is the attacker's result. A defending viewer gets "win" when both values are false,
  // that is, when the attack failed.
  row->setSkin(report.win == isAttacker ? "win" : "fail");
  const std::string side = isAttacker ? "atk" : "def";
  row->At("win_label")->setString(tr("loc_commander_battle_" + side + "_win"));
  row->At("fail_label")->setString(tr("loc_commander_battle_" + side + "_lose"));
  row->At("no_unit_label")->setString(tr("loc_corps_war_record_no_unit"));
  row->At("no_unit_label")->setVisible(report.defender.heroes.empty());
  row->At("star_anim")->setSkin("star" + ToText(report.battleStar));

  const auto show = [&](const BattleSideRecord& shown, const std::string& place, bool isOwn,
                        const std::vector<BattleTroopRecord>& troops) {
    const Ref<Node> name = row->At("player_label" + place);
    name->setString(shown.player ? shown.player->name : "");
    name->setTextColor(isOwn ? kOwnColor : kOtherColor);
    AllianceEmblem emblem(shown.alliance);
    if (!isOwn && shown.alliance && !param.enemyAllianceName.empty()) emblem.name = param.enemyAllianceName;
    UpdateAllianceIconAndName(row->At("corps_anim" + place), row->At("corps_name_label" + place), emblem);
    if (emblem.name.empty() && !param.namesNobody) row->At("corps_name_label" + place)->setString("");
    ArmyStripParam strip{.cards = MakeArmyCards(shown, troops)};
    if (param.tapHero) {
      // Told by address, which works because shown refers to the report's own members. The result
      // and tapHero are captured by value, as taps come after this call has returned.
      const bool isOfAttacker = &shown == &report.attacker;
      strip.tapHero = [tapHero = param.tapHero, isOfAttacker](const BattleHeroRecord& hero, const Ref<Node>& head) {
        tapHero(hero, head, isOfAttacker);
      };
    }
    ShowArmyStrip(row->At("slider" + place), std::move(strip));
  };
  show(report.attacker, "1", isAttacker, report.atkArmies);
  show(report.defender, "2", !isAttacker, {});
}

void HideFight(const Ref<Node>& row) {
  for (const Ref<Node>& part : row->getChildren()) part->setVisible(part->getName() == "title_label");
}

std::vector<WarLogRow> GroupWarLog(std::vector<LogEntryRecord> logs, bool translateArgs) {
  // Newest first; entries of the same time keep the order they came in.
  std::ranges::stable_sort(logs, std::greater(), &LogEntryRecord::time);
  std::vector<WarLogRow> rows;
  for (const LogEntryRecord& log : logs) {
    const std::string day = FormatDay(timeutils::TimeStampToUTCDate(log.time / 1000));
    // Searched from the end to find the heading of the day that is still open. There is none
    // before the first entry, so the test below checks for rend before it reads the text.
    const auto date =
        std::find_if(rows.rbegin(), rows.rend(), [](const auto& row) { return row.kind == WarLogRow::kDate; });
    if (date == rows.rend() || date->text != day) {
      // Closes the previous day: two entries on 3/7 and one on 3/6 become heading, entry, entry,
      // end, heading, entry, end.
      if (!rows.empty()) rows.push_back({WarLogRow::kEnd, ""});
      rows.push_back({WarLogRow::kDate, day});
    }
    std::vector<TextArg> args;
    for (const PlayerText& arg : log.logArgs) {
      // The bare prefix is no key. Without translateArgs, an argument that happens to start with
      // "loc_" is shown as it is.
      const bool isKey = translateArgs && arg.size() > 4 && arg.starts_with("loc_");
      args.emplace_back(isKey ? tr(arg) : std::string(arg));
    }
    const std::string time = FormatTimeOfDay(timeutils::TimeStampToDate(log.time / 1000));
    rows.push_back({WarLogRow::kEntry, "[" + time + "]" + tr(log.logKey, args)});
  }
  if (!rows.empty()) rows.push_back({WarLogRow::kEnd, ""});
  return rows;
}

void ShowWarLog(const Ref<Node>& area, const std::string& file, std::vector<WarLogRow> rows, bool isRefresh,
                std::vector<double> heights) {
  const auto held = MakeRef<std::vector<WarLogRow>>(std::move(rows));
  const auto at = [held](int index) -> const WarLogRow& { return (*held)[index]; };
  const auto list = ShowList(
      area,
      {.count = [held] { return Count(*held); },
       .files = {file, file, file},
       .heights = std::move(heights),
       .kind = [at](int index) { return static_cast<int>(at(index).kind); },
       .show =
           [at](int index, const Ref<Node>& row) {
             // The kind indexes this array, files and heights alike, so the three must follow the
             // enum's order, and heights needs a value for each kind.
             static constexpr const char* kAnimations[] = {"date", "specifics", "decorate"};
             row->playAnimation(kAnimations[at(index).kind]);
             row->At("desc_label")->setString(at(index).text);
           }});
  if (!isRefresh) list->jumpToRow(0);
}

/*
 * Decides whether a function is open from its row of ct_function_unlock: first the switch in
 * `open`, then the condition in `unlock` and `unlock_para`, checked against the player's level,
 * the server day or his buildings. IsFuncOpen and IsFuncOpen2 share these steps and ask Explain
 * for a reason once the condition has failed. The announcer works the other way round: an event
 * about a level or a building selects the rows that it has just opened, and each is handed over
 * through gPlayerData.funcUnlockEff. The remaining functions pick and sort rows for lists of
 * functions and tasks.
 */
#include "game/player/func_unlock.h"

#include <algorithm>
#include <functional>

#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scheduler.h"

namespace {

using namespace UnlockKind;

bool IsUnlocked(const ConfigRow& row) {
  return IsUnlockCondition(row.int32Value("unlock"), row.intValue("unlock_para"));
}

std::int64_t GetUnlockTime(std::int64_t serverDay) {
  const std::int64_t now = ServerSeconds();
  // For day 5 on day 3 the factor is 5 - 3 - 1 = 1, so one kDay is added to the timestamp; for day
  // 4 nothing is. The factor can't be negative, because Explain is reached only while zoneDay is
  // below the wanted day.
  return timeutils::GetSpanDayTimeStamp(now) + (serverDay - gPlayerData.zoneDay - 1) * kDay;
}

// Why a function whose condition isn't met is closed.
FuncGate Explain(const ConfigRow& row) {
  const std::int64_t para = row.intValue("unlock_para");
  FuncGate gate;
  switch (row.intValue("unlock")) {
    case kPlayerLevel: gate.tip = tr("loc_function_unlock_player_level", {para}); break;
    case kServerDay: gate.unlockTime = GetUnlockTime(para); break;
    case kBuilding: {
      const DataModelId building = GetEntityDataModelId(para, DataPlayer.GetNationType(), 1);
      gate.tip = tr("loc_function_unlock_build", {GetBuildingName(GetBuildingEntityDataModel(building.id))});
      break;
    }
    case kHeadquarters: gate.tip = tr("loc_shop_unlock_type_1", {para}); break;
    // Any other kind gives a closed gate without tip or time, and IsFuncOpen then shows no
    // warning.
    default: break;
  }
  return gate;
}

// The table's own rows, sorted by their parameters for all readers.
const ConfigTable::Rows& SortByParameter() {
  auto& rows = TD.getTable("ct_function_unlock").m_rows;
  // The sorted rows are assigned back, so the table keeps this order and later loops over m_rows
  // follow it. Don't call this from inside such a loop, for instance from the predicate given to
  // AnnounceOpened: the rows would be moved away under it.
  return rows = SortRows(std::move(rows), "unlock_para");
}

// Whether a function opens with a player level and may be listed.
bool IsListed(const ConfigRow& row, const char* column) {
  return row.intValue("open") == 1 && row.intValue("unlock") == kPlayerLevel && row.intValue(column) == 1;
}

// One after the other, because there is only one light. Windows that show the change first also show the button.
void AnnounceOpened(const std::function<bool(const ConfigRow& row)>& hasOpened) {
  constexpr double kFlight = 1.2;  // seconds
  double begin = 0;
  for (const auto& row : TD.getTable("ct_function_unlock").m_rows) {
    // Skipped rows take no time slot: three opened functions start at 0, 1.2 and 2.4 seconds,
    // whatever stands between them in the table.
    if (row->intValue("open") == 0 || row->strValue("eff_target").empty() || !hasOpened(*row)) continue;
    host::timers.Once(begin, WhileSamePlayer([row] {
                        // Set before the event is posted, so that its listeners find the row to
                        // show. The lambda holds a Ref of its own, because the timer can fire
                        // after the loop has ended.
                        gPlayerData.funcUnlockEff = row;
                        PostEvent(EVENT_TYPE::e_event_type_function_unlock_update);
                      }));
    begin += kFlight;
  }
}

void OnPlayerLevel() {
  const int before = gPlayerData.oldLevel, now = DataPlayer.GetPlayerLevel();
  // Stored at once, so a repeated event for the same level finds an empty range and announces
  // nothing. ClearPlayerCache puts oldLevel back to 1; it has to hold the current level again
  // before the first event, or all functions from level 2 on would be announced.
  gPlayerData.oldLevel = now;
  AnnounceOpened([before, now](const ConfigRow& row) {
    const std::int64_t level = row.intValue("unlock_para");
    // A rise from 4 to 7 announces the rows of levels 5, 6 and 7, so levels that were passed in
    // one step aren't lost.
    return row.intValue("unlock") == kPlayerLevel && level > before && level <= now;
  });
}

void OnBuildingLevel(std::int64_t group) {
  const int level = DataBuilding.getFirstBuildingLevel(group);
  // Only the first building of a group opens a function; a second one also reaches level 1, but
  // then the count is 2.
  const bool isFirst = level == 1 && DataBuilding.GetBuildingNum(group) == 1;
  const bool isHeadquarters = group == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
  AnnounceOpened([=](const ConfigRow& row) {
    const std::int64_t kind = row.intValue("unlock"), para = row.intValue("unlock_para");
    return (kind == kBuilding && isFirst && para == group) ||
           (kind == kHeadquarters && isHeadquarters && para == level);
  });
}

}  // namespace

void InstallFuncAnnouncer() {
  EventManager.Listen(EVENT_TYPE::e_event_type_player_level_up, [](const Event&) { OnPlayerLevel(); });
  EventManager.Listen(EVENT_TYPE::e_event_trigger_event_building_up_to_level, [](const Event& event) {
    if (const auto* risen = event.As<event_trigger_event_building_up_to_level>()) {
      OnBuildingLevel(risen->m_buildingGroupId);
    }
  });
}

// ---- Gates ----

bool IsUnlockCondition(int kind, std::int64_t para) {
  // Parameters are inclusive: a function for level 10 opens at level 10. An unknown kind, 0
  // included, stays locked, so a function without a condition needs kAlwaysOpen and not an empty
  // row.
  switch (kind) {
    case kPlayerLevel: return DataPlayer.GetPlayerLevel() >= para;
    case kServerDay: return gPlayerData.zoneDay >= para;
    case kBuilding: return DataBuilding.GetBuildingNum(para) > 0;
    case kHeadquarters: return DataBuilding.GetPlayerHQLevel() >= para;
    default: return false;
  }
}

bool IsFuncUnlock(std::int64_t funcId) {
  // kAlwaysOpen has no special case here, unlike in IsFuncOpen and IsFuncOpening; the ID is looked
  // up like any other.
  const Ref<ConfigRow> row = GetFuncUnlockCfg(funcId);
  return row && IsUnlocked(*row);
}

bool IsFuncReminderUnlock(std::int64_t funcId) {
  const Ref<ConfigRow> row = GetFuncUnlockCfg(funcId);
  return row && IsUnlockCondition(row->int32Value("warning"), row->intValue("warning_para"));
}

bool IsFuncOpening(std::int64_t funcId) {
  if (funcId == kAlwaysOpen) return true;
  const Ref<ConfigRow> row = GetFuncUnlockCfg(funcId);
  return row && row->intValue("open") != 0;
}

bool IsFuncOpen(std::int64_t funcId, bool isTips) {
  if (funcId == kAlwaysOpen) return true;
  const Ref<ConfigRow> row = GetFuncUnlockCfg(funcId);
  // A function that is switched off or has no row stays silent even with isTips, since there is no
  // condition the player could meet.
  if (!row || row->intValue("open") == 0) return false;
  if (IsUnlocked(*row)) return true;
  if (!isTips) return false;

  FuncGate gate = Explain(*row);
  // Explain fills either the tip or the time. For a server day the countdown is worded here, at
  // the moment of asking, while IsFuncOpen2 hands the bare time to its caller.
  if (gate.unlockTime != 0) {
    const std::int64_t left = gate.unlockTime - ServerSeconds();
    gate.tip = tr("loc_maze_unlock_countdown", {timeutils::FormatTimePeriod2(left)});
  }
  if (!gate.tip.empty()) Warn(gate.tip);
  return false;
}

FuncGate IsFuncOpen2(std::int64_t funcId) {
  if (funcId == kAlwaysOpen) return {.open = true};
  const Ref<ConfigRow> row = GetFuncUnlockCfg(funcId);
  if (!row || row->intValue("open") == 0) return {};
  return IsUnlocked(*row) ? FuncGate{.open = true} : Explain(*row);
}

void DeleteFuncUnlock(std::int64_t funcId) {
  auto& queue = gPlayerData.funcUnlockNew;
  const auto found = std::find_if(queue.begin(), queue.end(), [funcId](const Ref<ConfigRow>& row) {
    return row->intValue("ID") == funcId;
  });
  // A function that isn't queued is no error; the queue then stays as it is.
  if (found != queue.end()) queue.erase(found);
}

// ---- Config ----

Ref<ConfigRow> GetFuncUnlockCfg(std::int64_t funcId) { return TD.getTable("ct_function_unlock").row(funcId); }
Ref<ConfigRow> GetFuncUnlockTaskCfg(std::int64_t taskId) { return TD.getTable("ct_function_task").row(taskId); }

std::vector<Ref<ConfigRow>> GetFuncUnlockCfgNum(int playerLevel) {
  constexpr std::size_t kMost = 3;
  std::vector<Ref<ConfigRow>> next;
  for (const auto& row : SortByParameter()) {
    // The rows come in ascending order, so the first three matches are the nearest ones. For level
    // 10 and rows at 8, 10, 12, 15 and 20 the result is 10, 12 and 15.
    if (next.size() == kMost) break;
    if (IsListed(*row, "levelup_show") && row->intValue("unlock_para") >= playerLevel) next.push_back(row);
  }
  return next;
}

std::vector<Ref<ConfigRow>> GetFuncUnlockCfgTotal(int levelStar, int levelEnd) {
  std::vector<Ref<ConfigRow>> opened;
  for (const auto& row : SortByParameter()) {
    const std::int64_t level = row->intValue("unlock_para");
    // The lower bound is excluded and the upper included, as in OnPlayerLevel: from 5 to 8 gives
    // the rows of 6, 7 and 8. Adjoining ranges therefore never list a function twice.
    if (IsListed(*row, "unlock_view") && level > levelStar && level <= levelEnd) opened.push_back(row);
  }
  return opened;
}

std::vector<Ref<ConfigRow>> GetFuncTaskList() {
  return SortRows(TD.getTable("ct_function_unlock").rowsInt("task_show", 1), "task_order");
}

std::vector<Ref<ConfigRow>> GetFuncTaskById(std::int64_t funcId) {
  std::vector<Ref<ConfigRow>> tasks;
  const Ref<ConfigRow> row = GetFuncUnlockCfg(funcId);
  if (!row) return tasks;
  for (const double taskId : row->Parsed("task_inside", SplitNumberArray)) {
    // Tasks keep the order of the cell, and an ID without a row in ct_function_task is left out,
    // so callers get no null entries.
    if (const auto task = GetFuncUnlockTaskCfg(static_cast<std::int64_t>(taskId))) tasks.push_back(task);
  }
  return tasks;
}

/*
 * Decides whether the player's alliance may declare war on a capital building, finds the
 * declarations that are in force, and opens two reminder windows. The answers combine
 * gCapitalData, the config tables and the server's clock. CapitalBuildingDeclareWar collects
 * conditions with their numbers and allows the war when all are satisfied. The queries about
 * declarations share IsValid, so they agree on when one begins and ends. The reminders keep their
 * flags in gCapitalData too, so ClearCapitalData lets them appear again.
 */
#include "game/capital/data_capital.h"

#include <algorithm>
#include <cmath>

#include "game/activity/data_activity.h"
#include "game/capital/windows/window_664_capital_building_remind.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/player/func_unlock.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/map_names.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/window.h"

CapitalData gCapitalData;

namespace {

bool IsHeld(std::int64_t buildingId) { return Holds(gCapitalData.capitalInfo.occupyCfgIds, buildingId); }

// Nothing when the building has no neighbours, or the alliance holds one of them.
std::optional<DeclareWarCondition> CheckNeighbours(const SLGUnitData& unit, const ConfigRow& building) {
  constexpr int kOutermost = 10;  // the type that everybody may attack
  const auto& neighbours = building.Parsed("adjacent", SplitIds);
  if (building.intValue("type") <= kOutermost || neighbours.empty()) return {};
  if (std::ranges::any_of(neighbours, IsHeld)) return {};
  // isSatisfy keeps its default of false: when this condition is returned at all, it forbids the
  // war. The name is that of the first neighbour, while the list below has all of them.
  DeclareWarCondition condition{.condType = 1, .buildingName = GetSLGBuildingName(neighbours[0])};
  for (const std::int64_t id : neighbours) {
    CapitalNeighbour neighbour{.buildingId = id, .point = DataSLGCreateUnit::GetCapitalBuildingPos(id)};
    // Rounds down, so 7.9 tiles become 7. A neighbour without a position keeps distance 0, so a
    // reader must look at point before trusting the distance.
    if (neighbour.point) neighbour.distance = std::floor(GetTileDistance(*neighbour.point, unit.point));
    condition.buildings.push_back(neighbour);
  }
  return condition;
}

DeclareWarCondition CheckOccupied(std::int64_t buildingId, std::int64_t type) {
  constexpr std::int64_t kFirstCap = 419, kFirstType = 10;  // rows of ct_slg_config, by type
  // Counts the held buildings of the same type. An id without a config row counts for nothing.
  const auto occupied = std::ranges::count_if(gCapitalData.capitalInfo.occupyCfgIds, [type](std::int64_t id) {
    const auto row = GetSLGBuildingCfgById(id);
    return row && row->intValue("type") == type;
  });
  DeclareWarCondition condition{.condType = 2, .buildingName = GetSLGBuildingName(buildingId)};
  condition.occupiedNum = static_cast<int>(occupied);
  // The caps stand in consecutive rows from type 10 on: type 12 reads row 419 + 12 - 10 = 421.
  condition.occupiedMax = static_cast<int>(GetSLGCfgNumberById(kFirstCap + type - kFirstType));
  // Strictly less, because the building to be won needs a place as well: 1 of 2 passes, 2 of 2
  // doesn't.
  condition.isSatisfy = condition.occupiedNum < condition.occupiedMax;
  return condition;
}

// How long the alliance has existed, in seconds. The server sends the time of its founding; a small number is an age.
std::int64_t GetAllianceAge() {
  constexpr std::int64_t kFirstMoment = 1'000'000'000;  // seconds: an age of thirty years
  const std::int64_t created = gCapitalData.capitalInfo.createdTime / 1000;
  // After the division, 1'700'000'000 is taken as a moment and subtracted from now, while 86'400
  // is taken as an age of one day and returned as it is.
  return created < kFirstMoment ? created : ServerSeconds() - created;
}

bool IsValid(const DeclarationRecord& declaration, bool isIgnoreStartTime) {
  const std::int64_t now = ServerMilliseconds();
  // When the start is ignored, a time must still be set, so 0 doesn't count as a declaration.
  // Otherwise a start in the future fails.
  const bool hasBegun = isIgnoreStartTime ? declaration.markTime > 0 : declaration.markTime <= now;
  const auto validity = static_cast<std::int64_t>(GetSLGCfgNumberById(SLGCfg::kDeclarationSeconds));
  // The end applies in both modes, and its last millisecond still counts.
  return hasBegun && now <= ServerTiming{declaration.markTime, validity}.EndMillisecond();
}

// ---- Reminders ----

std::string PlayerKey(const char* prefix) { return prefix + ToText(DataPlayer.GetPlayerID().value_or(0)); }

// The building that has opened recently.
Ref<ConfigRow> FindOpenedBuilding(const std::map<int, std::int64_t>& levelTimings) {
  const std::int64_t now = ServerMilliseconds();
  // The first match wins, so the order of the ids decides when several buildings have opened
  // recently.
  for (const std::int64_t id : {2101, 2201, 2301, 2401, 2501}) {
    const auto row = GetSLGBuildingCfgById(id);
    // A missing row and a level without a time both become end(), so one test skips either.
    const auto open = row ? levelTimings.find(row->int32Value("building_level")) : levelTimings.end();
    if (open == levelTimings.end()) continue;
    // The config value is in seconds and the times are in milliseconds. With 3600, the building is
    // found for one hour after it opens, both ends excluded.
    if (open->second < now && now < open->second + row->intValue("advertisement_disappear") * 1000) return row;
  }
  return {};
}

}  // namespace

void ClearCapitalData() { gCapitalData = CapitalData(); }

// ---- Declaring war ----

DeclareWarCheck CapitalBuildingDeclareWar(const SLGUnitData& unit) {
  constexpr std::int64_t kMembersAndAge = 424;  // rows of ct_slg_config
  DeclareWarCheck check;
  const std::int64_t buildingId = unit.capitalBuilding->cfgId;
  const auto building = GetSLGBuildingCfgById(buildingId);
  // The refusal must be explicit, because isCanDeclareWar is true by default.
  if (!building) return {false, {}};
  if (const auto neighbours = CheckNeighbours(unit, *building)) check.conditions.push_back(*neighbours);
  check.conditions.push_back(CheckOccupied(buildingId, building->intValue("type")));

  // The row lists the members first and the age in seconds second: 20 and 86400 ask for 20 members
  // and one day. A missing value becomes 0.
  const std::vector<std::int64_t> needed = SplitIds(GetSLGCfgById(kMembersAndAge));
  DeclareWarCondition age{.condType = 3, .corpsCreateSeconds = needed.size() > 1 ? needed[1] : 0};
  age.isSatisfy = GetAllianceAge() >= age.corpsCreateSeconds;
  DeclareWarCondition members{.condType = 4};
  members.needCorpsMemberNum = needed.empty() ? 0 : static_cast<int>(needed[0]);
  members.curCorpsMemberNum = gCorpsData.corpsInfo->curNum;
  members.isSatisfy = members.curCorpsMemberNum >= members.needCorpsMemberNum;
  DeclareWarCondition today{.condType = 5};
  today.declareWarNum = gCapitalData.capitalInfo.markTimes;
  today.declareWarMax = static_cast<int>(GetSLGCfgNumberById(SLGCfg::kDeclarationsPerDay));
  today.isSatisfy = today.declareWarNum < today.declareWarMax;
  check.conditions.insert(check.conditions.end(), {age, members, today});
  // Comes after the last insertion, as it judges the whole list.
  check.isCanDeclareWar = std::ranges::all_of(check.conditions, &DeclareWarCondition::isSatisfy);
  return check;
}

bool CapitalBuildingIsHasDeclareWar(const SLGBuilding& capitalBuilding) {
  return !CapitalBuildingDeclareWarList(capitalBuilding).empty();
}

std::vector<DeclarationRecord> CapitalBuildingDeclareWarList(
    const SLGBuilding& capitalBuilding, bool isIgnoreStartTime) {
  std::vector<DeclarationRecord> valid;
  for (const auto& [alliance, declaration] : capitalBuilding.markAllis) {
    if (IsValid(declaration, isIgnoreStartTime)) valid.push_back(declaration);
  }
  return valid;
}

std::optional<DeclarationRecord> SelfCorpsIsHasDeclareWar(const SLGBuilding& capitalBuilding, bool isIgnoreStartTime) {
  // markAllis is keyed by alliance, so an alliance has at most one declaration on a building.
  const auto own = capitalBuilding.markAllis.find(gCorpsData.corpsId);
  if (own == capitalBuilding.markAllis.end() || !IsValid(own->second, isIgnoreStartTime)) return {};
  return own->second;
}

bool isAbandonCapitalBuilding(std::int64_t unitId) { return Holds(gCapitalData.capitalInfo.abandonUnitId, unitId); }

// ---- Reminders ----

std::string GetNoReminderTodayKey() { return PlayerKey("Capitai_Building_Open_Today_Not_Remind_"); }

// yieldBack runs only when the window was opened, so a caller can't count on it to continue. An
// early return leaves the flag unset, and a later call can still remind.
void IsShowCapitalBuildingOpenRemind(const std::function<void()>& yieldBack) {
  if (DataPlayer.IsInGuideStatus() || !IsHasCorps() || !IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap)) return;
  const auto activity = GetActivityByModuleId(ActivityType::capitalWar);
  if (!activity || !activity->capitalWar) return;
  const auto building = FindOpenedBuilding(activity->capitalWar->levelTimings);
  if (!building || gCapitalData.hasShowBuildingRemind) return;

  const std::string levelKey = PlayerKey("Capitai_Building_Open_Remind_Level_");
  const std::string timeKey = PlayerKey("Capitai_Building_Open_Remind_Time_");
  const std::string notTodayKey = GetNoReminderTodayKey();
  const std::int64_t now = ServerSeconds();
  // The player's wish for silence holds for the same level on the same day. If he muted level 2
  // this morning, level 2 stays quiet until midnight, but level 3 is still announced.
  if (PreferencesStore.getIntegerForKey(levelKey) == building->intValue("building_level")) {
    const std::int64_t shownAt = ToWholeNumber(PreferencesStore.getStringForKey(timeKey)).value_or(0);
    if (timeutils::isSameDay(shownAt, now) && PreferencesStore.getBoolForKey(notTodayKey)) return;
  }
  gCapitalData.hasShowBuildingRemind = true;
  // Must be cleared before the new time and level are stored. Otherwise a mute from an earlier day
  // or level would count for today's reminder.
  PreferencesStore.setBoolForKey(notTodayKey, false);
  OpenWindow(kCapitalBuildingWindow, CapitalReminderParam{building});
  PreferencesStore.setStringForKey(timeKey, ToText(now));
  PreferencesStore.setIntegerForKey(levelKey, building->intValue("building_level"));
  if (yieldBack) yieldBack();
}

void IsShowCapitalFreeMoveCity(const std::function<void()>& yieldBack) {
  if (DataPlayer.IsInGuideStatus() || gCapitalData.hasShowCapitalFreeMoveCity) return;
  if (!GetActivityByModuleId(ActivityType::capitalWar)) return;
  // Without a row for this id nothing is shown and the flag stays unset, so the reminder can come
  // once the id is known.
  const auto building = GetSLGBuildingCfgById(gSLGData.mapCapitalFreeMigrateCfgId);
  if (!building) return;
  gCapitalData.hasShowCapitalFreeMoveCity = true;
  OpenWindow(kCapitalMoveCityWindow, CapitalReminderParam{building});
  if (yieldBack) yieldBack();
}

/*
 * Keeps the state of the radar in gRadarData and answers questions about it from there and from
 * the config tables. New data comes in through the update functions, which store it first and post
 * their event afterwards, so that a listener already reads the new state. A whole radar replaces
 * all tasks, while a list of tasks is merged into those held. Special units are held apart from
 * the tasks, along with the one that the bubble shows.
 */
#include "game/radar/data_radar.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/localization.h"
#include "game/common/points.h"
#include "game/common/record_list.h"
#include "game/player/player_records.h"
#include "host/config_table.h"
#include "host/ui/geometry.h"

RadarData gRadarData;

void ArdarClearData() { gRadarData = RadarData(); }

// ---- The radar and its tasks ----

Ref<RadarRecord> ArdarGetData() { return gRadarData.radar; }
const std::map<std::int64_t, Ref<RadarTaskRecord>>& ArdarGetTaskData() { return gRadarData.tasks; }
Ref<RadarTaskRecord> ArdarGetTaskDataByTaskId(std::int64_t taskId) { return FindRecord(gRadarData.tasks, taskId); }

int ArdarGetTaskRedNum() {
  return static_cast<int>(
      std::ranges::count_if(gRadarData.tasks, [](const auto& entry) { return entry.second->isCompleted; }));
}

// Goes through the tasks by rising ID, so of several open ones for the same player the lowest ID
// wins. Empty when there is none.
Ref<RadarTaskRecord> ArdarIsHelp(std::int64_t playerId) {
  for (const auto& [id, task] : gRadarData.tasks) {
    if (!task->isCompleted && task->friend_ && task->friend_->playerId == playerId) return task;
  }
  return {};
}

void ArdarUpdateData(const Ref<RadarRecord>& radar) {
  // Changes the caller's record itself, before it is shared through gRadarData.
  radar->level = BoundLevel(radar->level);
  gRadarData.radar = radar;
  // Tasks that the new radar no longer lists must go, since the merge below removes nothing. It
  // also posts the event, even for an empty list.
  gRadarData.tasks.clear();
  ArdarUpdateTaskData(radar->tasks);
}

void ArdarUpdateTaskData(const std::vector<Ref<RadarTaskRecord>>& tasks) {
  for (const auto& task : tasks) gRadarData.tasks[task->taskId] = task;
  PostEvent(EVENT_TYPE::e_event_type_radar_update_task);
}

// ---- Special units ----

void ArdarUpdateUnitDetails(const std::vector<Ref<RadarUnitDetails>>& details) {
  // The later start wins, and at the same start the higher type: (500, 3) comes after (500, 1),
  // and (600, 1) after both.
  const auto order = [](const RadarUnitDetails& unit) { return std::tuple(unit.timing.startTime, unit.type); };
  Ref<RadarUnitDetails> latest;
  for (const auto& unit : details) {
    Ref<RadarUnitDetails>& held = gRadarData.unitDetails[ToText(unit->type) + "_" + ToText(unit->cfgId)];
    // A kind seen for the first time counts as changed. Other fields are stored without bringing
    // up the bubble.
    const bool hasChanged = !held || held->curCount != unit->curCount;
    held = unit;
    if (hasChanged && (!latest || order(*unit) > order(*latest))) latest = unit;
  }
  if (latest) ArdarUpdateUnitDetailsBubble(latest);
}

void ArdarForgetUnitDetails() {
  gRadarData.unitDetails.clear();
  // The exchange empties the bubble and tells whether there was one; without one, no event is
  // needed.
  if (std::exchange(gRadarData.unitDetailsBubble, {})) PostEvent(EVENT_TYPE::e_event_type_unit_details_bubble);
}

void ArdarUpdateUnitDetailsBubble(const Ref<RadarUnitDetails>& unit) {
  gRadarData.unitDetailsBubble = unit->curCount == 0 ? Ref<RadarUnitDetails>() : unit;
  PostEvent(EVENT_TYPE::e_event_type_unit_details_bubble);
}

std::vector<Ref<RadarUnitDetails>> ArdarGetUnitDetails() {
  std::vector<Ref<RadarUnitDetails>> units;
  for (const auto& [key, unit] : gRadarData.unitDetails) units.push_back(unit);
  // The map is sorted by its text keys, where "1_10" comes before "1_9", so the units are sorted
  // anew by number: types falling, cfgId rising within a type.
  std::ranges::sort(units, {}, [](const auto& unit) { return std::tuple(Descending(unit->type), unit->cfgId); });
  return units;
}

std::vector<Ref<RadarUnitDetails>> ArdarGetUnitDetailsByType(int type) {
  auto units = ArdarGetUnitDetails();
  std::erase_if(units, [type](const auto& unit) { return unit->type != type; });
  return units;
}

// Boxes and monsters are counted in different tables. The row must fit both the unit and the kind
// of map, 5 for the capital and 4 for others; the first that does gives the number.
int RadarGetUnitDetailsMax(const RadarUnitDetails& unit) {
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  if (!map) return 0;
  const int mapKind = map->type == "capital" ? 5 : 4;
  const bool isBox = unit.type == RadarUnitDetails::kBox;
  const ConfigTable& table = TD.getTable(isBox ? "ct_slg_map_box" : "ct_slg_map_special_monster");
  for (const Ref<ConfigRow>& row : table.rowsInt(isBox ? "element_id" : "monster_list", unit.cfgId)) {
    if (row->intValue(isBox ? "map_id" : "type") == mapKind) return row->int32Value("num");
  }
  return 0;
}

std::optional<int> RadarIsUnitDetails(std::int64_t monsterCfgId) {
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  if (!map) return {};
  // Unlike in RadarGetUnitDetailsMax, 4 stands for "kvk" alone here, and maps other than these two
  // look for 0.
  const int mapKind = map->type == "kvk" ? 4 : map->type == "capital" ? 5 : 0;
  for (const Ref<ConfigRow>& row : TD.getTable("ct_slg_map_special_monster").rowsInt("monster_list", monsterCfgId)) {
    if (row->intValue("type") == mapKind) return row->int32Value("monster_type");
  }
  return {};
}

// ---- Config ----

Ref<ConfigRow> RadarGetTaskCfg(std::int64_t configId) { return TD.getTable("ct_radar_task").row(configId); }
Ref<ConfigRow> RadarGetTaskTypeCfg(int type) { return TD.getTable("ct_radar_type").row(type); }
Ref<ConfigRow> RadarGetCfg(int level) { return TD.getTable("ct_radar").row(level); }
Ref<ConfigRow> RadarGetBoxCfg(std::int64_t boxCfgId) { return TD.getTable("ct_slg_box").row(boxCfgId); }

bool RadarIsTaskType(std::int64_t configId, int type) {
  const auto row = RadarGetTaskCfg(configId);
  return row && row->intValue("type") == type;
}

double RadarConvertAngle(double angle, const Point& start, const Point& end) { return ConvertAngle(angle, start, end); }

// What the sample player's radar finds: tasks, of which it stores some, and the special units of the map.
#include <algorithm>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/slg_reports.h"
#include "game/common/stringutils.h"
#include "game/radar/radar_messages.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_pushes.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Runs the player's radar: it deals out tasks from ct_radar_task, puts their goals on the map,
// follows them and pays for them. FindTask creates and places a task, and Show places it again if
// its goal isn't on the present map. Start or FinishSampleTask leads to Finish, and Claim then
// hands out the reward. New tasks come from Refill alone, which runs with each scan and each
// claim. The tasks are held in radar, and the units on the map refer to them by taskId.
RadarRecord radar;
// Counts upwards and is only set back together with the radar, so no two held tasks share a
// number. The ids of goals on the map are built from it.
std::int64_t lastTask = 0;
std::size_t nextKind = 0;  // of task, in the order of ct_radar_task

// ---- Tasks ----

// Free ground around the city.
TilePoint FindGround(std::int64_t number) {
  constexpr TilePoint kSteps[] = {{5, 2}, {-4, 6}, {7, -3}, {-6, -5}, {3, 9}, {-9, 1}, {10, 4}};
  const SampleMap& map = GetSampleMap();
  const TilePoint city = GetSampleCityPoint();
  // The task's number picks the first direction, and each further try takes the next one at a
  // greater distance. For task 1 and a city at (100, 100) the first place is (96, 106); if that is
  // taken, the next is (114, 94). At reach 21 the place is returned whatever is there, which ends
  // the search.
  for (int reach = 1;; ++reach) {
    const auto& [x, y] = kSteps[number++ % std::ssize(kSteps)];
    const TilePoint place{city.x + x * reach, city.y + y * reach};
    const bool isOnMap = std::min(place.x, place.y) >= 0 && std::max(place.x, place.y) < map.GetSide();
    if (reach > 20 || (isOnMap && !map.FindUnitAt(place))) return place;
  }
}

// The place that a task leads to, if the radar itself has put it there.
std::int64_t GetGoalId(const RadarTaskRecord& task) { return GetSampleMap().GetId() * 100'000 + 90'000 + task.taskId; }

// Puts a unit on the map for deposits, monsters and boxes of the radar's own. For other kinds it
// returns without one, and the task then has just its point.
void PutGoal(const ConfigRow& row, const RadarTaskRecord& task) {
  SLGUnitData unit;
  unit.id = GetGoalId(task);
  unit.type = SLGObjectType::radarUnit;
  unit.point = *task.point;
  unit.radarUnit = MakeRef(SLGRadarUnit{task.configId, task.taskId, server.player.id.value_or(0)});
  // What this number refers to depends on the type: a deposit, a monster or, as Start reads it, a
  // box.
  const std::int64_t goal = row.intValue("task_building");
  switch (row.intValue("type")) {
    case RadarTaskType::resource:
      unit.radarUnit->resource = MakeRef(SLGDeposit{.cfgId = goal, .capacity = 20'000});
      break;
    case RadarTaskType::monster: unit.radarUnit->monster = MakeRef(SLGMonster{.cfgId = goal, .power = 4'000}); break;
    // A box gets neither a resource nor a monster. Start recognises it by exactly that.
    case RadarTaskType::box:
    case RadarTaskType::otherBox: break;
    default: return;
  }
  GetSampleMap().PutUnit(std::move(unit));
}

// The place that a task leads to on the player's map. Calls for help come from the caller's city.
void Place(const ConfigRow& row, RadarTaskRecord& task) {
  task.point = FindGround(task.taskId);
  // A call for help has no unit of its own, since the caller's city is the goal. The free ground
  // chosen above remains as the point if that city isn't among the allies.
  if (!task.friend_) return PutGoal(row, task);
  const auto isCaller = [&](const auto& city) { return city->city->pid == task.friend_->playerId; };
  const auto allies = FindSampleAllies();
  const auto caller = std::ranges::find_if(allies, isCaller);
  if (caller != allies.end()) task.point = (*caller)->point;
}

// One of each kind at a time, and each level finds kinds of its own. False when there is none now.
bool FindTask(const ConfigRow& row) {
  constexpr std::int64_t kLife = 6 * 3600;  // seconds
  const auto isSame = [&](const auto& task) { return task->configId == row.intValue("id"); };
  if (row.intValue("radar_lv") > radar.level || std::ranges::any_of(radar.tasks, isSame)) return false;
  // The number is used up even when the task is given up below for want of allies, so numbers may
  // have gaps.
  RadarTaskRecord task{
      .taskId = ++lastTask, .configId = row.intValue("id"), .lifeTiming = ServerTiming{host::clocks.serverTime, kLife}};
  if (row.intValue("type") == RadarTaskType::help) {
    const auto allies = FindSampleAllies();
    if (allies.empty()) return false;
    task.friend_ = MakeRef<PlayerSimpleRecord>(*GetSampleMap().FindPlayer(allies.front()->city->pid));
  }
  // The point has to be set before the task joins the list, because Show reads it without a test.
  Place(row, task);
  radar.tasks.push_back(MakeRef<RadarTaskRecord>(std::move(task)));
  return true;
}

// Null once the task has been claimed or has run out. Whoever comes back to a task later, by
// request or by timer, has to go through here.
Ref<RadarTaskRecord> FindHeld(std::int64_t taskId) {
  const auto found = std::ranges::find_if(radar.tasks, [=](const auto& task) { return task->taskId == taskId; });
  return found == radar.tasks.end() ? Ref<RadarTaskRecord>() : *found;
}

// The player is about to go there. He may have found the task on another map.
RadarTaskReply Show(std::int64_t taskId) {
  const auto task = FindHeld(taskId);
  if (!task) return {};
  // The right unit must stand at the point: the caller's city, or the unit with this task's goal
  // id. That id contains the map, so task 7 is 190,007 on map 1 and 290,007 on map 2, and a goal
  // left on another map isn't taken for this one.
  const auto unit = GetSampleMap().FindUnitAt(*task->point);
  const bool isThere =
      unit && (task->friend_ ? unit->city && unit->city->pid == task->friend_->playerId : unit->id == GetGoalId(*task));
  if (!isThere) Place(*TD.getTable("ct_radar_task").row(task->configId), *task);
  return {{task}};
}

void Finish(const Ref<RadarTaskRecord>& task) {
  // Both are set, because a task that troops have finished never went through the line in Start
  // that sets isDoing. IsOver reads isDoing and so keeps the finished task until it is claimed.
  task->isDoing = task->isCompleted = true;
  server.Push(RadarTaskPush{{task}});
}

// Help is flown there and back.
RadarTaskReply Fly(const Ref<RadarTaskRecord>& task) {
  constexpr std::int64_t kSeconds = 12;
  PaySampleEnergy(TD.getTable("ct_radar_type").row(RadarTaskType::help)->int32Value("cost_power"));
  task->marchTiming = ServerTiming{host::clocks.serverTime, kSeconds};
  // The timer holds the number and not the task, and looks it up again after 12 seconds, when the
  // task may be gone or finished.
  server.After(kSeconds, [taskId = task->taskId] {
    const auto done = FindHeld(taskId);
    if (done && done->isDoing && !done->isCompleted) Finish(done);
  });
  return {{MakeRef<RadarTaskRecord>(*task)}};
}

// A box opens as soon as the player wants it. Everything else is done by troops.
RadarTaskReply Start(std::int64_t taskId) {
  const auto task = FindHeld(taskId);
  if (!task || task->isCompleted || task->isDoing) return {};
  const auto goal = GetSampleMap().FindUnit(GetGoalId(*task));
  const bool isBox = goal && !goal->radarUnit->monster && !goal->radarUnit->resource;
  // Tasks for troops are returned unchanged. Their isDoing stays false until FinishSampleTask
  // hears of the deed.
  if (!task->friend_ && !isBox) return {{task}};
  task->isDoing = true;
  if (task->friend_) return Fly(task);
  // Copied before Finish, so that the reply shows the task as under way and the push then reports
  // it as completed.
  const RadarTaskReply reply{{MakeRef<RadarTaskRecord>(*task)}};
  const std::int64_t boxId = TD.getTable("ct_radar_task").row(task->configId)->intValue("task_building");
  // The unit is still needed here for its point, so it is removed only after the report.
  ReportSampleLoad(boxId, goal->point, OpenSampleBox(boxId));
  RemoveSampleUnit(goal->id);
  Finish(task);
  return reply;
}

// A task may ask for any monster or fortress of a given level.
bool IsPrey(const ConfigRow& row, const SLGUnitData& unit) {
  const std::int64_t wanted = row.intValue("task_building");
  // Both rows have to exist. Otherwise two unknown monsters would count as being of the same
  // level.
  const auto hasLevel = [](const Ref<ConfigRow>& prey, const Ref<ConfigRow>& asked) {
    return prey && asked && prey->intValue("level") == asked->intValue("level");
  };
  switch (row.intValue("type")) {
    case RadarTaskType::mapMonster:
      return unit.monster && hasLevel(GetMonsterById(unit.monster->cfgId), GetMonsterById(wanted));
    case RadarTaskType::assembleMonster:
      return unit.assembleMonster &&
             hasLevel(GetAssembleMonsterById(unit.assembleMonster->cfgId), GetAssembleMonsterById(wanted));
    default: return false;
  }
}

void Learn(std::int64_t exp) {
  radar.exp += exp;
  // What is left over counts towards the next level: if a level needs 100 and the radar has 90, a
  // gain of 40 raises it by one and leaves 30. The loop also climbs several levels at once. It
  // ends at a level without a row or without a cost.
  while (const auto level = TD.getTable("ct_radar").row(radar.level)) {
    const std::int64_t needed = level->intValue("upgrade_exp");
    if (needed <= 0 || radar.exp < needed) return;
    radar.exp -= needed;
    ++radar.level;
  }
}

// A finished task keeps its reward, and one that the player's troops are at goes on.
bool IsOver(const RadarTaskRecord& task) {
  const auto goal = GetSampleMap().FindUnit(GetGoalId(task));
  const auto deposit = goal ? goal->radarUnit->resource : Ref<SLGDeposit>();
  const bool isUnderWay = task.isDoing || (goal && (goal->battling || (deposit && deposit->occupier)));
  return !isUnderWay && task.lifeTiming->EndMillisecond() <= host::clocks.serverTime;
}

// The store fills up with time. The tasks that the radar shows come out of it.
void Refill() {
  // Tasks that have run out go first, because they take up room on the radar and keep FindTask
  // from finding another of their kind.
  EndSampleTasks();
  const auto level = TD.getTable("ct_radar").row(radar.level);
  // Only whole periods count. With a refresh_time of 600 and 25 minutes gone by, count is 2 and
  // refreshTime moves on by 20 minutes, so the other 5 minutes aren't lost. A period of 0 would
  // divide by zero and therefore adds nothing.
  const std::int64_t period = level->intValue("refresh_time") * 1'000,
                     count = period > 0 ? (host::clocks.serverTime - radar.refreshTime) / period : 0;
  radar.refreshTime += count * period;
  std::int64_t stored = radar.stashNum + count * level->intValue("recover_task_num");
  const auto& kinds = TD.getTable("ct_radar_task").m_rows;
  // One round through the kinds at most, so the loop ends even if none of them can be found now.
  for (std::size_t tries = 0; tries < kinds.size() && stored > 0; ++tries) {
    if (std::ssize(radar.tasks) >= level->intValue("show_task_num")) break;
    // nextKind goes on from where the last refill stopped, so the kinds take turns. The store
    // shrinks only when a task was really found.
    if (FindTask(*kinds[nextKind++ % kinds.size()])) --stored;
  }
  // Cut to the limit after the tasks have been dealt out: with 6 stored, 4 new and a limit of 8,
  // showing 3 leaves 7, while cutting first would leave 5.
  radar.stashNum = static_cast<int>(std::min(stored, level->intValue("save_task_num")));
}

RadarRewardReply Claim(std::int64_t taskId) {
  constexpr int kExp = 40;
  const auto task = FindHeld(taskId);
  // An unknown, unfinished or already claimed task gives no row, and so an empty reply without a
  // reward.
  const auto row = task && task->isCompleted ? TD.getTable("ct_radar_task").row(task->configId) : Ref<ConfigRow>();
  if (!row) return {};
  const auto award = GiveSampleRewards(SplitItemRewards(row->strValue("item_reward")));
  // The order counts: without the task there is room for another, even of the same kind, and a
  // level gained by Learn already applies to the refill.
  std::erase(radar.tasks, task);
  Learn(kExp);
  Refill();
  return {MakeRef<RadarRecord>(radar), award};
}

// ---- Special units ----

// Counts the special units on the map.
std::vector<Ref<RadarUnitDetails>> CountUnits() {
  const ServerTiming hour{host::clocks.serverTime / (kHour * kMs) * (kHour * kMs), kHour};  // the present one
  // Each map has a transport of its own: 24 on map 1, 124 on map 2.
  const std::int64_t transport = (GetSampleMap().GetId() - 1) * 100 + 24;
  std::vector<Ref<RadarUnitDetails>> units;
  for (const auto& [type, cfgId] :
       {std::pair<int, std::int64_t>(RadarUnitDetails::kBox, 1),
        {RadarUnitDetails::kTransport, transport},
        {RadarUnitDetails::kCannon, 901}}) {
    const auto found = GetSampleMap().FindUnits([type = type, cfgId = cfgId](const SLGUnitData& unit) {
      if (type == RadarUnitDetails::kBox) return unit.box && unit.box->cfgId == cfgId;
      const auto& monster = type == RadarUnitDetails::kCannon ? unit.rebelsBoss : unit.monster;
      return monster && monster->cfgId == cfgId;
    });
    RadarUnitDetails details{type, cfgId, static_cast<int>(found.size()), hour};
    // Only the cannon is reported with a place and a time of its own, taken from the first one
    // found. Without a lifetime it keeps the present hour.
    if (type == RadarUnitDetails::kCannon && !found.empty()) {
      details.point = found.front()->point;
      details.timing = found.front()->rebelsBoss->lifetime.value_or(hour);
    }
    units.push_back(MakeRef<RadarUnitDetails>(details));
  }
  return units;
}

RadarInfoReply Scan() {
  // Level 0 marks a radar that hasn't been used since setup. It is given a level before Refill,
  // which needs the row of that level, and its time starts now, or else all periods since 0 would
  // count.
  if (radar.level == 0) radar = {.level = 1, .stashNum = 6, .refreshTime = host::clocks.serverTime};
  Refill();
  return {.radar = MakeRef<RadarRecord>(radar), .selfPoint = GetSampleCityPoint(), .unitDetails = CountUnits()};
}

const SampleWorldPart kRadar([] {
  radar = {};
  lastTask = 0;
  nextKind = 0;
  AtSampleLogin([] { server.Push(RadarTaskPush{radar.tasks}); });  // the HUD counts their rewards
  server.On<RadarInfoRequest>([](const RadarInfoRequest&) { return Scan(); });
  server.On<RadarGotoTaskRequest>([](const RadarGotoTaskRequest& request) { return Show(request.taskId); });
  server.On<RadarStartTaskRequest>([](const RadarStartTaskRequest& request) { return Start(request.taskId); });
  server.On<RadarRewardRequest>([](const RadarRewardRequest& request) { return Claim(request.taskId); });
});

}  // namespace

// Expired tasks are dropped first, and then the units whose task is no longer held, including
// those of claimed tasks. The other way round, the units of tasks that have just expired would
// stay behind.
void EndSampleTasks() {
  std::erase_if(radar.tasks, [](const auto& task) { return IsOver(*task); });
  const auto isLeft = [](const SLGUnitData& unit) { return unit.radarUnit && !FindHeld(unit.radarUnit->taskId); };
  for (const auto& goal : GetSampleMap().FindUnits(isLeft)) RemoveSampleUnit(goal->id);
}

// Finishes one task at most for each deed. A unit of the radar's own names its task; any other
// unit is compared with what the task asks for. Completed tasks are passed over, so that the next
// one with the same prey gets its turn.
void FinishSampleTask(const SLGUnitData& goal) {
  for (const auto& task : radar.tasks) {
    const bool isMeant = goal.radarUnit ? goal.radarUnit->taskId == task->taskId
                                        : IsPrey(*TD.getTable("ct_radar_task").row(task->configId), goal);
    if (isMeant && !task->isCompleted) return Finish(task);
  }
}

// What the sample player's radar finds: one task of each kind at a time, and the special units of the map.
#include <algorithm>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "game/common/stringutils.h"
#include "game/radar/radar_messages.h"
#include "game/slg/slg_pushes.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/scheduler.h"

namespace {

RadarRecord radar;
std::int64_t lastTask = 0;

// ---- Tasks ----

TilePoint FindCity() {
  const SampleMap& map = GetSampleMap();
  const auto city = map.FindUnit(map.GetId() * 100'000 + 1);  // the first that was put there
  return city ? city->point : TilePoint();
}

// Around the city.
TilePoint FindGround(std::int64_t number) {
  constexpr TilePoint kSteps[] = {{5, 2}, {-4, 6}, {7, -3}, {-6, -5}, {3, 9}, {-9, 1}, {10, 4}};
  const auto& [x, y] = kSteps[number % std::ssize(kSteps)];
  const TilePoint city = FindCity();
  return {city.x + x, city.y + y};
}

// Where a task leads, if the radar has put it there itself.
std::int64_t GetGoalId(const RadarTaskRecord& task) { return GetSampleMap().GetId() * 100'000 + 90'000 + task.taskId; }

void PutGoal(const ConfigRow& row, const RadarTaskRecord& task) {
  SLGUnitData unit;
  unit.id = GetGoalId(task);
  unit.type = SLGObjectType::radarUnit;
  unit.point = *task.point;
  unit.radarUnit = MakeRef<SLGRadarUnit>(SLGRadarUnit{task.configId, task.taskId, server.player.id.value_or(0)});
  const std::int64_t goal = row.intValue("task_building");
  switch (row.intValue("type")) {
    case RadarTaskType::resource:
      unit.radarUnit->resource = MakeRef<SLGDeposit>(SLGDeposit{.cfgId = goal, .capacity = 20'000});
      break;
    case RadarTaskType::monster:
      unit.radarUnit->monster = MakeRef<SLGMonster>(SLGMonster{.cfgId = goal, .power = 4'000});
      break;
    case RadarTaskType::box:
    case RadarTaskType::otherBox: break;
    default: return;
  }
  GetSampleMap().PutUnit(std::move(unit));
}

void FindTask(const ConfigRow& row) {
  constexpr std::int64_t kLife = 6 * 3600;  // seconds
  RadarTaskRecord task{.taskId = ++lastTask,
                       .configId = row.intValue("id"),
                       .point = FindGround(lastTask),
                       .lifeTiming = ServerTiming{host::clocks.serverTime, kLife}};
  if (row.intValue("type") == RadarTaskType::help) {
    task.friend_ = MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = GetSampleMap().GetId() * 10'000 + 1,
                                                                  .name = "Ben",
                                                                  .level = 9,
                                                                  .baseLevel = 9,
                                                                  .nation = 2,
                                                                  .headIcon = {kDefaultHead}});
  }
  PutGoal(row, task);
  radar.tasks.push_back(MakeRef<RadarTaskRecord>(std::move(task)));
}

Ref<RadarTaskRecord> FindHeld(std::int64_t taskId) {
  const auto found = std::ranges::find_if(radar.tasks, [=](const auto& task) { return task->taskId == taskId; });
  return found == radar.tasks.end() ? Ref<RadarTaskRecord>() : *found;
}

RadarTaskReply Tell(std::int64_t taskId) {
  const auto task = FindHeld(taskId);
  return task ? RadarTaskReply{{task}} : RadarTaskReply();
}

// Help is flown there and back.
RadarTaskReply Fly(LocalServer& server, const Ref<RadarTaskRecord>& task) {
  constexpr std::int64_t kSeconds = 12;
  task->marchTiming = ServerTiming{host::clocks.serverTime, kSeconds};
  host::timers.Once(kSeconds, [&server, taskId = task->taskId] {
    const auto done = FindHeld(taskId);
    if (!done || !done->isDoing || done->isCompleted) return;
    done->isCompleted = true;
    server.Push(RadarTaskPush{{done}});
  });
  return {{MakeRef<RadarTaskRecord>(*task)}};
}

// All else is done as soon as it is begun.
RadarTaskReply Start(LocalServer& server, std::int64_t taskId) {
  const auto task = FindHeld(taskId);
  if (!task || task->isCompleted || task->isDoing) return {};
  task->isDoing = true;
  if (task->friend_) return Fly(server, task);
  const RadarTaskReply reply{{MakeRef<RadarTaskRecord>(*task)}};
  task->isCompleted = true;
  GetSampleMap().RemoveUnit(GetGoalId(*task));
  server.Push(RadarTaskPush{{task}});
  return reply;
}

void Learn(std::int64_t exp) {
  radar.exp += exp;
  while (const auto level = TD.getTable("ct_radar").row(radar.level)) {
    const std::int64_t needed = level->intValue("upgrade_exp");
    if (needed <= 0 || radar.exp < needed) return;
    radar.exp -= needed;
    ++radar.level;
  }
}

// The next task of the kind takes its place.
RadarRewardReply Claim(LocalServer& server, std::int64_t taskId) {
  constexpr int kExp = 40;
  const auto task = FindHeld(taskId);
  const auto row = task && task->isCompleted ? TD.getTable("ct_radar_task").row(task->configId) : Ref<ConfigRow>();
  if (!row) return {};
  const auto award = MakeRef<Award>();
  AddSampleRewards(SplitItemRewards(row->strValue("item_reward")), *award);
  GrantSampleAward(server, *award);
  std::erase(radar.tasks, task);
  Learn(kExp);
  FindTask(*row);
  return {MakeRef<RadarRecord>(radar), award};
}

// ---- Special units ----

std::vector<Ref<RadarUnitDetails>> CountUnits() {
  const ServerTiming hour{host::clocks.serverTime, 3600};
  const std::int64_t transport = (GetSampleMap().GetId() - 1) * 100 + 24;
  std::vector<Ref<RadarUnitDetails>> units;
  for (const RadarUnitDetails& unit : {RadarUnitDetails{1, 1, 9, hour},
                                       {1, 2, 4, hour},
                                       {2, transport, 2, hour},
                                       {3, 901, 1, hour, TilePoint{60, 66}}}) {
    units.push_back(MakeRef<RadarUnitDetails>(unit));
  }
  return units;
}

RadarInfoReply Scan() {
  if (radar.level == 0) {
    radar = {.level = 1, .stashNum = 2, .refreshTime = host::clocks.serverTime};
    for (const auto& row : TD.getTable("ct_radar_task").m_rows) {
      if (row->intValue("radar_lv") <= radar.level) FindTask(*row);
    }
  }
  return {.radar = MakeRef<RadarRecord>(radar), .selfPoint = FindCity(), .unitDetails = CountUnits()};
}

const SampleWorldPart kRadar([](LocalServer& server) {
  radar = {};
  lastTask = 0;
  server.On<RadarInfoRequest>([](const RadarInfoRequest&) { return Scan(); });
  server.On<RadarGotoTaskRequest>([](const RadarGotoTaskRequest& request) { return Tell(request.taskId); });
  server.On<RadarStartTaskRequest>(
      [&server](const RadarStartTaskRequest& request) { return Start(server, request.taskId); });
  server.On<RadarRewardRequest>([&server](const RadarRewardRequest& request) { return Claim(server, request.taskId); });
});

}  // namespace

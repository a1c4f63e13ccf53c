#include "app/world/wars.h"

#include <cmath>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/net/local_server.h"

void ReportSampleFight(const LocalServer& server, const SampleFight& fight, std::vector<BattleReportRecord>& reports) {
  static std::int64_t lastId = 0;
  BattleReportRecord report{.reportId = ++lastId,
                            .pointId = fight.pointId,
                            .createdAt = host::clocks.serverTime,
                            .win = fight.stars > 0,
                            .battleStar = fight.stars,
                            .destroy = std::floor(fight.stars * 100 / 3.0)};
  report.attacker.player = MakeRef<PlayerSimpleRecord>(DescribeSamplePlayer(server));
  report.defender.player = MakeRef<PlayerSimpleRecord>(fight.rival);
  for (const auto& [slot, hero] : DescribeSampleLineUp(fight.heroes)) report.attacker.heroes.push_back(hero);
  reports.insert(reports.begin(), std::move(report));
}

SampleWarTasks BeginSampleWarTasks(const char* table, const std::map<int, std::int64_t>& done) {
  SampleWarTasks tasks;
  for (const auto& row : TD.getTable(table).m_rows) {
    tasks.push_back(MakeRef<TaskRecord>(TaskRecord{.taskId = row->intValue("id")}));
  }
  for (const auto& [type, count] : done) CountSampleWarTask(table, tasks, type, count);
  return tasks;
}

void CountSampleWarTask(const char* table, SampleWarTasks& tasks, int type, std::int64_t done) {
  constexpr int kOpen = 0, kDone = 1;
  for (const auto& task : tasks) {
    const auto row = TD.getTable(table).row(task->taskId);
    if (task->state != kOpen || row->intValue("task_type") != type) continue;
    task->progress += done;
    if (task->progress >= row->intValue("para2")) task->state = kDone;
  }
}

void AddSampleWarReward(const ConfigRow& task, Award& award) {
  if (const std::int64_t contribution = task.intValue("single_contribution"); contribution > 0) {
    award.resources.push_back({TRBResourceType::CONTRIBUTE, contribution});
    if (const auto own = FindOwnMember()) own->contributionNum += contribution;
  }
  for (const char* column : {"res_reward", "item_reward"}) {
    if (!task.strValue(column).empty()) AddSampleRewards(SplitItemRewards(task.strValue(column)), award);
  }
}

Ref<Award> ClaimSampleWarTasks(LocalServer& server, const char* table, SampleWarTasks& tasks, std::int64_t taskId) {
  constexpr int kDone = 1, kClaimed = 2;
  Award award;
  for (const auto& task : tasks) {
    if (task->state != kDone || (taskId != 0 && taskId != task->taskId)) continue;
    task->state = kClaimed;
    const auto row = TD.getTable(table).row(task->taskId);
    AddSampleWarReward(*row, award);
  }
  return award.HasGoods() ? GiveSampleAward(server, std::move(award)) : Ref<Award>();
}

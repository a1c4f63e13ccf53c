#include "app/world/wars.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/mail/data_mail.h"
#include "game/player/config_models.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/net/local_server.h"

PlayerSimpleRecord DescribeSamplePlayer(const LocalServer& server) {
  const TRBGamePlayer& player = server.player;
  return {.playerId = player.id.value_or(0),
          .name = player.name.value_or(""),
          .level = player.level.value_or(1),
          .baseLevel = 9,
          .nation = player.nation.value_or(1),
          .power = GetSamplePower(),
          .serverId = 1,
          .alliId = GetSampleAllianceId(),
          .headIcon = {kDefaultHead}};
}

PlayerSimpleRecord DescribeSampleMember(const AllianceMemberRecord& member) {
  return {.playerId = member.memberId,
          .name = member.memberName,
          .level = member.level,
          .nation = member.nation,
          .power = member.power,
          .alliId = GetSampleAllianceId(),
          .headIcon = member.headIcon,
          .headFrame = member.headFrame};
}

PlayerSimpleRecord DescribeSamplePerson(const LocalServer& server, std::int64_t id) {
  if (id == server.player.id) return DescribeSamplePlayer(server);
  for (const auto& [alliance, sample] : sampleCorps.alliances) {
    const auto member = std::ranges::find(sample.members, id, [](const auto& each) { return each->memberId; });
    if (member == sample.members.end()) continue;
    PlayerSimpleRecord person = DescribeSampleMember(**member);
    person.alliId = alliance;
    return person;
  }
  return {.playerId = id, .name = NameSamplePlayer(id)};
}

PlayerCardRecord MakeSampleCard(const PlayerSimpleRecord& player) {
  return {MakeRef<PlayerSimpleRecord>(player), player.alliId == 0
                                                   ? Ref<AllianceSimpleRecord>()
                                                   : MakeRef<AllianceSimpleRecord>(NameSampleAlliance(player.alliId))};
}

void ReportSampleFight(const LocalServer& server, const SampleFight& fight, std::vector<BattleReportRecord>& reports) {
  static std::int64_t lastId = 0;
  BattleReportRecord report{.reportId = ++lastId,
                            .pointId = fight.pointId,
                            .createdAt = host::clocks.serverTime,
                            .win = fight.stars > 0,
                            .battleStar = fight.stars,
                            .destroy = std::floor(fight.stars * 100 / 3.0)};
  static_cast<PlayerCardRecord&>(report.attacker) = MakeSampleCard(DescribeSamplePlayer(server));
  static_cast<PlayerCardRecord&>(report.defender) = MakeSampleCard(fight.rival);
  for (const auto& [slot, hero] : DescribeSampleLineUp(fight.heroes)) report.attacker.heroes.push_back(hero);
  reports.insert(reports.begin(), std::move(report));
}

namespace {

void SendNews(MailRecord mail, const std::string& reward) {
  AddSampleRewards(SplitItemRewards(reward), mail.award);
  if (mail.award.HasGoods()) mail.awardStatus = MailAwardStatus::waiting;
  SendSampleMail(MailType::system, std::move(mail));
}

}  // namespace

void MailSampleNews(int templateId, const std::string& param, const std::string& reward) {
  SendNews({.templateId = templateId, .param = {param}}, reward);
}

void MailSampleRankReward(std::int64_t activityId, std::int64_t rank, const std::string& reward) {
  constexpr int kRankReward = 33;
  SendNews({.templateId = kRankReward, .param = {std::to_string(activityId), std::to_string(rank)}}, reward);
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

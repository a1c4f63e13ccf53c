/*
 * Holds what the wars of the sample world share: who takes part, with which heroes and soldiers,
 * the battle reports, the tasks and their rewards. ReportSampleFight describes both sides through
 * the list functions and puts the report into the caller's list. Tasks are made by
 * BeginSampleWarTasks, moved on by CountSampleWarTask and paid out by ClaimSampleWarTasks, and
 * pass from unfinished through claimable to claimed. The callers own the lists of tasks and
 * reports; just the last report's number is kept here.
 */
#include "app/world/wars.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/city.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "game/activity/data_activity.h"
#include "game/common/stringutils.h"
#include "game/corps/enums.h"
#include "game/items/award.h"
#include "game/mail/data_mail.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/net/local_server.h"

namespace {

// One counter for all wars keeps report ids apart even when the reports lie in different lists.
// The first report gets 1.
std::int64_t lastReport = 0;  // of all wars
const SampleWorldPart kReports([] { lastReport = 0; });

}  // namespace

std::vector<PlayerSimpleRecord> ListSampleMembers(std::int64_t alliance) {
  std::vector<PlayerSimpleRecord> members;
  const SampleAlliance* found = FindSampleAlliance(alliance);
  if (!found) return members;
  for (const auto& member : found->members) {
    members.push_back(DescribeSamplePerson(member->memberId));
  }
  // Moves the player to the front while the others keep their order.
  std::stable_partition(members.begin(), members.end(), [&](const auto& member) {
    return member.playerId == server.player.id;
  });
  return members;
}

bool LeadsSampleAlliance() {
  const auto own = FindOwnMember();
  return own && own->title == CORPS_JOB_TYPE::leader;
}

void ForgetSampleSignUps() {
  const auto table = FindSampleActivity(SampleActivity::kTableWar, &ActivityRecord::tableWar);
  const auto scrum = FindSampleActivity(SampleActivity::kScrumWar, &ActivityRecord::scrumWar);
  // Only a sign-up that is still open is taken back; once the war has moved on, applied stays as
  // it is.
  if (table && table->stage == TableWarActivityRecord::kSignUp) table->applied = false;
  if (scrum && scrum->state == "APPLYING") scrum->applied = false;
}

std::vector<BattleHeroRecord> ListSampleHeroes(const PlayerSimpleRecord& who, const SampleHeroes& ofPlayer) {
  constexpr std::int64_t kBrandt = 3010;
  if (who.playerId == 0) return {};  // a place defends itself
  // Any other player fights with a single hero at that player's own level.
  if (who.playerId != server.player.id) return {{kBrandt, kBrandt, 0, who.level, 2}};
  std::vector<BattleHeroRecord> heroes;
  for (const auto& [slot, hero] : DescribeSampleLineUp(ofPlayer)) heroes.push_back(hero);
  return heroes;
}

std::vector<BattleTroopRecord> ListSampleSoldiers(const PlayerSimpleRecord& who) {
  if (who.playerId != server.player.id) return {{.ctArmyId = kRiflemen, .nation = who.nation, .count = 40}};
  std::vector<BattleTroopRecord> soldiers;
  // Only the soldiers matter here, so the team is asked for without heroes.
  for (const auto& [barracks, troop] : GetSampleTeam({}).soldier) {
    soldiers.push_back({.ctArmyId = troop.modelId, .nation = who.nation, .count = static_cast<double>(troop.count)});
  }
  return soldiers;
}

TeamRecord GetSampleTeam(const SampleHeroes& heroes) {
  TeamRecord team{.hero = heroes};
  const auto& lineUp = *DataBuilding.lineUp;
  for (const TRBBuilding& barracks : server.buildings) {
    const std::int64_t id = barracks.id.value_or(0);
    const auto sent = lineUp.find(id);
    // Barracks without an army type, missing from the line-up, or sending nobody are left out, so
    // each entry has at least one soldier.
    if (!barracks.armyModelId || sent == lineUp.end() || sent->second <= 0) continue;
    team.soldier[id] = {.bid = id, .modelId = *barracks.armyModelId, .count = sent->second};
  }
  return team;
}

void ReportSampleFight(const SampleFight& fight, std::vector<BattleReportRecord>& reports) {
  BattleReportRecord report{
      .reportId = ++lastReport,
      .pointId = fight.pointId,
      .createdAt = host::clocks.serverTime,
      .win = fight.stars > 0,
      .battleStar = fight.stars,
      .destroy = std::floor(fight.stars * 100 / 3.0)};
  const PlayerSimpleRecord attacker = fight.attacker.value_or(DescribeSamplePlayer());
  // Assigns only the card part of each side; the heroes are filled in separately below.
  static_cast<PlayerCardRecord&>(report.attacker) = MakeSampleCard(attacker);
  static_cast<PlayerCardRecord&>(report.defender) = MakeSampleCard(fight.defender);
  report.attacker.heroes = ListSampleHeroes(attacker, fight.heroes);
  report.defender.heroes = ListSampleHeroes(fight.defender, fight.heroes);
  report.atkArmies = ListSampleSoldiers(attacker);
  // The newest report comes first.
  reports.insert(reports.begin(), std::move(report));
}

void MailSampleWarReward(std::int64_t templateId, std::vector<std::string> param, const ConfigRow& reward) {
  MailRecord mail{.templateId = templateId, .awardStatus = MailAwardStatus::waiting, .param = std::move(param)};
  // The award must be complete before the mail is moved away. Goods from "corps_goods" don't wait
  // in the mail: they are added right away.
  AddSampleWarReward(reward, mail.award);
  AddSampleMaterials(reward.intValue("corps_goods"));
  SendSampleMail(MailType::alliance, std::move(mail));
}

SampleWarTasks BeginSampleWarTasks(const char* table) {
  SampleWarTasks tasks;
  for (const auto& row : TD.getTable(table).m_rows) {
    tasks.push_back(MakeRef(TaskRecord{.taskId = row->intValue("id")}));
  }
  return tasks;
}

void CountSampleWarTask(const char* table, SampleWarTasks& tasks, int type, std::int64_t done) {
  for (const auto& task : tasks) {
    const auto row = TD.getTable(table).row(task->taskId);
    // Claimable and claimed tasks no longer count, so a reward can't be earned twice.
    if (task->state != TaskRecord::kUnfinished || row->intValue("task_type") != type) continue;
    task->progress += done;
    // Progress may pass the goal: with 3 needed, 2 done and 2 more, it stands at 4 and the task is
    // claimable.
    if (task->progress >= row->intValue("para2")) task->state = TaskRecord::kClaimable;
  }
}

void AddSampleWarReward(const ConfigRow& task, Award& award) {
  if (const std::int64_t contribution = task.intValue("single_contribution"); contribution > 0) {
    AddSampleRewards({{RESOURCE_CODE::CONTRIBUTION, contribution}}, award);
  }
  // Serves task rows as well as the reward rows sent by mail; an empty column adds nothing.
  for (const char* column : {"res_reward", "item_reward", "member_reward", "rank_reward"}) {
    if (!task.strValue(column).empty()) AddSampleRewards(SplitItemRewards(task.strValue(column)), award);
  }
}

Ref<Award> ClaimSampleWarTasks(const char* table, SampleWarTasks& tasks, std::int64_t taskId) {
  Award award;
  for (const auto& task : tasks) {
    // A taskId of 0 claims everything that is ready. Marking a task as claimed keeps a second
    // request from paying it again.
    if (task->state != TaskRecord::kClaimable || (taskId != 0 && taskId != task->taskId)) continue;
    task->state = TaskRecord::kClaimed;
    const auto row = TD.getTable(table).row(task->taskId);
    AddSampleWarReward(*row, award);
  }
  // If nothing was ready, or it brought no goods, no award is given and the result is empty.
  return award.HasGoods() ? GiveSampleAward(std::move(award)) : Ref<Award>();
}

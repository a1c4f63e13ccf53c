// What the wars of the sample alliance have in common: who fights, what is reported of it, and the tasks.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/world/people.h"
#include "game/activity/event_records.h"
#include "game/battle/battle_reports.h"

class ConfigRow;
struct Award;
struct TaskRecord;
struct TeamRecord;

std::vector<PlayerSimpleRecord> ListSampleMembers(std::int64_t alliance);  // the player first
bool LeadsSampleAlliance();  // the player decides whether it takes part in a war; another leader always signs up
void ForgetSampleSignUps();  // a new alliance has signed up for nothing yet

// The forces of a player: for the sample player, these of his heroes, by camp, and the soldiers whom he has lined up;
// for others always the same.
using SampleHeroes = std::map<std::int64_t, std::int64_t>;
std::vector<BattleHeroRecord> ListSampleHeroes(const PlayerSimpleRecord& who, const SampleHeroes& ofPlayer);
std::vector<BattleTroopRecord> ListSampleSoldiers(const PlayerSimpleRecord& who);
// These heroes of the player, with the soldiers whom he has lined up.
TeamRecord GetSampleTeam(const SampleHeroes& heroes);

// A fight for a point. The latest report stands first.
struct SampleFight {
  int pointId = 0, stars = 0;
  PlayerSimpleRecord defender;
  SampleHeroes heroes;                         // the player's, if he takes part
  std::optional<PlayerSimpleRecord> attacker;  // absent: the player
};
void ReportSampleFight(const SampleFight& fight, std::vector<BattleReportRecord>& reports);

// Ends an alliance war: the reward in this row comes with a mail of that template, and the alliance gets its goods.
void MailSampleWarReward(std::int64_t templateId, std::vector<std::string> param, const ConfigRow& reward);

// How the wars stand, as shown in the alliance's list of activities.
AvaWarState DescribeSampleLegionWar();
ScrumWarActivityRecord DescribeSampleScrumWar();
TableWarActivityRecord DescribeSampleTableWar();

enum SampleWarTaskType { kWarAttacks = 9, kWarPlunder = 10, kWarDestroy = 31 };
using SampleWarTasks = std::vector<Ref<TaskRecord>>;
SampleWarTasks BeginSampleWarTasks(const char* table);  // all of them
void CountSampleWarTask(const char* table, SampleWarTasks& tasks, int type, std::int64_t done);
void AddSampleWarReward(const ConfigRow& task, Award& award);
// Gives the reward of a finished task, or with 0 those of all. Empty when there is nothing to claim.
Ref<Award> ClaimSampleWarTasks(const char* table, SampleWarTasks& tasks, std::int64_t taskId);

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
class LocalServer;
struct Award;
struct TaskRecord;

std::vector<PlayerSimpleRecord> ListSampleMembers(const LocalServer& server,
                                                  std::int64_t alliance);  // the player first
bool LeadsSampleAlliance();  // the player decides whether it takes part in a war; another leader always signs it up

// Whom somebody fights with: the player with those of his heroes, by camp, and with the soldiers whom he has lined up;
// others always with the same.
using SampleHeroes = std::map<std::int64_t, std::int64_t>;
std::vector<BattleHeroRecord> ListSampleHeroes(const LocalServer& server, const PlayerSimpleRecord& who,
                                               const SampleHeroes& ofPlayer);
std::vector<BattleTroopRecord> ListSampleSoldiers(const LocalServer& server, const PlayerSimpleRecord& who);

// A fight for a point. The latest report stands first.
struct SampleFight {
  int pointId = 0, stars = 0;
  PlayerSimpleRecord defender;
  SampleHeroes heroes;                         // the player's, if he takes part
  std::optional<PlayerSimpleRecord> attacker;  // absent: the player
};
void ReportSampleFight(const LocalServer& server, const SampleFight& fight, std::vector<BattleReportRecord>& reports);

// What has become of a war or a troop: a mail by its template in ct_mail, with what the text names, as it is or by its
// key, and a reward as config lists it.
void MailSampleNews(int templateId, const std::string& param = "", const std::string& reward = "");
// Ends an activity for the player: the reward for his rank, as config lists it, comes by mail.
void MailSampleRankReward(std::int64_t activityId, std::int64_t rank, const std::string& reward);

// The same for the end of an alliance war, as a mail of that template tells it. The alliance gets its goods.
void MailSampleWarReward(std::int64_t templateId, std::vector<std::string> param, const ConfigRow& reward);

// How the wars stand, as the alliance's list of activities tells it.
AvaWarState DescribeSampleLegionWar();
ScrumWarActivityRecord DescribeSampleScrumWar();

enum SampleWarTaskType { kWarAttacks = 9, kWarPlunder = 10, kWarDestroy = 31 };
using SampleWarTasks = std::vector<Ref<TaskRecord>>;
// The tasks of a table, with what was done already by task_type.
SampleWarTasks BeginSampleWarTasks(const char* table, const std::map<int, std::int64_t>& done);
void CountSampleWarTask(const char* table, SampleWarTasks& tasks, int type, std::int64_t done);
void AddSampleWarReward(const ConfigRow& task, Award& award);
// Books what the table promises; 0: for all tasks that are done. Empty when there is nothing to claim.
Ref<Award> ClaimSampleWarTasks(LocalServer& server, const char* table, SampleWarTasks& tasks, std::int64_t taskId);

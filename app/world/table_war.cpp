// The table war of the sample alliance, in quickened time. The player's attacks take score from the cities of the other
// board; once all of them are down, it is dealt anew.
#include <algorithm>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/wars.h"
#include "game/activity/activity_messages.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kActivity = 3801;
constexpr const char* kTasks = "ct_corps_table_task";
constexpr int kPoints = 10, kCityScore = 1'000, kAttacks = 5;
enum Stage { kSignUp = 1, kMatching, kBattle, kSettlement };
constexpr int kStageSeconds[] = {0, 300, 60, 7'200, 300};

struct Side {
  CorpsCardAllianceRecord alliance;
  std::vector<Ref<CorpsCardPointRecord>> cities;
};
struct TableWar {
  Side own, other;
  CorpsCardMemberStat played;  // by the player
  std::vector<Ref<TaskRecord>> tasks;
  std::vector<std::int64_t> usedHeroes;  // models
  CorpsCardStartRequest fight;
  std::vector<BattleReportRecord> reports;
  std::vector<LogEntryRecord> log;
};
TableWar war;

TableWarActivityRecord& State() { return *sampleActivities.at(kActivity)->tableWar; }

Ref<PlayerSimpleRecord> DescribeHolder(std::int64_t alliance, int point) {
  const auto holder = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(100'000 + alliance * 100 + point));
  holder->alliId = alliance;
  return holder;
}

std::vector<Ref<CorpsCardPointRecord>> Deal(std::int64_t alliance) {
  std::vector<Ref<CorpsCardPointRecord>> cities;
  for (int point = 1; point <= kPoints; ++point) {
    cities.push_back(MakeRef<CorpsCardPointRecord>(
        CorpsCardPointRecord{point, DescribeHolder(alliance, point), kCityScore, kCityScore}));
  }
  return cities;
}

void PushBoards(LocalServer& server) {
  CorpsCardBoardPush push{.alliance = {war.own.alliance, war.other.alliance}, .player = war.own.cities};
  push.player.insert(push.player.end(), war.other.cities.begin(), war.other.cities.end());
  server.Push(push);
}

// The player has made some attacks before the game begins.
void Begin(const LocalServer& server) {
  constexpr int kMade = 3, kPlundered = 750;
  const std::int64_t own = GetSampleAllianceId(), other = own == kNorthernGuard ? kIronWolves : kNorthernGuard;
  war = {};
  war.own = {{.simple = NameSampleAlliance(own), .score = 1'200}, Deal(own)};
  war.other = {{.simple = NameSampleAlliance(other), .score = 1'200}, Deal(other)};
  war.played = {MakeRef<PlayerSimpleRecord>(DescribeSamplePlayer(server)), kMade, kPlundered};
  war.own.cities[0]->player = war.played.playerInfo;
  war.own.cities[3]->currScore = war.other.cities[7]->currScore = 0;
  war.other.cities[0]->currScore -= kPlundered;
  war.tasks = BeginSampleWarTasks(kTasks, {{kWarAttacks, kMade}, {kWarPlunder, kPlundered}});
  war.log = {{host::clocks.serverTime - 25 * 3'600'000, "loc_sample_table_war_start", {}}};
  State().remainTimes = kAttacks;
}

void EnterStage(LocalServer& server, int stage) {
  TableWarActivityRecord& state = State();
  state.stage = stage;
  state.stateTiming = {host::clocks.serverTime, kStageSeconds[stage]};
  if (stage == kSignUp) state.applied = state.matchResult = state.participant = false;
  if (stage == kMatching) state.applied = true;  // the leader has seen to it
  if (stage == kBattle) {
    state.matchResult = state.participant = true;
    Begin(server);
  }
  server.After(kStageSeconds[stage], [&server, stage] { EnterStage(server, stage % kSettlement + 1); });
}

CorpsCardFinishResult Finish(LocalServer& server, int stars) {
  const auto city =
      std::ranges::find(war.other.cities, war.fight.pointId, [](const auto& held) { return held->pointId; });
  if (State().stage != kBattle || State().remainTimes == 0 || city == war.other.cities.end()) return {};
  const Ref<CorpsCardPointRecord> attacked = *city;
  const std::int64_t taken = std::min<std::int64_t>(attacked->currScore, kCityScore * stars / 3);
  attacked->currScore -= taken;
  war.own.alliance.score += taken;
  --State().remainTimes;
  ++war.played.attackNum;
  war.played.plunderScore += taken;
  for (const auto& [camp, hero] : DescribeSampleLineUp(war.fight.hero)) war.usedHeroes.push_back(hero.modelId);
  ReportSampleFight(server, {war.fight.pointId, stars, *attacked->player, war.fight.hero}, war.reports);
  const PlayerText own = war.played.playerInfo->name, &rival = attacked->player->name;
  war.log.insert(war.log.begin(), {host::clocks.serverTime, "loc_sample_table_war_fight",
                                   stars > 0 ? std::vector{own, rival} : std::vector{rival, own}});
  CountSampleWarTask(kTasks, war.tasks, kWarAttacks, 1);
  CountSampleWarTask(kTasks, war.tasks, kWarPlunder, taken);
  if (stars == 3) CountSampleWarTask(kTasks, war.tasks, kWarDestroy, 1);
  if (std::ranges::all_of(war.other.cities, [](const auto& held) { return held->currScore == 0; })) {
    ++war.other.alliance.defeated;
    war.other.cities = Deal(war.other.alliance.simple.alliId);
  }
  PushBoards(server);
  return {{}, taken};
}

CorpsCardReports Report(const CorpsCardReportRequest& request) {
  if (request.infoType == static_cast<int>(CorpsCardReportKind::kLog)) return {.log = war.log};
  CorpsCardReports reports{.view = {war.played}};
  for (const auto& city : war.own.cities) {
    if (city->player != war.played.playerInfo) reports.view.push_back({city->player, 0, 0});
  }
  if (request.memberId == war.played.playerInfo->playerId) reports.report = war.reports;
  return reports;
}

const SampleWorldPart kTableWar([](LocalServer& server) {
  war = {};
  AtSampleLogin([](LocalServer& asked) {
    if (FindSampleActivity(kActivity)) return;
    const auto activity = sampleActivities[kActivity] = MakeRef<ActivityRecord>();
    activity->activityId = kActivity;
    activity->startAt = host::clocks.serverTime - 1'000;
    activity->duration = 30 * 86'400;
    activity->tableWar = MakeRef<TableWarActivityRecord>(TableWarActivityRecord{.applied = true});
    EnterStage(asked, kBattle);
  });
  server.On<CorpsCardSignUpRequest>([](const CorpsCardSignUpRequest& request) {
    if (State().stage == kSignUp) State().applied = request.operation == 1;
    return EmptyReply{};
  });
  server.On<CorpsCardMapRequest>([&server](const auto&) {
    if (war.own.alliance.simple.alliId != GetSampleAllianceId()) Begin(server);  // he has another alliance now
    PushBoards(server);
    return CorpsCardMapReply{.player = CorpsCardPlayerState{State().remainTimes},
                             .mine = war.own.alliance,
                             .other = war.other.alliance,
                             .tasks = war.tasks,
                             .upHeroId = war.usedHeroes};
  });
  server.On<CorpsCardReportRequest>(Report);
  server.On<CorpsCardTaskRequest>([&server](const CorpsCardTaskRequest& request) {
    return CorpsCardTaskReply{ClaimSampleWarTasks(server, kTasks, war.tasks, request.taskId)};
  });
  server.On<CorpsCardStartRequest>([](const CorpsCardStartRequest& request) {
    war.fight = request;
    BattleStartReply reply = MakeSampleBattle();
    for (const auto& city : war.other.cities) {
      if (city->pointId == request.pointId) reply.enemyPlayer = city->player;
    }
    return reply;
  });
  OnSampleBattleEnd<CorpsCardFinishRequest>(
      server, [&server](const CorpsCardFinishRequest& request) { return Finish(server, request.request.starNum); });
});

}  // namespace

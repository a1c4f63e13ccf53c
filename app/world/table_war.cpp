// The table war of the sample alliance, sped up: one a day. From time to time a member of either alliance takes score
// from a city of the other one's board; the player's attacks decide who wins. A board that has been beaten is dealt
// anew.
#include <algorithm>
#include <array>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/wars.h"
#include "game/activity/data_activity.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr const char* kTasks = "ct_corps_table_task";
constexpr int kCities = 10, kCityScore = 1'000, kAttacks = 5;
using enum TableWarActivityRecord::Stage;
// Indexed by stage, so the order must follow the enum. The zero for kSignUp is never waited for:
// EnterStage shows the rest of the day instead and sets no timer.
constexpr int kStageSeconds[] = {0, 0, 60, 7'200, 300};  // the alliances sign up until the next day

enum SideId { kOwn, kOther };
// Indexed by SideId. In the 7,200 seconds of a battle the other side attacks about 26 times and
// the player's members about 24 times, so his alliance tends to fall behind without him.
constexpr int kPace[] = {300, 270};  // seconds between two attacks of a side's members

struct Side {
  CorpsCardAllianceRecord alliance;
  std::vector<CorpsCardMemberStat> members;  // the player first
  std::vector<Ref<CorpsCardPointRecord>> cities;
  std::size_t turns = 0;
};
struct TableWar {
  std::array<Side, 2> sides;
  std::vector<BattleReportRecord> reports;
  std::vector<LogEntryRecord> log;
};
// It stays as it is after the battle, so that boards and reports can still be shown, and is
// replaced when the next battle begins.
TableWar war;  // today's

struct Player {
  std::vector<Ref<TaskRecord>> tasks;
  std::vector<std::int64_t> usedHeroes;  // models
  CorpsCardStartRequest fight;           // point 0: none
};
Player player;

// The stage and its flags live in the activity's record, not in this file. The lookup throws until
// the first login has made that activity.
TableWarActivityRecord& State() { return *sampleActivities.at(SampleActivity::kTableWar)->tableWar; }

// A player who changes his alliance leaves its war.
bool IsInWar() { return FindOwnMember() && war.sides[kOwn].alliance.simple.alliId == sampleCorps.own; }

// The first members hold a city each; in a small alliance, some hold several.
void Deal(Side& side) {
  side.cities.clear();
  for (int i = 0; i < kCities && !side.members.empty(); ++i) {
    // With four members, the first gets cities 1, 5 and 9. The IDs start at 1 because point 0
    // means that there is no fight.
    const auto& holder = side.members[i % side.members.size()].playerInfo;
    side.cities.push_back(MakeRef(CorpsCardPointRecord{i + 1, holder, kCityScore, kCityScore}));
  }
}

void PushBoards() {
  if (!IsInWar()) return;
  CorpsCardBoardPush push;
  // Both boards number their cities from 1, so an ID alone doesn't tell the side. The player's
  // side goes first in both lists.
  for (const Side& side : war.sides) {
    push.alliance.push_back(side.alliance);
    push.player.insert(push.player.end(), side.cities.begin(), side.cities.end());
  }
  server.Push(push);
}

// Returns the score that it takes.
std::int64_t Attack(int side, std::size_t member, const Ref<CorpsCardPointRecord> city, int stars) {
  CorpsCardMemberStat& attacker = war.sides[side].members[member];
  Side& rivals = war.sides[side == kOwn ? kOther : kOwn];
  // A city yields a third of its full score per star, but no more than it has left: 333, 666 or
  // 1,000 for one to three stars, and 400 if only 400 remain. A lost attack takes 0 but is still
  // counted, reported and logged.
  const std::int64_t taken = std::min<std::int64_t>(city->currScore, kCityScore * stars / 3);
  city->currScore -= taken;
  war.sides[side].alliance.score += taken;
  ++attacker.attackNum;
  attacker.plunderScore += taken;
  ReportSampleFight({city->pointId, stars, *city->player, player.fight.hero, *attacker.playerInfo}, war.reports);
  const PlayerText &who = attacker.playerInfo->name, &rival = city->player->name;
  war.log.push_back({host::clocks.serverTime, "loc_sample_table_war_fight",
                     stars > 0 ? std::vector{who, rival} : std::vector{rival, who}});
  // The list can't be empty here, as the city came from it. Deal clears it, so the caller's
  // iterator is void afterwards; the Ref that was passed by value is not.
  if (std::ranges::all_of(rivals.cities, [](const auto& held) { return held->currScore == 0; })) {
    ++rivals.alliance.defeated;
    Deal(rivals);
  }
  PushBoards();
  return taken;
}

// The members other than the player take turns. They attack from the last city to the first (on the player's side, his
// own), and leave him the city that he is fighting for.
void AttackAsMember(int side) {
  Side& own = war.sides[side];
  const std::size_t first = side == kOwn ? 1 : 0;
  const auto& cities = war.sides[side == kOwn ? kOther : kOwn].cities;
  // While the player fights for a city, his own members pass it over. It thus keeps some score,
  // and the board can't be beaten and dealt anew before he is done.
  const auto city = std::find_if(cities.rbegin(), cities.rend(), [=](const auto& held) {
    return held->currScore > 0 && (side != kOwn || held->pointId != player.fight.pointId);
  });
  if (city != cities.rend() && own.members.size() > first) {
    // On the player's side the count skips index 0, the player himself: with four members, the
    // turns go 1, 2, 3, 1. The check above also keeps the divisor from being zero.
    Attack(side, first + own.turns++ % (own.members.size() - first), *city, 3);
  }
}

// Each call plans one attack and then the next, until it finds the battle over. The wait is 300
// seconds at most and the settlement alone lasts as long, with sign-up and matching to follow, so
// an old chain has ended before the next battle starts its own.
void AwaitAttack(int side) {
  server.After(kPace[side], [side] {
    if (State().stage != kBattle) return;
    AttackAsMember(side);
    AwaitAttack(side);
  });
}

// Appends the members, so war must have been emptied just before. Deal comes after them because it
// hands the cities out among them.
void Begin() {
  const std::int64_t own = GetSampleAllianceId();
  for (const int side : {kOwn, kOther}) {
    const std::int64_t id = side == kOwn ? own : own == kNorthernGuard ? kIronWolves : kNorthernGuard;
    war.sides[side].alliance.simple = NameSampleAlliance(id);
    for (const PlayerSimpleRecord& member : ListSampleMembers(id)) {
      war.sides[side].members.push_back({MakeRef<PlayerSimpleRecord>(member)});
    }
    Deal(war.sides[side]);
  }
  war.log = {{host::clocks.serverTime, "loc_sample_table_war_start", {}}};
}

void Settle() {
  constexpr std::int64_t kWarOver = 104;
  constexpr const char* kResults[] = {
      "", "loc_corps_war_result_win", "loc_corps_war_result_tie", "loc_corps_war_result_lose"};
  if (!IsInWar()) return;
  MailSampleLeftovers(kEventOver, SampleActivity::kTableWar, [] { ClaimSampleWarTasks(kTasks, player.tasks, 0); });
  const CorpsCardAllianceRecord &own = war.sides[kOwn].alliance, &other = war.sides[kOther].alliance;
  // The place picks both the result's text and the row of the reward table; entry 0 of kResults
  // only fills the gap. A player who has left the alliance gets neither this mail nor the one for
  // unclaimed tasks.
  const int place = own.score > other.score ? 1 : own.score == other.score ? 2 : 3;
  MailSampleWarReward(kWarOver, {kResults[place]}, *TD.getTable("ct_corps_table_reward").row(place));
}

// Drives the whole cycle: every stage but the sign-up plans its successor with a timer. The
// sign-up waits for the daily handler below.
void EnterStage(int stage) {
  TableWarActivityRecord& state = State();
  if (stage == kSettlement) Settle();
  state.stage = stage;
  state.stateTiming = {host::clocks.serverTime, stage == kSignUp ? GetSampleDayLeft() : kStageSeconds[stage]};
  if (stage == kSignUp) state.applied = state.matchResult = false;
  // Someone who doesn't lead is signed up as soon as the sign-up opens. The check is repeated at
  // matching for a player who has stopped leading in the meantime.
  if (stage <= kMatching) state.applied = state.applied || !LeadsSampleAlliance();  // another leader does it at once
  if (stage == kBattle) {
    state.matchResult = state.applied;
    state.remainTimes = kAttacks;
    // This also clears the heroes used and any fight left over from the last war; Finish then
    // finds no city for point 0 and returns an empty result.
    player = {.tasks = BeginSampleWarTasks(kTasks)};
    war = {};
    if (state.applied) Begin();
    // Runs even if the alliance hasn't signed up. The boards are empty then, and AttackAsMember
    // finds no city.
    for (const int side : {kOwn, kOther}) AwaitAttack(side);
  }
  if (stage == kSignUp) return;
  // Counts up by one and turns kSettlement back into 1.
  server.After(kStageSeconds[stage], [stage] { EnterStage(stage % kSettlement + 1); });
}

// Of the other side; empty when there is none.
Ref<CorpsCardPointRecord> FindCity(int pointId) {
  const auto& cities = war.sides[kOther].cities;
  const auto city = std::ranges::find(cities, pointId, [](const auto& held) { return held->pointId; });
  return city == cities.end() ? nullptr : *city;
}

CorpsCardFinishResult Finish(int stars) {
  if (State().stage != kBattle || State().remainTimes == 0 || !IsInWar()) return {};
  const auto city = FindCity(player.fight.pointId);
  if (!city) return {};
  --State().remainTimes;
  // The line-up must be read before the fight is cleared below; Attack needs it for its report,
  // too.
  for (const auto& [camp, hero] : DescribeSampleLineUp(player.fight.hero)) player.usedHeroes.push_back(hero.modelId);
  const std::int64_t taken = Attack(kOwn, 0, city, stars);
  player.fight = {};
  CountSampleWarTask(kTasks, player.tasks, kWarAttacks, 1);
  CountSampleWarTask(kTasks, player.tasks, kWarPlunder, taken);
  // This goes by the stars, not by what is left of the city: two stars that take its last 600
  // points don't count.
  if (stars == 3) CountSampleWarTask(kTasks, player.tasks, kWarDestroy, 1);
  BringSampleAward({.resources = {{TRBResourceType::GOLD, taken}}});  // the result shows the amount
  return {{}, taken};
}

CorpsCardReports Report(const CorpsCardReportRequest& request) {
  if (!IsInWar()) return {};
  if (request.infoType == static_cast<int>(CorpsCardReportKind::kLog)) return {.log = war.log};
  CorpsCardReports reports{.view = war.sides[kOwn].members};
  for (const BattleReportRecord& report : war.reports) {
    const auto isIn = [&](const BattleSideRecord& side) { return side.player->playerId == request.memberId; };
    if (isIn(report.attacker) || isIn(report.defender)) reports.report.push_back(report);
  }
  return reports;
}

const SampleWorldPart kTableWar([] {
  war = {};
  player = {};
  AtSampleLogin([] {
    if (FindSampleActivity(SampleActivity::kTableWar)) return;
    const auto activity = sampleActivities[SampleActivity::kTableWar] = MakeRef<ActivityRecord>();
    activity->activityId = SampleActivity::kTableWar;
    activity->startAt = host::clocks.serverTime - 1'000;
    activity->duration = -1;  // it never ends
    // EnterStage looks the activity up, so it must be in place before the call. The first war
    // skips the sign-up, hence applied is set here.
    activity->tableWar = MakeRef(TableWarActivityRecord{.applied = true});
    EnterStage(kBattle);
  });
  EachSampleDay([] {
    const auto activity = FindSampleActivity(SampleActivity::kTableWar, &ActivityRecord::tableWar);
    // A war that runs past midnight is left alone; only a sign-up ends with the day.
    if (activity && activity->stage == kSignUp) EnterStage(kMatching);
  });
  server.On<CorpsCardSignUpRequest>([](const CorpsCardSignUpRequest& request) {
    if (State().stage == kSignUp) State().applied = request.operation == 1;
  });
  server.On<CorpsCardMapRequest>([](const auto&) {
    if (!IsInWar()) throw LocalServer::Refused();
    // Opening the map gives up an unfinished fight and frees its city for the other members.
    player.fight = {};
    PushBoards();
    return CorpsCardMapReply{
        .player = CorpsCardPlayerState{State().remainTimes},
        .mine = war.sides[kOwn].alliance,
        .other = war.sides[kOther].alliance,
        .tasks = player.tasks,
        .upHeroId = player.usedHeroes};
  });
  server.On<CorpsCardReportRequest>(Report);
  server.On<CorpsCardTaskRequest>([](const CorpsCardTaskRequest& request) {
    return CorpsCardTaskReply{ClaimSampleWarTasks(kTasks, player.tasks, request.taskId)};
  });
  server.On<CorpsCardStartRequest>([](const CorpsCardStartRequest& request) {
    const auto city = FindCity(request.pointId);
    if (!IsInWar() || !city || city->currScore == 0) throw LocalServer::Refused();
    // The request that ends the battle brings only the stars, so Finish takes the city and the
    // heroes from here. A refused request leaves the earlier fight as it was.
    player.fight = request;
    BattleStartReply reply = MakeSampleBattle(GetSampleTeam(request.hero));
    reply.enemyPlayer = city->player;
    return reply;
  });
  OnSampleBattleEnd<CorpsCardFinishRequest>([](const CorpsCardFinishRequest& request) {
    return Finish(request.request.starNum);
  });
});

}  // namespace

TableWarActivityRecord DescribeSampleTableWar() {
  // Worked out at each call, because the player may leave the alliance during the war.
  State().participant = State().matchResult && IsInWar();
  return State();
}

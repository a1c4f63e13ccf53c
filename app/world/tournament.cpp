// Two tournaments in quickened time: each stage lasts some minutes. In that of heroes the player wins until the
// semi-final; in the sieges he has to fight himself, and whoever doesn't is out.
#include <algorithm>
#include <cmath>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/activity/activity_messages.h"
#include "game/common/stringutils.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kHeroes = 4401, kSiege = 4402;  // activities
constexpr std::int64_t kZone = 9'001, kOtherZone = 9'002, kRivals = 60'000;
constexpr std::int64_t kCheerCoin = 161340036;
constexpr int kStageSeconds = 600, kTeams = 3, kDefenders = 10, kEntrants = 16;
enum Stage { kElection, kGroupQuarter, kGroupSemi, kGroupLast, kQuarter, kSemi, kLast, kFinished };
constexpr const char* kStages[] = {"MASS_ELECTION", "GROUP_QUARTER_FINAL", "GROUP_SEMI_FINAL", "GROUP_LAST_FINAL",
                                   "QUARTER_FINAL", "SEMI_FINAL",          "LAST_FINAL",       "FINISHED"};

struct Cheer {
  TopPvpMatchAddress match;
  std::int64_t player = 0, coins = 0;
  int stage = 0;
  std::int64_t reward = 0;  // once the player has won
};
struct Tournament {
  std::int64_t id = 0;
  int stage = kElection, reached = kElection;         // the tournament's, and the player's highest
  std::map<int, bool> outcome;                        // the player's matches, by stage
  std::map<int, std::map<int, bool>> sieges;          // and his sieges in them, by team
  std::vector<std::int64_t> group, finals;            // whoever goes on stands before the one whom he has beaten
  std::map<std::int64_t, TopPvpStartRequest> fights;  // by battle

  bool IsSiege() const { return id == kSiege; }
};
std::map<std::int64_t, Tournament> tournaments;
std::map<std::int64_t, std::vector<Cheer>> cheers;  // by tournament

TopArenaRecord& Arena(const Tournament& tournament) { return *sampleActivities.at(tournament.id)->topArena; }

std::map<int, TopPvpTeamResult> MakeTeams(bool isFought, bool hasWon) {
  std::map<int, TopPvpTeamResult> teams;
  for (int team = 1; team <= kTeams; ++team) {
    TopPvpTeamResult& result = teams[team];
    result.hero[1] = {.modelId = 4000 + team, .level = 20, .star = 2};
    if (!isFought) continue;
    result.win = hasWon == (team != 2);
    result.reportId = team;
    result.hurt = 12'000;
    result.kill = 8;
    result.time = 45 + team;
  }
  return teams;
}

// A siege that the player hasn't fought is lost when the stage ends.
void ShowSieges(const Tournament& tournament, int stage, TopPvpMatchSide& own, TopPvpMatchSide& rival) {
  const auto fought = tournament.sieges.find(stage);
  for (int team = 1; team <= kTeams; ++team) {
    std::optional<bool> isWon;
    if (tournament.stage > stage) isWon = false;
    if (fought != tournament.sieges.end() && fought->second.contains(team)) isWon = fought->second.at(team);
    TopPvpTeamResult &mine = own.form[team], &theirs = rival.form[team];
    mine.win = isWon;
    theirs.win = isWon ? std::optional(!*isWon) : std::nullopt;
    mine.battleStar = isWon.value_or(false) ? 3 : 0;
    mine.reportId = theirs.reportId = 0;
  }
}

// The first wins, unless the player's match went the other way.
TopPvpMatch MakeMatch(const LocalServer& server, const Tournament& tournament, int stage, std::int64_t left,
                      std::int64_t right) {
  const std::int64_t own = *server.player.id;
  const auto outcome = tournament.outcome.find(stage);
  const bool isFought = tournament.stage > stage, isOwn = left == own || right == own,
             isLeftWinner = !isOwn || outcome == tournament.outcome.end() || outcome->second == (left == own);
  TopPvpMatch match{.left = {left, MakeTeams(isFought, isLeftWinner)},
                    .right = {right, MakeTeams(isFought, !isLeftWinner)},
                    .winner = !isFought      ? 0
                              : isLeftWinner ? left
                                             : right};
  if (!tournament.IsSiege()) return match;
  for (TopPvpMatchSide* side : {&match.left, &match.right}) {
    for (int team = 1; team <= kTeams; ++team) side->form[kDefenders + team].hero = side->form[team].hero;
  }
  if (left == own) ShowSieges(tournament, stage, match.left, match.right);
  if (right == own) ShowSieges(tournament, stage, match.right, match.left);
  return match;
}

// Eight players; a bracket is known up to the round that is played.
TopPvpBracket MakeBracket(const LocalServer& server, const Tournament& tournament,
                          const std::vector<std::int64_t>& players, int firstStage) {
  const auto meet = [&](int stage, std::size_t left, std::size_t right) {
    return MakeMatch(server, tournament, stage, players[left], players[right]);
  };
  TopPvpBracket bracket;
  for (std::size_t i = 0; i < 4; ++i) bracket.quarter.push_back(meet(firstStage, 2 * i, 2 * i + 1));
  if (tournament.stage > firstStage) bracket.semi = {meet(firstStage + 1, 0, 2), meet(firstStage + 1, 4, 6)};
  if (tournament.stage > firstStage + 1) {
    bracket.last = meet(firstStage + 2, 0, 4);
    if (firstStage == kQuarter) bracket.last2 = meet(firstStage + 2, 2, 6);
  }
  return bracket;
}

void ShowStage(const LocalServer& server, const Tournament& tournament) {
  TopArenaRecord& arena = Arena(tournament);
  arena.stage = kStages[tournament.stage];
  arena.selfHighStage = kStages[tournament.reached];
  TopPvpMassStat& own = arena.mass.at(*server.player.id).massStat;
  own.winCount = static_cast<int>(std::ranges::count_if(
      arena.massOpponent, [](const auto& entry) { return entry.second.form->win.value_or(false); }));
  own.battleStar = 3 * own.winCount;
  if (tournament.stage >= kGroupQuarter) {
    std::vector<std::int64_t> others;
    for (std::int64_t i = 8; i < kEntrants; ++i) others.push_back(kRivals + i);
    arena.groupStage = {{1, MakeBracket(server, tournament, tournament.group, kGroupQuarter)},
                        {2, MakeBracket(server, tournament, others, kGroupQuarter)}};
  }
  if (tournament.stage >= kQuarter) arena.groupFinal = MakeBracket(server, tournament, tournament.finals, kQuarter);
}

// ---- The course of a tournament ----

bool HasPlayerWon(const Tournament& tournament) {
  if (!tournament.IsSiege()) return tournament.stage != kSemi;
  if (tournament.stage == kElection) {
    return std::ranges::any_of(Arena(tournament).massOpponent,
                               [](const auto& entry) { return entry.second.form->win.value_or(false); });
  }
  const auto fought = tournament.sieges.find(tournament.stage);
  return fought != tournament.sieges.end() &&
         std::ranges::count_if(fought->second, [](const auto& siege) { return siege.second; }) >= 2;
}

void EndStage(const LocalServer& server, Tournament& tournament) {
  if (tournament.reached < tournament.stage) return;  // the player is out
  const bool hasWon = tournament.outcome[tournament.stage] = HasPlayerWon(tournament);
  // Whoever loses a semi-final of the zone still fights for the third place.
  if (hasWon || tournament.stage == kSemi) tournament.reached = std::min<int>(tournament.stage + 1, kLast);
  if (hasWon || tournament.stage == kElection || tournament.stage == kLast) return;
  // His part of the bracket changes places with that of his rival.
  auto& players = tournament.stage < kQuarter ? tournament.group : tournament.finals;
  const std::ptrdiff_t part = std::ptrdiff_t{1} << (tournament.stage - kGroupQuarter) % 3;
  std::swap_ranges(players.begin(), players.begin() + part, players.begin() + part);
}

// ---- Cheering ----

// The match at which somebody was cheered; null when there is no such match.
const TopPvpMatch* FindMatch(const TopArenaRecord& arena, const Cheer& cheer) {
  const auto group = arena.groupStage.find(cheer.match.subGrpId);
  const bool isFinal = cheer.stage >= kQuarter;
  if (cheer.stage < kGroupQuarter || (!isFinal && group == arena.groupStage.end())) return nullptr;
  const TopPvpBracket& bracket = isFinal ? arena.groupFinal : group->second;
  const int round = (cheer.stage - kGroupQuarter) % 3, place = cheer.match.subGrpIndex;
  if (round == 2) {
    const auto& match = place == 2 ? bracket.last2 : bracket.last;
    return match ? &*match : nullptr;
  }
  const auto& matches = round == 0 ? bracket.quarter : bracket.semi;
  return place >= 1 && place <= std::ssize(matches) ? &matches[static_cast<std::size_t>(place - 1)] : nullptr;
}

// Everybody's coins on a player in one stage.
std::int64_t CountCoins(std::int64_t id, int stage, std::int64_t player) {
  std::int64_t coins = 100 * (1 + player % 7);
  for (const Cheer& cheer : cheers[id]) {
    if (cheer.stage == stage && cheer.player == player) coins += cheer.coins;
  }
  return coins;
}

// Whoever has cheered the winner gets his coins back with the profit that was promised.
void PayCheers(LocalServer& server, std::int64_t id) {
  const TopArenaRecord& arena = Arena(tournaments.at(id));
  for (Cheer& cheer : cheers[id]) {
    const TopPvpMatch* match = FindMatch(arena, cheer);
    if (cheer.reward > 0 || !match || match->winner != cheer.player) continue;
    const std::int64_t rival = match->left.pid == cheer.player ? match->right.pid : match->left.pid,
                       own = CountCoins(id, cheer.stage, cheer.player), all = own + CountCoins(id, cheer.stage, rival);
    const std::string odds = TopPvpCheerOdds(static_cast<double>(all), static_cast<double>(own),
                                             arena.mass.at(cheer.player).hisMaxPower, arena.mass.at(rival).hisMaxPower);
    cheer.reward = std::llround(static_cast<double>(cheer.coins) * ToNumber(odds).value_or(1));
    BringSampleAward(server, {.items = {{kCheerCoin, cheer.reward}}});
  }
}

void Advance(LocalServer& server, std::int64_t id) {
  Tournament& tournament = tournaments.at(id);
  if (tournament.stage == kFinished) return;
  EndStage(server, tournament);
  ++tournament.stage;
  if (tournament.stage == kGroupQuarter && tournament.reached < kGroupQuarter) {  // somebody else has the place
    tournament.group[0] = kRivals + kEntrants;
  }
  if (tournament.stage == kQuarter) {
    tournament.finals = {tournament.group[0]};
    for (std::int64_t i = 8; i < kEntrants - 1; ++i) tournament.finals.push_back(kRivals + i);
  }
  TopArenaRecord& arena = Arena(tournament);
  arena.timing = {host::clocks.serverTime, kStageSeconds};
  if (!tournament.IsSiege()) {
    for (auto& [key, opponent] : arena.massOpponent) opponent.form->win = opponent.index != 3;
  }
  ShowStage(server, tournament);
  PayCheers(server, id);
  server.Push(ActivityRedPush{id, true});
  server.After(kStageSeconds, [&server, id] { Advance(server, id); });
}

void Begin(LocalServer& server, std::int64_t id) {
  Tournament& tournament = tournaments[id];
  tournament.id = id;
  const auto activity = sampleActivities[id] = MakeRef<ActivityRecord>();
  activity->activityId = id;
  activity->startAt = host::clocks.serverTime - 1000;
  activity->duration = 30 * 86'400;
  activity->topArena = MakeRef<TopArenaRecord>();
  TopArenaRecord& arena = *activity->topArena;
  arena.matched = true;
  arena.periodId = 2;
  arena.gid = kZone;
  arena.groupIndex = {{kZone, 1}, {kOtherZone, 2}};
  arena.selfSubGrpId = 1;
  arena.timing = {host::clocks.serverTime, kStageSeconds};
  std::vector<std::int64_t> players = {*server.player.id};
  for (std::int64_t i = 1; i <= kEntrants; ++i) players.push_back(kRivals + i);
  tournament.group.assign(players.begin(), players.begin() + 8);
  for (const std::int64_t player : players) {
    const auto card = DescribeSampleCard(player);
    arena.mass[player] = {.player = card,
                          .massStat = {.winCount = static_cast<int>(5 - player % 5),
                                       .killed = 20 + player % 7,
                                       .hurt = 30'000,
                                       .time = 300},
                          .hisMaxPower = static_cast<double>(card.player->power)};
  }
  for (int i = 1; i <= 5; ++i) {
    arena.massOpponent[i] = {.pid = kRivals + i,
                             .index = i,
                             .form = TopPvpMassForm{.hero = {{.modelId = 4000 + i, .level = 18, .star = 1}}}};
  }
  ShowStage(server, tournament);
  server.After(kStageSeconds, [&server, id] { Advance(server, id); });
}

// ---- Sieges: the player's fights ----

TopPvpStartReply Start(const LocalServer& server, const TopPvpStartRequest& request) {
  const auto found = tournaments.find(request.actId);
  if (found == tournaments.end() || !found->second.IsSiege()) return {};
  auto& fights = found->second.fights;
  const std::int64_t battle = static_cast<std::int64_t>(fights.size()) + 1;
  fights[battle] = request;
  const auto start = MakeRef<BattleStartReply>(MakeSampleBattle());
  start->enemyPlayer = DescribeSampleCard(request.targetPid).player;
  return {.battleId = battle, .actId = request.actId, .enemyPlayer = start->enemyPlayer, .startBattle = start};
}

void Finish(const LocalServer& server, const TopPvpResultRequest& request) {
  const auto found = tournaments.find(request.actId);
  if (found == tournaments.end() || !found->second.fights.contains(request.battleId)) return;
  Tournament& tournament = found->second;
  const TopPvpStartRequest& fight = tournament.fights.at(request.battleId);
  const bool isWon = request.starNum > 0;
  if (tournament.stage > kElection) {
    tournament.sieges[tournament.stage].emplace(fight.formId, isWon);
  } else {
    for (auto& [key, opponent] : Arena(tournament).massOpponent) {
      if (opponent.pid == fight.targetPid && !opponent.form->win) opponent.form->win = isWon;
    }
  }
  ShowStage(server, tournament);
}

const SampleWorldPart kTournaments([](LocalServer& server) {
  tournaments.clear();
  cheers.clear();
  AtSampleLogin([](LocalServer& asked) {
    if (!asked.player.id || !tournaments.empty()) return;
    for (const std::int64_t id : {kHeroes, kSiege}) Begin(asked, id);
  });
  server.On<TopPvpTeamRequest>([](const TopPvpTeamRequest& request) {
    if (tournaments.contains(request.actId)) Arena(tournaments.at(request.actId)).form[request.id] = request.form;
    return EmptyReply{};
  });
  server.On<TopPvpStartRequest>([&server](const TopPvpStartRequest& request) { return Start(server, request); });
  server.On<TopPvpResultRequest>([&server](const TopPvpResultRequest& request) {
    Finish(server, request);
    return EmptyReply{};
  });
  server.On<TopPvpZoneRequest>([](const TopPvpZoneRequest& request) {
    if (!tournaments.contains(request.actId)) return TopPvpZoneReply{};
    const auto arena = MakeRef<TopArenaRecord>(Arena(tournaments.at(request.actId)));
    if (request.groupId == kZone) return TopPvpZoneReply{arena};
    arena->gid = request.groupId;  // another zone: the player isn't in it
    arena->matched = false;
    arena->form.clear();
    return TopPvpZoneReply{arena};
  });
  server.On<TopPvpHistoryRequest>([](const TopPvpHistoryRequest& request) {
    const std::int64_t month = 30 * 86'400;
    TopPvpWinnersReply reply{.timing = {host::clocks.serverTime - (3 - request.periodId) * month * 1000, month}};
    for (int i = 0; i < 3 - request.periodId % 2; ++i)
      reply.player.push_back(DescribeSampleCard(kRivals + request.groupIndex + i));
    return reply;
  });
  server.On<TopPvpTopEightRequest>([](const TopPvpTopEightRequest& request) {
    TopPvpWinnersReply reply;
    for (int i = 1; i <= 8; ++i) reply.player.push_back(DescribeSampleCard(kRivals + (i + request.groupIndex) % 8 + 1));
    return reply;
  });
  server.On<TopPvpMatchReportRequest>([](const TopPvpMatchReportRequest&) {
    return TopPvpMatchReport{{DescribeSampleCard(kRivals + 1), MakeTeams(true, true)},
                             {DescribeSampleCard(kRivals + 2), MakeTeams(true, false)}};
  });
  server.On<TopPvpOwnReportsRequest>([&server](const TopPvpOwnReportsRequest& request) {
    const auto fight = MakeRef<BattleReportRecord>();
    fight->reportId = 1;
    fight->createdAt = host::clocks.serverTime - 7'500'000;
    fight->win = true;
    static_cast<PlayerCardRecord&>(fight->attacker) = DescribeSampleCard(*server.player.id);
    static_cast<PlayerCardRecord&>(fight->defender) = DescribeSampleCard(kRivals + 1);
    fight->attacker.heroes = {{.modelId = 4001, .level = 20, .star = 2, .stat = HeroStatRecord{9'000, 3'000, 0}},
                              {.modelId = 4002, .level = 20, .star = 2, .stat = HeroStatRecord{3'000, 1'000, 500}}};
    fight->defender.heroes = {{.modelId = 4003, .level = 18, .star = 1, .stat = HeroStatRecord{4'000, 12'000, 0}}};
    if (request.actId == kSiege) return TopPvpOwnReportsReply{{{.city = fight}}};
    return TopPvpOwnReportsReply{{{.arena = fight}}};
  });

  // ---- Cheering ----
  server.On<TopPvpTallyRequest>([](const TopPvpTallyRequest& request) {
    TopPvpCheerReply reply;
    if (!tournaments.contains(request.actId)) return reply;
    const int stage = request.stage - 2;  // the client counts from the grouping on
    for (const auto& [player, entrant] : Arena(tournaments.at(request.actId)).mass)
      reply.encourage[player] = {1 + player % 7, CountCoins(request.actId, stage, player)};
    for (const Cheer& cheer : cheers[request.actId]) {
      if (cheer.stage == stage) reply.self[cheer.player] += cheer.coins;
    }
    return reply;
  });
  server.On<TopPvpCheerRequest>([](const TopPvpCheerRequest& request) {
    if (!tournaments.contains(request.actId) || !TakeSampleItems({ItemCount{kCheerCoin, request.score}}))
      return EmptyReply{};
    cheers[request.actId].push_back(
        {{.groupId = request.groupId, .subGrpId = request.subGrpId, .subGrpIndex = request.subGrpIndex},
         request.targetPid,
         request.score,
         tournaments.at(request.actId).stage});
    return EmptyReply{};
  });
  server.On<TopPvpCheerListRequest>([](const TopPvpCheerListRequest& request) {
    TopPvpCheerListReply reply;
    for (const Cheer& cheer : cheers[request.actId]) {
      const TopArenaRecord& arena = Arena(tournaments.at(request.actId));
      const TopPvpMatch* match = FindMatch(arena, cheer);
      if (!match) continue;
      const std::int64_t left = match->left.pid == cheer.player ? cheer.coins : 0, right = cheer.coins - left;
      reply.encourage.push_back({.stage = kStages[cheer.stage],
                                 .groupIndex = 1,
                                 .subGrpId = cheer.match.subGrpId,
                                 .left = DescribeSampleCard(match->left.pid),
                                 .right = DescribeSampleCard(match->right.pid),
                                 .leftSupportAmount = CountCoins(request.actId, cheer.stage, match->left.pid),
                                 .rightSupportAmount = CountCoins(request.actId, cheer.stage, match->right.pid),
                                 .leftHisMaxPower = arena.mass.at(match->left.pid).hisMaxPower,
                                 .rightHisMaxPower = arena.mass.at(match->right.pid).hisMaxPower,
                                 .selfLeftSupport = left,
                                 .selfRightSupport = right,
                                 .winner = match->winner,
                                 .reward = cheer.reward});
    }
    return reply;
  });
});

}  // namespace

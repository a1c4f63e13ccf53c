// A tournament of heroes in quickened time: each stage lasts some minutes. The player wins until the semi-final.
#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "game/activity/activity_messages.h"
#include "game/common/stringutils.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kActivity = 4401, kZone = 9'001, kOtherZone = 9'002, kRivals = 60'000;
constexpr std::int64_t kCheerCoin = 161340036;
constexpr int kStageSeconds = 600;
constexpr const char* kStages[] = {"MASS_ELECTION", "GROUP_QUARTER_FINAL", "GROUP_SEMI_FINAL", "GROUP_LAST_FINAL",
                                   "QUARTER_FINAL", "SEMI_FINAL",          "LAST_FINAL",       "FINISHED"};

struct Cheer {
  TopPvpMatchAddress match;
  std::int64_t player = 0, coins = 0;
};
std::vector<Cheer> cheers;
int stage = 0;  // of kStages

TopArenaRecord& Arena() { return *sampleActivities.at(kActivity)->topArena; }

PlayerCardRecord DescribeEntrant(const LocalServer& server, std::int64_t id) {
  static constexpr const char* kNames[] = {"Reed", "Ito", "Novak", "Lund", "Costa", "Haddad", "Moreau"};
  if (id == server.player.id) {
    return {MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = id,
                                                           .name = server.player.name.value_or(""),
                                                           .level = 12,
                                                           .nation = server.player.nation.value_or(0),
                                                           .power = 9'500,
                                                           .serverId = 1}),
            {}};
  }
  const std::int64_t number = id - kRivals;
  return {MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = id,
                                                         .name = std::string("Marshal ") + kNames[number % 7],
                                                         .level = static_cast<int>(10 + number),
                                                         .nation = static_cast<int>(1 + number % 7),
                                                         .power = 8'000 + 400 * number,
                                                         .serverId = 1 + number % 3}),
          {}};
}

std::map<int, TopPvpTeamResult> MakeTeams(bool isFought, bool hasWon) {
  std::map<int, TopPvpTeamResult> teams;
  for (int team = 1; team <= 3; ++team) {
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

// The first of the two wins.
TopPvpMatch MakeMatch(std::int64_t left, std::int64_t right, bool isFought) {
  return {.left = {left, MakeTeams(isFought, true)},
          .right = {right, MakeTeams(isFought, false)},
          .winner = isFought ? left : 0};
}

// Eight players by their strength; a bracket is known up to the round that is played.
TopPvpBracket MakeBracket(const std::vector<std::int64_t>& players, int fought, bool hasThirdPlace) {
  TopPvpBracket bracket;
  for (std::size_t i = 0; i < 4; ++i)
    bracket.quarter.push_back(MakeMatch(players[2 * i], players[2 * i + 1], fought > 0));
  if (fought >= 1)
    bracket.semi = {MakeMatch(players[0], players[2], fought > 1), MakeMatch(players[4], players[6], fought > 1)};
  if (fought >= 2) bracket.last = MakeMatch(players[0], players[4], fought > 2);
  if (fought >= 2 && hasThirdPlace) bracket.last2 = MakeMatch(players[2], players[6], fought > 2);
  return bracket;
}

void ShowStage(LocalServer& server) {
  TopArenaRecord& arena = Arena();
  const std::int64_t me = *server.player.id;
  std::vector<std::int64_t> groups = {me}, finals;
  for (std::int64_t i = 1; i <= 7; ++i) groups.push_back(kRivals + i);
  finals = {kRivals + 1, kRivals + 2, me, kRivals + 3, kRivals + 4, kRivals + 5, kRivals + 6, kRivals + 7};
  arena.stage = kStages[stage];
  arena.selfHighStage = kStages[std::min(stage, 5)];
  arena.timing = {host::clocks.serverTime, kStageSeconds};
  if (stage >= 1)
    arena.groupStage = {{1, MakeBracket(groups, std::min(stage - 1, 3), false)},
                        {2, MakeBracket(finals, std::min(stage - 1, 3), false)}};
  if (stage >= 4) arena.groupFinal = MakeBracket(finals, stage - 4, true);
  for (auto& [key, opponent] : arena.massOpponent) {
    if (stage > 0) opponent.form->win = opponent.index != 3;
  }
}

void Advance(LocalServer& server) {
  if (stage + 1 == std::ssize(kStages)) return;
  ++stage;
  ShowStage(server);
  server.Push(ActivityRedPush{kActivity, true});
  server.After(kStageSeconds, [&server] { Advance(server); });
}

void SetUp(LocalServer& server) {
  const auto activity = sampleActivities[kActivity] = MakeRef<ActivityRecord>();
  activity->activityId = kActivity;
  activity->startAt = host::clocks.serverTime - 1000;
  activity->duration = 30 * 86'400;
  activity->topArena = MakeRef<TopArenaRecord>();
  TopArenaRecord& arena = *activity->topArena;
  arena.matched = true;
  arena.periodId = 2;
  arena.gid = kZone;
  arena.groupIndex = {{kZone, 1}, {kOtherZone, 2}};
  arena.selfSubGrpId = 1;
  std::vector<std::int64_t> players = {*server.player.id};
  for (std::int64_t i = 1; i <= 7; ++i) players.push_back(kRivals + i);
  for (const std::int64_t id : players) {
    const auto card = DescribeEntrant(server, id);
    arena.mass[id] = {
        .player = card,
        .massStat = {.winCount = static_cast<int>(5 - id % 5), .killed = 20 + id % 7, .hurt = 30'000, .time = 300},
        .hisMaxPower = static_cast<double>(card.player->power)};
  }
  for (int i = 1; i <= 5; ++i) {
    arena.massOpponent[i] = {.pid = kRivals + i,
                             .index = i,
                             .form = TopPvpMassForm{.hero = {{.modelId = 4000 + i, .level = 18, .star = 1}}}};
  }
  ShowStage(server);
}

const SampleWorldPart kTournament([](LocalServer& server) {
  stage = 0;
  cheers.clear();
  server.After(kStageSeconds, [&server] { Advance(server); });
  AtSampleLogin([](LocalServer& server) {
    if (server.player.id && !sampleActivities.contains(kActivity)) SetUp(server);
  });
  server.On<TopPvpTeamRequest>([](const TopPvpTeamRequest& request) {
    Arena().form[request.id] = request.form;
    return EmptyReply{};
  });
  server.On<TopPvpZoneRequest>([](const TopPvpZoneRequest& request) {
    const auto arena = MakeRef<TopArenaRecord>(Arena());
    if (request.groupId == kZone) return TopPvpZoneReply{arena};
    arena->gid = request.groupId;  // another zone: the player isn't in it
    arena->matched = false;
    arena->form.clear();
    return TopPvpZoneReply{arena};
  });
  server.On<TopPvpHistoryRequest>([&server](const TopPvpHistoryRequest& request) {
    const std::int64_t month = 30 * 86'400;
    TopPvpWinnersReply reply{.timing = {host::clocks.serverTime - (3 - request.periodId) * month * 1000, month}};
    for (int i = 0; i < 3 - request.periodId % 2; ++i)
      reply.player.push_back(DescribeEntrant(server, kRivals + request.groupIndex + i));
    return reply;
  });
  server.On<TopPvpTopEightRequest>([&server](const TopPvpTopEightRequest& request) {
    TopPvpWinnersReply reply;
    for (int i = 1; i <= 8; ++i)
      reply.player.push_back(DescribeEntrant(server, kRivals + (i + request.groupIndex) % 8 + 1));
    return reply;
  });
  server.On<TopPvpMatchReportRequest>([&server](const TopPvpMatchReportRequest&) {
    return TopPvpMatchReport{{DescribeEntrant(server, kRivals + 1), MakeTeams(true, true)},
                             {DescribeEntrant(server, kRivals + 2), MakeTeams(true, false)}};
  });
  server.On<TopPvpOwnReportsRequest>([&server](const TopPvpOwnReportsRequest&) {
    const auto fight = MakeRef<BattleReportRecord>();
    fight->reportId = 1;
    fight->createdAt = host::clocks.serverTime - 7'500'000;
    fight->win = true;
    static_cast<PlayerCardRecord&>(fight->attacker) = DescribeEntrant(server, *server.player.id);
    static_cast<PlayerCardRecord&>(fight->defender) = DescribeEntrant(server, kRivals + 1);
    fight->attacker.heroes = {{.modelId = 4001, .level = 20, .star = 2, .stat = HeroStatRecord{9'000, 3'000, 0}},
                              {.modelId = 4002, .level = 20, .star = 2, .stat = HeroStatRecord{3'000, 1'000, 500}}};
    fight->defender.heroes = {{.modelId = 4003, .level = 18, .star = 1, .stat = HeroStatRecord{4'000, 12'000, 0}}};
    return TopPvpOwnReportsReply{{{.arena = fight}}};
  });

  // ---- Cheering ----
  server.On<TopPvpTallyRequest>([](const TopPvpTallyRequest& request) {
    TopPvpCheerReply reply;
    for (std::int64_t i = 1; i <= 7; ++i) reply.encourage[kRivals + i] = {i, 100 * i};
    for (const Cheer& cheer : cheers) {
      if (request.subGrpIndex != 0 && cheer.match.subGrpIndex != request.subGrpIndex) continue;
      reply.self[cheer.player] += cheer.coins;
      reply.encourage[cheer.player].amount += cheer.coins;
    }
    return reply;
  });
  server.On<TopPvpCheerRequest>([](const TopPvpCheerRequest& request) {
    if (!TakeSampleItems({ItemCount{kCheerCoin, request.score}})) return EmptyReply{};
    cheers.push_back({{.groupId = request.groupId, .subGrpId = request.subGrpId, .subGrpIndex = request.subGrpIndex},
                      request.targetPid,
                      request.score});
    return EmptyReply{};
  });
  server.On<TopPvpCheerListRequest>([&server](const TopPvpCheerListRequest&) {
    TopPvpCheerListReply reply;
    for (const Cheer& cheer : cheers) {
      reply.encourage.push_back({.stage = kStages[stage],
                                 .groupIndex = 1,
                                 .subGrpId = cheer.match.subGrpId,
                                 .left = DescribeEntrant(server, cheer.player),
                                 .right = DescribeEntrant(server, kRivals + 7),
                                 .leftSupportAmount = cheer.coins,
                                 .rightSupportAmount = 100,
                                 .leftHisMaxPower = 9'000,
                                 .rightHisMaxPower = 9'000,
                                 .selfLeftSupport = cheer.coins});
    }
    return reply;
  });
});

}  // namespace

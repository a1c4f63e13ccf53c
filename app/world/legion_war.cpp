// The legion war of the sample alliance, in quickened time: its stages last minutes, and marches seconds.
#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/wars.h"
#include "game/common/server_timing.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/items/award.h"
#include "game/player/resources.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr std::int64_t kOpponent = kNorthernGuard, kRival = 50'201;
constexpr int kOwnBase = 1, kEnemyBase = 25, kPoints = 25;
constexpr int kEnrolment = 2, kMatching = 3, kPreparation = 4, kBattle = 5, kFrenzy = 6, kSettlement = 7;
constexpr int kStageSeconds[] = {0, 60, 120, 60, 600, 900, 300, 300};  // by stage

constexpr const char* kTasks = "ct_corps_war_task";

struct Score {
  double points = 0;
  std::int64_t at = 0;  // ms
};
struct LegionWar {
  int stage = kPreparation;
  std::int64_t stageBegin = 0;
  bool isApply = true, settleClaimed = false;
  FormationsReply formations;
  CorpsBattlePlayerRecord player;
  std::map<int, Ref<CorpsBattlePointRecord>> points;
  std::map<int, MapMarkRecord> marks;
  SampleWarTasks tasks;
  Score own{1'200}, other{1'500};
  std::map<std::int64_t, int> garrisons;  // of the player's alliance, by member: the point, or the base
  Ref<CorpsBattleMarchRecord> march;      // the player's troop, while it isn't at home
  int stay = kOwnBase, fightingFor = 0;
  std::int64_t marches = 0;  // counts them: a stopped one doesn't arrive
};
LegionWar war;

int CountPoints(bool isOwn) {
  const std::int64_t id = isOwn ? sampleCorps.own : kOpponent;
  return static_cast<int>(std::ranges::count_if(
      war.points, [id](const auto& point) { return point.second->occupier && point.second->occupier->alliId == id; }));
}

// Half a point a second for each point that a side holds in the battle.
double GetScoreSpeed(bool isOwn) { return war.stage == kBattle || war.stage == kFrenzy ? 0.5 * CountPoints(isOwn) : 0; }

// Before a side gains or loses a point, and before a stage ends: what has come in until now stays.
void BankScores() {
  for (const bool isOwn : {true, false}) {
    Score& score = isOwn ? war.own : war.other;
    const std::int64_t now = host::clocks.serverTime;
    score.points += GetScoreSpeed(isOwn) * static_cast<double>(now - score.at) / 1000;
    score.at = now;
  }
}

CorpsBattleSideRecord DescribeSide(bool isOwn) {
  const Score& score = isOwn ? war.own : war.other;
  return {.simple = NameSampleAlliance(isOwn ? sampleCorps.own : kOpponent),
          .score = static_cast<std::int64_t>(score.points),
          .scoreSpeed = GetScoreSpeed(isOwn),
          .scoredAt = score.at,
          .zoneId = isOwn ? 1 : 2,
          .preparedPoints = isOwn ? 3 : 2,
          .baseId = isOwn ? kOwnBase : kEnemyBase};
}

void EnterStage(LocalServer& server, int stage) {
  BankScores();
  war.stage = stage;
  war.stageBegin = host::clocks.serverTime;
  if (stage == kEnrolment) {
    war.isApply = war.settleClaimed = false;
    war.own.points = war.other.points = 0;  // another war
  }
  if (stage == kMatching) war.isApply = true;  // the leader has seen to it
  server.After(kStageSeconds[stage], [&server] { EnterStage(server, war.stage % kSettlement + 1); });
  server.Push(CorpsBattleNewStagePush{stage});
}

void TellPoint(LocalServer& server, int point) {
  CorpsBattleFieldPush push;
  push.alliance = {{sampleCorps.own, DescribeSide(true)}, {kOpponent, DescribeSide(false)}};
  push.point = {{point, war.points.at(point)}};
  push.player = {{war.player.playerId, war.player}};
  server.Push(push);
}

// ---- Action points ----

std::int64_t GetStageRule(const char* column) {
  const auto stage = TD.getTable("ct_corps_war_stage").row(war.stage);
  return stage ? stage->intValue(column) : 0;
}

// One comes back after each interval, as the player's HUD counts.
void RecoverActionPoints() {
  constexpr int kMost = 46;
  const std::int64_t most = TD.getTable("ct_corps_config").row(kMost)->intValue("value"),
                     interval = GetStageRule("recovery_act"), now = ServerSeconds();
  std::int64_t &points = *war.player.actValue, &since = war.player.actRecoverAt;
  if (points >= most || interval <= 0) {
    since = 0;
  } else if (since == 0) {
    since = now;
  } else {
    const std::int64_t back = std::min((now - since) / interval, most - points);
    points += back;
    since = points >= most ? 0 : since + back * interval;
  }
}

bool PayForMarch() {
  RecoverActionPoints();
  const std::int64_t cost = GetStageRule("cost_act");
  if (*war.player.actValue < cost) return false;
  *war.player.actValue -= cost;
  RecoverActionPoints();
  return true;
}

void BuyActionPoints(LocalServer& server, const CorpsBattleBuyRequest& request) {
  if (request.count <= 0 || war.player.actBought + request.count > GetStageRule("buy_limited")) return;
  if (!TakeSampleResource(server, RESOURCE_CODE::LISTED_DIAMOND, static_cast<double>(request.diamond))) return;
  RecoverActionPoints();
  *war.player.actValue += request.count;
  war.player.actBought += request.count;
  server.Push(CorpsBattleFieldPush{.player = {{war.player.playerId, war.player}}});  // the next ones may cost more
}

// ---- The player's troop ----

void TellMarch(LocalServer& server) {
  CorpsBattleFieldPush push;
  if (war.march) {
    push.march = std::map<std::int64_t, Ref<CorpsBattleMarchRecord>>{{*server.player.id, war.march}};
  } else {
    push.marchDeleted = std::vector<std::int64_t>{*server.player.id};
  }
  push.player = {{war.player.playerId, war.player}};
  server.Push(push);
}

// It goes, and stands there some seconds later.
void March(LocalServer& server, int target) {
  constexpr int kSeconds = 10;
  war.march = MakeRef<CorpsBattleMarchRecord>();
  war.march->state = TRBAvaMarchState::march_walking;
  war.march->point = {{war.stay, 0}, {target, kSeconds}};
  war.march->timing = {host::clocks.serverTime, kSeconds};
  war.march->player = DescribeSamplePlayer(server);
  TellMarch(server);
  server.After(kSeconds, [=, &server, number = ++war.marches] {
    if (number != war.marches) return;
    war.stay = target;
    if (target == kOwnBase) {
      war.march = nullptr;
    } else {
      war.march->state = TRBAvaMarchState::march_staying;
    }
    TellMarch(server);
  });
}

void SetUpField(LocalServer& server) {
  war.player = {.playerId = *server.player.id, .pointId = kOwnBase, .actValue = 10, .defendValue = 100};
  for (int id = 1; id <= kPoints; ++id) {
    const auto point = war.points[id] = MakeRef<CorpsBattlePointRecord>(CorpsBattlePointRecord{.id = id});
    const bool isOwn = id % 5 == 2 && id < 13, isEnemy = id % 5 == 3 && id > 13;
    if (isOwn || isEnemy) {
      point->occupier = CorpsBattleOccupier{isOwn ? sampleCorps.own : kOpponent, "alliance"};
      point->memberCount = 1;
    }
  }
  war.marks[7] = {3, "Hold this one!"};
  war.tasks = BeginSampleWarTasks(kTasks, {{kWarAttacks, 1}});
  war.own.at = war.other.at = host::clocks.serverTime;
  // The first members after leader and assistant hold what the alliance has.
  const auto alliance = sampleCorps.alliances.find(sampleCorps.own);
  std::size_t place = 2;
  for (const auto& [id, point] : war.points) {
    if (alliance == sampleCorps.alliances.end() || place >= alliance->second.members.size()) break;
    if (point->occupier && point->occupier->alliId == sampleCorps.own) {
      war.garrisons[alliance->second.members[place++]->memberId] = id;
    }
  }
}

void Garrison(LocalServer& server, const CorpsBattleSendGarrisonRequest& request) {
  const auto point = war.points.find(request.pointId);
  if (point == war.points.end()) return;
  for (const std::int64_t member : request.pid) {
    int& held = war.garrisons[member];
    if (const auto left = war.points.find(held); left != war.points.end() && held != kOwnBase) {
      left->second->memberCount = std::max(left->second->memberCount - 1, 0);
      TellPoint(server, held);
    }
    held = request.pointId;
    ++point->second->memberCount;
  }
  TellPoint(server, request.pointId);
}

const SampleWorldPart kLegionWar([](LocalServer& server) {
  war = {};
  war.stageBegin = host::clocks.serverTime;
  server.After(kStageSeconds[war.stage], [&server] { EnterStage(server, war.stage + 1); });
  server.On<CorpsBattleStageRequest>([](const CorpsBattleStageRequest&) {
    CorpsBattleStageReply reply{.stage = war.stage, .rule = {12, 8}, .isCombatant = war.stage >= kPreparation};
    reply.stageTiming = {war.stageBegin, kStageSeconds[war.stage]};
    reply.applyStage.isApply = reply.matchStage.isApply = war.isApply;
    reply.prepareStage = {.mine = DescribeSide(true),
                          .other = DescribeSide(false),
                          .matchResult = war.isApply,
                          .settleClaimed = war.settleClaimed};
    return reply;
  });
  server.On<CorpsBattleApplyRequest>([](const CorpsBattleApplyRequest& request) {
    war.isApply = request.operation == 1;
    return EmptyReply{};
  });
  server.On<CorpsBattleFormationRequest>([](const CorpsBattleFormationRequest&) { return war.formations; });
  server.On<CorpsBattleSaveFormationRequest>([](const CorpsBattleSaveFormationRequest& request) {
    (request.attack ? war.formations.attack : war.formations.defend) = request.heroes;
    return EmptyReply{};
  });

  // ---- The field ----
  server.On<CorpsBattleEnterRequest>([&server](const CorpsBattleEnterRequest&) {
    if (war.points.empty()) SetUpField(server);
    RecoverActionPoints();
    CorpsBattleEnterReply reply{.player = war.player,
                                .tasks = war.tasks,
                                .mineAlliance = DescribeSide(true),
                                .otherAlliance = DescribeSide(false),
                                .points = std::vector<Ref<CorpsBattlePointRecord>>()};
    for (const auto& [id, point] : war.points) reply.points->push_back(point);
    server.Push(CorpsBattleMarksPush{.updated = war.marks});
    if (war.march) TellMarch(server);
    return reply;
  });
  server.On<CorpsBattleMembersRequest>([&server](const CorpsBattleMembersRequest& request) {
    CorpsBattleMembersReply reply{.marchPoints = request.pointId == war.stay ? 0 : 1, .marchDuration = 10};
    const auto point = war.points.find(request.pointId);
    if (war.player.pointId == request.pointId) reply.player = {DescribeSamplePlayer(server)};
    for (const auto& [member, held] : war.garrisons) {
      if (held == request.pointId) reply.player.push_back(DescribeSamplePerson(member));
    }
    if (reply.player.empty() && point != war.points.end() && point->second->memberCount > 0) {
      reply.player = {DescribeSamplePerson(kRival)};
    }
    return reply;
  });
  server.On<CorpsBattleMarchRequest>([&server](const CorpsBattleMarchRequest& request) {
    if (PayForMarch()) March(server, request.pointId);
    return EmptyReply{};
  });
  server.On<CorpsBattleMarchCancelRequest>([&server](const CorpsBattleMarchCancelRequest&) {
    March(server, kOwnBase);
    return EmptyReply{};
  });
  server.On<CorpsBattlePointRequest>([&server](const CorpsBattlePointRequest& request) {
    const auto point = war.points.find(request.pointId);
    if (point == war.points.end()) return EmptyReply{};
    BankScores();
    const bool isLeaving = request.action == static_cast<int>(CorpsBattlePointAction::kCancelGarrison);
    point->second->occupier = CorpsBattleOccupier{sampleCorps.own, "alliance"};
    point->second->memberCount = isLeaving ? 0 : 1;
    war.player.pointId = isLeaving ? kOwnBase : request.pointId;
    TellPoint(server, request.pointId);
    return EmptyReply{};
  });
  server.On<CorpsBattleMarkRequest>([&server](const CorpsBattleMarkRequest& request) {
    if (request.mark) {
      war.marks[request.pointId] = *request.mark;
      server.Push(CorpsBattleMarksPush{.updated = {{request.pointId, *request.mark}}});
    } else {
      war.marks.erase(request.pointId);
      server.Push(CorpsBattleMarksPush{.removed = {request.pointId}});
    }
    return EmptyReply{};
  });
  server.On<CorpsBattleGarrisonRequest>([&server](const CorpsBattleGarrisonRequest&) {
    CorpsBattleGarrisonReply reply{.player = {{*server.player.id, war.player.pointId}},
                                   .playerSimple = {{*server.player.id, DescribeSamplePlayer(server)}}};
    for (const auto& [member, held] : war.garrisons) {
      reply.player.push_back({member, held});
      reply.playerSimple[member] = DescribeSamplePerson(member);
    }
    return reply;
  });
  server.On<CorpsBattleSendGarrisonRequest>([&server](const CorpsBattleSendGarrisonRequest& request) {
    Garrison(server, request);
    return EmptyReply{};
  });
  server.On<CorpsBattleBuyRequest>([&server](const CorpsBattleBuyRequest& request) {
    BuyActionPoints(server, request);
    return EmptyReply{};
  });
  server.On<CorpsBattleIntelligenceRequest>([&server](const CorpsBattleIntelligenceRequest& request) {
    const std::int64_t anHourAgo = host::clocks.serverTime - 3'600'000;
    CorpsBattleIntelligenceReply reply;
    if (request.infoType == 1) {
      BattleReportRecord fight{.reportId = 1, .pointId = 7, .createdAt = anHourAgo, .win = true, .battleStar = 3};
      fight.attacker.player = MakeRef<PlayerSimpleRecord>(DescribeSamplePlayer(server));
      fight.defender.player = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(kRival));
      reply.report = {fight};
    }
    if (request.infoType == 2) reply.logs = {{anHourAgo, "loc_sample_legion_war_log", {"loc_corps_war_point_name_7"}}};
    return reply;
  });
  server.On<CorpsBattleTaskRequest>([&server](const CorpsBattleTaskRequest& request) {
    return CorpsBattleRewardReply{ClaimSampleWarTasks(server, kTasks, war.tasks, request.taskId)};
  });

  // ---- Fights: who wins drives the defender away ----
  server.On<CorpsBattleStartRequest>([](const CorpsBattleStartRequest& request) {
    war.fightingFor = request.pointId;
    return MakeSampleBattle();
  });
  OnSampleBattleEnd<CorpsBattleFinishRequest>(server, [&server](const CorpsBattleFinishRequest& request) {
    const auto point = war.points.find(war.fightingFor);
    CountSampleWarTask(kTasks, war.tasks, kWarAttacks, 1);
    if (request.starNum == 0 || point == war.points.end()) return BattleResultReply{};
    if (request.starNum == 3) CountSampleWarTask(kTasks, war.tasks, kWarDestroy, 1);
    constexpr std::int64_t kPlunder = 1'000;
    CountSampleWarTask(kTasks, war.tasks, kWarPlunder, kPlunder);
    point->second->memberCount = 0;
    TellPoint(server, war.fightingFor);
    return BattleResultReply{
        GiveSampleAward(server, {.resources = {{TRBResourceType::DIAMOND, 10}, {TRBResourceType::GOLD, kPlunder}}})};
  });
  server.On<CorpsBattleSettleRequest>([&server](const auto&) {
    const bool isNew = !std::exchange(war.settleClaimed, true);
    return CorpsBattleRewardReply{isNew ? GiveSampleDiamonds(server, 50) : Ref<Award>()};
  });
});

}  // namespace

AvaWarState DescribeSampleLegionWar() {
  if (war.points.empty()) SetUpField(server);
  const bool isMatched = war.stage >= kPreparation;
  return {.state = war.stage,
          .pointNum = CountPoints(true),
          .applied = war.isApply,
          .matchResult = isMatched,
          .isCombatant = isMatched,
          .value = war.player.actValue.value_or(0)};
}

// The legion war of the sample alliance, in quickened time: its stages last minutes, and marches seconds.
#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kOpponent = kNorthernGuard, kRival = 50'201;
constexpr int kOwnBase = 1, kEnemyBase = 25, kPoints = 25;
constexpr int kEnrolment = 2, kMatching = 3, kPreparation = 4, kBattle = 5, kSettlement = 7;
constexpr int kStageSeconds[] = {0, 60, 120, 60, 600, 900, 300, 300};  // by stage

struct LegionWar {
  int stage = kPreparation;
  std::int64_t stageBegin = 0;
  bool isApply = true, settleClaimed = false;
  FormationsReply formations;
  CorpsBattlePlayerRecord player;
  std::map<int, Ref<CorpsBattlePointRecord>> points;
  std::map<int, MapMarkRecord> marks;
  std::vector<Ref<TaskRecord>> tasks;
  int stay = kOwnBase, fightingFor = 0;
  std::int64_t marches = 0;  // counts them: a stopped one doesn't arrive
};
LegionWar war;

CorpsBattleSideRecord DescribeSide(bool isOwn) {
  const std::int64_t id = isOwn ? sampleCorps.own : kOpponent;
  int held = 0;
  for (const auto& [point, record] : war.points) held += record->occupier && record->occupier->alliId == id;
  return {.simple = NameSampleAlliance(id),
          .score = isOwn ? 1'200 : 1'500,
          .scoreSpeed = war.stage >= kBattle ? held * 0.5 : 0,
          .scoredAt = war.stageBegin,
          .zoneId = isOwn ? 1 : 2,
          .preparedPoints = isOwn ? 3 : 2,
          .baseId = isOwn ? kOwnBase : kEnemyBase};
}

PlayerSimpleRecord DescribePlayer(const LocalServer& server) {
  return {.playerId = server.player.id.value_or(0),
          .name = server.player.name.value_or(""),
          .nation = server.player.nation.value_or(0),
          .alliId = sampleCorps.own};
}

void EnterStage(LocalServer& server, int stage) {
  war.stage = stage;
  war.stageBegin = host::clocks.serverTime;
  if (stage == kEnrolment) war.isApply = war.settleClaimed = false;
  if (stage == kMatching) war.isApply = true;  // the leader has seen to it
  server.After(kStageSeconds[stage], [&server] { EnterStage(server, war.stage % kSettlement + 1); });
  server.Push(CorpsBattleNewStagePush{stage});
}

void TellPoint(LocalServer& server, int point) {
  CorpsBattleFieldPush push;
  push.point = {{point, war.points.at(point)}};
  push.player = {{war.player.playerId, war.player}};
  server.Push(push);
}

// The player's troop goes, and stands there some seconds later.
void March(LocalServer& server, int target, bool isBack) {
  constexpr int kSeconds = 10;
  const auto march = MakeRef<CorpsBattleMarchRecord>();
  march->state = TRBAvaMarchState::march_walking;
  march->point = {{war.stay, 0}, {target, kSeconds}};
  march->timing = {host::clocks.serverTime, kSeconds};
  march->player = DescribePlayer(server);
  const auto tell = [&server](const Ref<CorpsBattleMarchRecord>& told) {
    CorpsBattleFieldPush push;
    push.march = std::map<std::int64_t, Ref<CorpsBattleMarchRecord>>{{*server.player.id, told}};
    server.Push(push);
  };
  tell(march);
  server.After(kSeconds, [=, &server, number = ++war.marches] {
    if (number != war.marches) return;
    war.stay = target;
    if (isBack || target == kOwnBase) {
      CorpsBattleFieldPush push;
      push.marchDeleted = std::vector<std::int64_t>{*server.player.id};
      server.Push(push);
      return;
    }
    march->state = TRBAvaMarchState::march_staying;
    tell(march);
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
  for (const auto& [id, state] : {std::pair(1, 1), std::pair(2, 0), std::pair(3, 0)}) {
    war.tasks.push_back(MakeRef<TaskRecord>(TaskRecord{id, state, 1}));
  }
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
    CorpsBattleEnterReply reply{.player = war.player,
                                .tasks = war.tasks,
                                .mineAlliance = DescribeSide(true),
                                .otherAlliance = DescribeSide(false),
                                .points = std::vector<Ref<CorpsBattlePointRecord>>()};
    for (const auto& [id, point] : war.points) reply.points->push_back(point);
    server.Push(CorpsBattleMarksPush{.updated = war.marks});
    return reply;
  });
  server.On<CorpsBattleMembersRequest>([](const CorpsBattleMembersRequest& request) {
    CorpsBattleMembersReply reply{.marchPoints = request.pointId == war.stay ? 0 : 1, .marchDuration = 10};
    const auto point = war.points.find(request.pointId);
    if (point != war.points.end() && point->second->memberCount > 0) {
      reply.player = {{.playerId = kRival, .name = "Marshal Reed", .nation = 2, .power = 8'000}};
    }
    return reply;
  });
  server.On<CorpsBattleMarchRequest>([&server](const CorpsBattleMarchRequest& request) {
    March(server, request.pointId, false);
    return EmptyReply{};
  });
  server.On<CorpsBattleMarchCancelRequest>([&server](const CorpsBattleMarchCancelRequest&) {
    March(server, kOwnBase, true);
    return EmptyReply{};
  });
  server.On<CorpsBattlePointRequest>([&server](const CorpsBattlePointRequest& request) {
    const auto point = war.points.find(request.pointId);
    if (point == war.points.end()) return EmptyReply{};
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
    return CorpsBattleGarrisonReply{.player = {{*server.player.id, war.player.pointId}},
                                    .playerSimple = {{*server.player.id, DescribePlayer(server)}}};
  });
  server.On<CorpsBattleIntelligenceRequest>([&server](const CorpsBattleIntelligenceRequest& request) {
    const std::int64_t anHourAgo = host::clocks.serverTime - 3'600'000;
    CorpsBattleIntelligenceReply reply;
    if (request.infoType == 1) {
      BattleReportRecord fight{.reportId = 1, .pointId = 7, .createdAt = anHourAgo, .win = true, .battleStar = 3};
      fight.attacker.player = MakeRef<PlayerSimpleRecord>(DescribePlayer(server));
      fight.defender.player =
          MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = kRival, .name = "Marshal Reed"});
      reply.report = {fight};
    }
    if (request.infoType == 2) reply.logs = {{anHourAgo, "loc_sample_legion_war_log", {"loc_corps_war_point_name_7"}}};
    return reply;
  });
  server.On<CorpsBattleTaskRequest>([](const CorpsBattleTaskRequest& request) {
    std::int64_t diamonds = 0;
    for (const auto& task : war.tasks) {
      if (task->state != 1 || (request.taskId != 0 && request.taskId != task->taskId)) continue;
      task->state = 2;
      diamonds += 10;
    }
    return diamonds == 0
               ? CorpsBattleRewardReply{}
               : CorpsBattleRewardReply{MakeRef<Award>(Award{.resources = {{TRBResourceType::DIAMOND, diamonds}}})};
  });

  // ---- Fights: who wins drives the defender away ----
  server.On<CorpsBattleStartRequest>([](const CorpsBattleStartRequest& request) {
    war.fightingFor = request.pointId;
    return MakeSampleBattle();
  });
  server.On<CorpsBattleFinishRequest>([&server](const CorpsBattleFinishRequest& request) {
    const auto point = war.points.find(war.fightingFor);
    if (request.starNum == 0 || point == war.points.end()) return BattleResultReply{};
    point->second->memberCount = 0;
    TellPoint(server, war.fightingFor);
    return BattleResultReply{MakeRef<Award>(Award{.resources = {{TRBResourceType::DIAMOND, 10}}})};
  });
  server.On<CorpsBattleSettleRequest>([](const CorpsBattleSettleRequest&) {
    const bool isNew = !war.settleClaimed;
    war.settleClaimed = true;
    return CorpsBattleRewardReply{isNew ? MakeRef<Award>(Award{.resources = {{TRBResourceType::DIAMOND, 50}}})
                                        : Ref<Award>()};
  });
});

}  // namespace

// The scrum war of the sample alliance and three others.
#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/items/award.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

struct ScrumWar {
  std::map<int, Ref<ScrumWarPointRecord>> points;
  ScrumWarPlayerRecord player;
  int fightingFor = 0;
};
ScrumWar war;

std::int64_t GetSecond() { return host::clocks.serverTime / 1000; }

std::vector<Ref<ScrumWarAllianceRecord>> DescribeAlliances() {
  std::vector<Ref<ScrumWarAllianceRecord>> alliances;
  std::int64_t score = 900;
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    if (alliances.size() == 4) break;
    const auto described = MakeRef<ScrumWarAllianceRecord>();
    described->alliance = *GetSimpleAlliance(*alliance.record);
    described->alliance.alliId = id;
    described->score = score += 100;
    described->timedScore = {.refreshedAt = GetSecond(), .speed = id == sampleCorps.own ? 20.0 : 2.0};
    if (id == sampleCorps.own) described->attackCount = {war.player.attackCount, 1, 4};
    alliances.push_back(described);
  }
  return alliances;
}

void TellPoint(LocalServer& server, int point) {
  ScrumWarFieldPush push;
  push.point = {war.points.at(point)};
  push.player = war.player;
  server.Push(push);
}

void SetUp(LocalServer& server) {
  war.player.player = {.playerId = *server.player.id,
                       .name = server.player.name.value_or(""),
                       .level = 12,
                       .nation = server.player.nation.value_or(0),
                       .alliId = sampleCorps.own};
  war.player.energy = ScrumWarEnergyRecord{.count = 40, .refreshedAt = GetSecond(), .speed = 5};
  const auto rival = MakeRef<PlayerSimpleRecord>(
      PlayerSimpleRecord{.playerId = 50'201, .name = "Marshal Reed", .level = 14, .power = 9'000});
  for (const auto& row : TD.getTable("ct_activity_corps_scrum_map").m_rows) {
    const int id = static_cast<int>(row->intValue("id"));
    const auto point = war.points[id] = MakeRef<ScrumWarPointRecord>(ScrumWarPointRecord{.id = id});
    if (id % 4 == 2)
      point->occupier =
          ScrumWarOccupier{kNorthernGuard, row->intValue("type") == 1 ? rival : Ref<PlayerSimpleRecord>()};
    if (id == 3) point->destroy = 0.25;
  }
}

const SampleWorldPart kScrumWar([](LocalServer& server) {
  war = {};
  server.On<ScrumWarMapRequest>([&server](const ScrumWarMapRequest&) {
    if (war.points.empty()) SetUp(server);
    ScrumWarMapReply reply{.alliance = DescribeAlliances(), .player = war.player};
    for (const auto& [id, point] : war.points) reply.point.push_back(point);
    return reply;
  });
  server.On<ScrumWarOccupyRequest>([&server](const ScrumWarOccupyRequest& request) {
    const auto point = war.points.find(request.pointId);
    if (point == war.points.end()) return EmptyReply{};
    point->second->occupier = ScrumWarOccupier{sampleCorps.own, MakeRef<PlayerSimpleRecord>(war.player.player)};
    TellPoint(server, request.pointId);
    return EmptyReply{};
  });
  server.On<ScrumWarSkillRequest>([&server](const ScrumWarSkillRequest& request) {
    const auto point = war.points.find(request.pointId);
    const auto skill = TD.getTable("ct_activity_corps_scrum_skill").row(request.skillId);
    if (point == war.points.end() || !skill || war.player.energy->count < skill->intValue("energy"))
      return EmptyReply{};
    war.player.energy->count -= skill->intValue("energy");
    ++war.player.skillUseCount;
    point->second->skill = {{request.skillId, 1, ServerTiming{host::clocks.serverTime, 60}}};
    TellPoint(server, request.pointId);
    return EmptyReply{};
  });
  server.On<ScrumWarMarkRequest>([&server](const ScrumWarMarkRequest& request) {
    if (request.mark) {
      server.Push(ScrumWarMarksPush{.updated = {{request.pointId, *request.mark}}});
    } else {
      server.Push(ScrumWarMarksPush{.removed = {request.pointId}});
    }
    return EmptyReply{};
  });
  server.On<ScrumWarStartRequest>([](const ScrumWarStartRequest& request) {
    war.fightingFor = request.pointId;
    ScrumWarStartReply reply;
    static_cast<BattleStartReply&>(reply) = MakeSampleBattle();
    reply.nation = 2;
    return reply;
  });
  server.On<ScrumWarOverRequest>([&server](const ScrumWarOverRequest& request) {
    ++war.player.attackCount;
    const auto point = war.points.find(war.fightingFor);
    if (request.request.starNum == 0 || point == war.points.end()) return ScrumWarOverReply{};
    point->second->occupier = ScrumWarOccupier{sampleCorps.own, {}};
    TellPoint(server, war.fightingFor);
    return ScrumWarOverReply{.score = 50};
  });
  server.On<ScrumWarTaskRequest>([&server](const ScrumWarTaskRequest& request) {
    if (request.taskId != 0) war.player.claimedTaskId.push_back(request.taskId);
    if (request.taskId == 0) war.player.claimedTaskId = {1, 2, 3};
    ScrumWarFieldPush push;
    push.player = war.player;
    server.Push(push);
    return ScrumWarRewardReply{MakeRef<Award>(Award{.resources = {{TRBResourceType::DIAMOND, 10}}})};
  });
  server.On<ScrumWarReportRequest>([](const ScrumWarReportRequest& request) {
    static constexpr const char* kTypes[] = {"scrum_war_view", "scrum_war_report", "scrum_war_log"};
    const std::int64_t anHourAgo = host::clocks.serverTime - 3'600'000;
    ScrumWarReportReply reply{.type = kTypes[request.type % 3]};
    reply.view = {
        .memberNum = 1, .points = 1, .totalAttackNum = war.player.attackCount, .totalDefenceNum = 1, .score = 1'000};
    reply.view.players = {{.playerInfo = war.player.player, .pointId = 1, .attackNum = war.player.attackCount}};
    BattleReportRecord fight{
        .reportId = 1, .pointId = 2, .createdAt = anHourAgo, .leaveMsg = LeaveMessageRecord{"Well fought!"}};
    fight.attacker.player =
        MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = 50'201, .name = "Marshal Reed", .serverId = 2});
    fight.defender.player = MakeRef<PlayerSimpleRecord>(war.player.player);
    reply.report = {fight};
    reply.log = {{anHourAgo, "loc_sample_scrum_war_log", {"Marshal Reed"}}};
    return reply;
  });
});

}  // namespace

// The sample alliance's rallies, and its table war.
#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "game/common/server_timing.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/gve/gve_messages.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kHour = 3'600;  // seconds
constexpr std::int64_t kOpponent = kNorthernGuard;

// A missing id or name becomes 0 or an empty text; level and nation are fixed.
PlayerSimpleRecord Describe(const LocalServer& server) {
  return {.playerId = server.player.id.value_or(0), .name = server.player.name.value_or(""), .level = 12, .nation = 1};
}

// ---- Rallies ----

struct Rallies {
  std::map<std::int64_t, RallyDetail> details;
  // New rallies count up from here, so the first gets 11 and does not overwrite rally 1, which is
  // made at the start.
  std::int64_t lastId = 10;
};
Rallies rallies;

// The list of rallies is answered with the rally records alone, without members, so the count must
// follow each change of the member list.
void Recount(RallyDetail& detail) { detail.rally->joined = static_cast<int>(detail.member.size()); }

// Copies the detail for the reply; an unknown rally gives an empty reference.
RallyDetailReply Answer(std::int64_t rallyId) {
  const auto found = rallies.details.find(rallyId);
  return {found == rallies.details.end() ? Ref<RallyDetail>() : MakeRef<RallyDetail>(found->second)};
}

// Everybody hears of it, and the player which rallies are his.
void Tell(LocalServer& server, std::int64_t rallyId) {
  std::vector<std::int64_t> joined;
  // Gathers his rallies anew each time, so the same call serves for joining and leaving; an empty
  // list tells that he is in none.
  for (const auto& [id, detail] : rallies.details) {
    const auto isPlayer = [&](const auto& member) { return member.player.playerId == server.player.id; };
    if (std::ranges::any_of(detail.member, isPlayer)) joined.push_back(id);
  }
  server.Push(RallyPointsPush{.rallyIds = joined});
  server.Push(RallyChangedPush{.rally = Answer(rallyId).rally});
}

// The leader is the first member, so a new rally starts with a count of 1. An id already in use is
// overwritten.
void Create(std::int64_t rallyId, const PlayerSimpleRecord& leader) {
  RallyDetail& detail = rallies.details[rallyId];
  detail.rally = MakeRef<RallyRecord>(RallyRecord{.rallyId = rallyId,
                                                  .startAt = ServerSeconds(),
                                                  .endAt = ServerSeconds() + kHour,
                                                  .gve = {1, ServerSeconds(), ServerSeconds() + 6 * kHour},
                                                  .initiator = leader,
                                                  .power = 25'000});
  detail.member = {{.player = leader}};
  Recount(detail);
}

const SampleWorldPart kRallies([](LocalServer& server) {
  rallies = {};
  Create(1, {.playerId = 50'102, .name = "Bea", .level = 15, .nation = 2});
  AtSampleLogin([](LocalServer& asked) {
    // The times are taken at the login and not when the world is built, so both points last six
    // hours from then.
    const auto plant = [](std::int64_t id) {
      return MakeRef<TRBGvePoint>(TRBGvePoint{
          .pointId = id, .cfgId = 1, .startAt = ServerSeconds(), .endAt = ServerSeconds() + 6 * kHour, .rallyId = -1});
    };
    asked.Push(RallyPointsPush{{{plant(201), plant(202)}}, {{}}});
  });
  server.On<RallyListRequest>([](const RallyListRequest&) {
    RallyListReply reply{.rewardRemain = 3, .rally = std::vector<Ref<RallyRecord>>()};
    for (const auto& [id, detail] : rallies.details) reply.rally->push_back(detail.rally);
    return reply;
  });
  server.On<RallyDetailRequest>([](const RallyDetailRequest& request) { return Answer(request.rallyId); });
  server.On<RallyJoinRequest>([&server](const RallyJoinRequest& request) {
    const auto found = rallies.details.find(request.rallyId);
    if (found == rallies.details.end()) return RallyDetailReply{};
    // The member comes first, then the count, then the push and the answer, so that both of these
    // show the new state.
    found->second.member.push_back({.player = Describe(server)});
    Recount(found->second);
    Tell(server, request.rallyId);
    return Answer(request.rallyId);
  });
  server.On<RallyLeaveRequest>([&server](const RallyLeaveRequest& request) {
    const auto found = rallies.details.find(request.rallyId);
    if (found == rallies.details.end()) return EmptyReply{};
    // Leaving a rally he is not in removes nobody, and a rally stays listed even when nobody is
    // left in it.
    std::erase_if(found->second.member, [&](const auto& member) { return member.player.playerId == server.player.id; });
    Recount(found->second);
    Tell(server, request.rallyId);
    return EmptyReply{};
  });
  server.On<RallyStartRequest>([&server](const RallyStartRequest& request) {
    const auto found = rallies.details.find(request.rallyId);
    if (found == rallies.details.end()) return RallyDetailReply{};
    found->second.rally->state = 1;
    Tell(server, request.rallyId);
    return Answer(request.rallyId);
  });
  server.On<RallyInviteRequest>([&server](const RallyInviteRequest&) {
    // The id is raised before use. Tell then finds the player in the new rally, since Create made
    // him its first member.
    Create(++rallies.lastId, Describe(server));
    Tell(server, rallies.lastId);
    return Answer(rallies.lastId);
  });
  server.On<RallyMapRequest>([](const RallyMapRequest&) {
    RallyMapData map{.profile = {.attackRemain = 3}};
    // Gives the levels 101 to 103 at x = 200, 350 and 500, all at the same height.
    for (int i = 0; i < 3; ++i) map.point.push_back({.level = 101 + i, .posX = 200.0 + 150 * i, .poxY = 180});
    return map;
  });
});

// ---- The table war ----

std::vector<Ref<TaskRecord>> tasks;

CorpsCardAllianceRecord DescribeAlliance(std::int64_t id) { return {.simple = NameSampleAlliance(id), .score = 1'200}; }

// Everything follows from the alliance and the point, so the same holder can be built again at any
// time. Point 3 of an alliance 7 has the id 703 and the power 11,100. The ids stay distinct while
// points are below 100.
PlayerSimpleRecord DescribeHolder(std::int64_t alliance, int point) {
  return {.playerId = alliance * 100 + point,
          .name = "Commander " + std::to_string(point),
          .level = 10 + point,
          .baseLevel = 8,
          .nation = 1 + point % 7,
          .power = 9'000 + 700 * point,
          .alliId = alliance};
}

void PushBoards(LocalServer& server) {
  CorpsCardBoardPush push{.alliance = {DescribeAlliance(sampleCorps.own), DescribeAlliance(kOpponent)}};
  for (const std::int64_t alliance : {sampleCorps.own, kOpponent}) {
    for (int point = 1; point <= 10; ++point) {
      const auto holder = MakeRef<PlayerSimpleRecord>(DescribeHolder(alliance, point));
      // Points 4 and 8 get 0 of 1,000, the others the full 1,000.
      push.player.push_back(
          MakeRef<CorpsCardPointRecord>(CorpsCardPointRecord{point, holder, point % 4 ? 1'000 : 0, 1'000}));
    }
  }
  server.Push(push);
}

const SampleWorldPart kTableWar([](LocalServer& server) {
  tasks.clear();
  // A task in state 1 can be claimed and one in state 0 cannot; the claim below moves it on to 2.
  for (const auto& [id, state] : {std::pair(1, 1), std::pair(2, 0), std::pair(3, 0)}) {
    tasks.push_back(MakeRef<TaskRecord>(TaskRecord{id, state, state == 1 ? 3 : 1}));
  }
  server.On<CorpsCardMapRequest>([&server](const CorpsCardMapRequest&) {
    // The boards go out ahead of the reply to the map request.
    PushBoards(server);
    return CorpsCardMapReply{.player = CorpsCardPlayerState{5},
                             .mine = DescribeAlliance(sampleCorps.own),
                             .other = DescribeAlliance(kOpponent),
                             .tasks = tasks};
  });
  server.On<CorpsCardReportRequest>([](const CorpsCardReportRequest& request) {
    // In milliseconds, unlike kHour, because the server clock counts in them.
    const std::int64_t now = host::clocks.serverTime, anHour = 3'600'000;
    if (request.infoType == 2) {
      return CorpsCardReports{.log = {{now - anHour, "loc_sample_table_war_fight", {"Commander 3", "Commander 8"}},
                                      {now - 25 * anHour, "loc_sample_table_war_start"}}};
    }
    CorpsCardReports reports;
    for (int point = 1; point <= 3; ++point) {
      const auto member = MakeRef<PlayerSimpleRecord>(DescribeHolder(sampleCorps.own, point));
      reports.view.push_back({member, point, 250 * point});
      // The three scores are sent in any case, a fight only for the member asked about. The ids
      // come from DescribeHolder, as they do on the boards, so his id matches one of these three
      // or none.
      if (request.infoType != 1 || member->playerId != request.memberId) continue;
      BattleReportRecord fight{
          .reportId = point, .pointId = 3, .createdAt = now - anHour, .win = true, .battleStar = 2};
      fight.destroy = 70;
      fight.attacker.player = member;
      fight.attacker.heroes = {{.modelId = 4001, .level = 20, .star = 2}};
      fight.defender.player = MakeRef<PlayerSimpleRecord>(DescribeHolder(kOpponent, 3));
      reports.report = {fight};
    }
    return reports;
  });
  server.On<CorpsCardTaskRequest>([](const CorpsCardTaskRequest& request) {
    constexpr int kDiamonds = 4;
    std::int64_t diamonds = 0;
    for (const auto& task : tasks) {
      // A taskId of 0 claims every task that is waiting. The state 2 set below keeps a task from
      // paying twice, so the first such request brings 10 diamonds and the next none.
      if (task->state != 1 || (request.taskId != 0 && request.taskId != task->taskId)) continue;
      task->state = 2;
      diamonds += 10;
    }
    return diamonds == 0 ? CorpsCardTaskReply{}
                         : CorpsCardTaskReply{MakeRef<Award>(Award{.resources = {{kDiamonds, diamonds}}})};
  });
});

}  // namespace

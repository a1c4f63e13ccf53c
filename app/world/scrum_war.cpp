// The scrum war of the sample alliance and three others.
#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/city.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/wars.h"
#include "game/activity/activity_messages.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/items/award.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr std::int64_t kActivity = 1401, kRival = 50'201;

struct ScrumWar {
  std::int64_t begin = ServerSeconds();  // since when the scores grow
  std::map<int, Ref<ScrumWarPointRecord>> points;
  ScrumWarPlayerRecord player;
  ScrumWarStartRequest attack;
  std::int64_t score = 0;  // that the player's victories have brought
  std::vector<BattleReportRecord> reports;
  bool isRewarded = false;
};
ScrumWar war;

std::vector<Ref<ScrumWarAllianceRecord>> DescribeAlliances() {
  std::vector<Ref<ScrumWarAllianceRecord>> alliances;
  std::int64_t score = 900;
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    if (alliances.size() == 4) break;
    const auto described = MakeRef<ScrumWarAllianceRecord>();
    described->alliance = *GetSimpleAlliance(*DescribeSampleAlliance(alliance));
    described->alliance.alliId = id;
    described->score = score += 100;
    if (id == sampleCorps.own) described->score += war.score;
    described->timedScore = {.refreshedAt = war.begin, .speed = id == sampleCorps.own ? 20.0 : 2.0};
    if (id == sampleCorps.own) described->attackCount = {war.player.attackCount, 1, 4};
    alliances.push_back(described);
  }
  return alliances;
}

void TellPoint(LocalServer& server, int point) {
  ScrumWarFieldPush push;
  push.alliance = DescribeAlliances();
  push.point = {war.points.at(point)};
  push.player = war.player;
  server.Push(push);
}

// False when there isn't as much.
bool SpendEnergy(std::int64_t cost) {
  ScrumWarEnergyRecord& energy = *war.player.energy;
  const double secondsEach = 60 / energy.speed;
  const auto back = static_cast<std::int64_t>(static_cast<double>(ServerSeconds() - energy.refreshedAt) / secondsEach);
  energy.count += back;
  energy.refreshedAt += static_cast<std::int64_t>(static_cast<double>(back) * secondsEach);
  if (energy.count < cost) return false;
  energy.count -= cost;
  return true;
}

// The player is stationed at one point at a time.
void Occupy(LocalServer& server, int pointId) {
  const auto point = war.points.find(pointId);
  const auto row = TD.getTable("ct_activity_corps_scrum_map").row(pointId);
  if (point == war.points.end() || point->second->occupier || !SpendEnergy(row->intValue("occupy_energy"))) return;
  for (const auto& [id, left] : war.points) {
    if (!left->occupier || !left->occupier->player || left->occupier->player->playerId != *server.player.id) continue;
    left->occupier->player = nullptr;
    TellPoint(server, id);
  }
  point->second->occupier = ScrumWarOccupier{sampleCorps.own, MakeRef<PlayerSimpleRecord>(war.player.player)};
  TellPoint(server, pointId);
}

// What defends a point: the city of whoever is stationed there, or the point's own.
OtherPlayerInfoRecord Inspect(LocalServer& server, int pointId) {
  constexpr std::int64_t kNobody = 99'001;
  const auto point = war.points.find(pointId);
  OtherPlayerInfoRecord city;
  city.nation = 2;
  if (point != war.points.end() && point->second->occupier && point->second->occupier->player) {
    static_cast<PlayerSimpleRecord&>(city) = *point->second->occupier->player;
  } else {
    const auto row = TD.getTable("ct_activity_corps_scrum_map").row(pointId);
    const auto level = TD.getTable("ct_activity_corps_scrum_level").row(row ? row->intValue("point_level") : 0);
    city.robot = true;
    if (level) city.name = level->strValue("name");
  }
  const std::int64_t id = city.robot ? kNobody : city.playerId;
  BuildSampleCity(server, id, 9);
  for (const TRBBuilding& building : server.cities.at(id)) {
    constexpr double kHealth = 2'000;
    city.enemyBuildings.push_back(*MessageCodec::Decode<EnemyBuildingRecord>(MessageCodec::Encode(building)));
    city.enemyBuildings.back().buildingHP = kHealth;
    city.buildingMaxHp[*building.id] = kHealth;
  }
  return city;
}

// The tasks count what the player and his alliance have done.
bool IsDone(const ConfigRow& task) {
  enum { kOwnAttacks = 79, kOwnSkills, kAttacks, kSkills };
  const std::int64_t target = task.intValue("para2");
  switch (task.intValue("task_type")) {
    case kOwnAttacks: return war.player.attackCount >= target;
    case kOwnSkills: return war.player.skillUseCount >= target;
    case kAttacks:
      for (const auto& alliance : DescribeAlliances()) {
        if (alliance->alliance.alliId != sampleCorps.own) continue;
        return std::ranges::count_if(alliance->attackCount, [=](int made) { return made >= target; }) >=
               task.intValue("para1");
      }
      return false;
    default: return false;
  }
}

Ref<Award> Claim(LocalServer& server, std::int64_t taskId) {
  Award award;
  for (const auto& task : TD.getTable("ct_activity_corps_scrum_task").m_rows) {
    const std::int64_t id = task->intValue("id");
    if ((taskId != 0 && taskId != id) || !IsDone(*task) || !ClaimOnce(war.player.claimedTaskId, id)) continue;
    AddSampleWarReward(*task, award);
  }
  ScrumWarFieldPush push;
  push.player = war.player;
  server.Push(push);
  return award.HasGoods() ? GiveSampleAward(server, std::move(award)) : Ref<Award>();
}

void SetUp(LocalServer& server) {
  war.player.player = DescribeSamplePlayer(server);
  war.player.energy = ScrumWarEnergyRecord{.count = 40, .refreshedAt = ServerSeconds(), .speed = 5};
  const auto rival = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(kRival));
  for (const auto& row : TD.getTable("ct_activity_corps_scrum_map").m_rows) {
    const int id = static_cast<int>(row->intValue("id"));
    const auto point = war.points[id] = MakeRef<ScrumWarPointRecord>(ScrumWarPointRecord{.id = id});
    if (id % 4 == 2)
      point->occupier =
          ScrumWarOccupier{kNorthernGuard, row->intValue("type") == 1 ? rival : Ref<PlayerSimpleRecord>()};
    if (id == 5) point->destroy = 0.25;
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
  server.On<ScrumWarInspectRequest>(
      [&server](const ScrumWarInspectRequest& request) { return Inspect(server, request.pointId); });
  server.On<ScrumWarTeamRequest>([](const ScrumWarTeamRequest& request) {
    if (!war.player.heroForm) war.player.heroForm.emplace();
    (request.attack ? war.player.heroForm->attack : war.player.heroForm->defend) = request.heroes;
    return EmptyReply{};
  });
  server.On<ScrumWarOccupyRequest>([&server](const ScrumWarOccupyRequest& request) {
    Occupy(server, request.pointId);
    return EmptyReply{};
  });
  server.On<ScrumWarSkillRequest>([&server](const ScrumWarSkillRequest& request) {
    const auto point = war.points.find(request.pointId);
    const auto skill = TD.getTable("ct_activity_corps_scrum_skill").row(request.skillId);
    if (point == war.points.end() || !skill || !SpendEnergy(skill->intValue("energy"))) return EmptyReply{};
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
    war.attack = request;
    ScrumWarStartReply reply;
    static_cast<BattleStartReply&>(reply) = MakeSampleBattle();
    const auto point = war.points.find(request.pointId);
    const bool isHeld = point != war.points.end() && point->second->occupier && point->second->occupier->player;
    if (isHeld) reply.enemyPlayer = point->second->occupier->player;
    reply.nation = isHeld ? std::max(reply.enemyPlayer->nation, 1) : 2;
    return reply;
  });
  OnSampleBattleEnd<ScrumWarOverRequest>(server, [&server](const ScrumWarOverRequest& request) {
    constexpr std::int64_t kVictory = 50;
    const auto point = war.points.find(war.attack.pointId);
    if (point == war.points.end()) return ScrumWarOverReply{};
    const int stars = request.request.starNum;
    ++war.player.attackCount;
    const auto& held = point->second->occupier;
    const PlayerSimpleRecord rival = held && held->player ? *held->player : PlayerSimpleRecord{.name = "Guards"};
    ReportSampleFight(server, {war.attack.pointId, stars, rival, war.attack.hero}, war.reports);
    if (stars > 0) {
      war.score += kVictory;
      point->second->occupier = ScrumWarOccupier{sampleCorps.own, {}};
    }
    TellPoint(server, war.attack.pointId);
    return ScrumWarOverReply{.score = stars > 0 ? kVictory : 0};
  });
  server.On<ScrumWarTaskRequest>(
      [&server](const ScrumWarTaskRequest& request) { return ScrumWarRewardReply{Claim(server, request.taskId)}; });

  // ---- Before the war, and after it ----
  server.On<ScrumWarApplyRequest>([](const auto&) {
    if (const auto state = FindSampleActivity(kActivity, &ActivityRecord::scrumWar)) state->applied = true;
    return EmptyReply{};
  });
  server.On<ScrumWarQuitRequest>([](const auto&) { return EmptyReply{}; });
  server.On<ScrumWarResultRewardRequest>([&server](const auto&) {
    const auto state = FindSampleActivity(kActivity, &ActivityRecord::scrumWar);
    const auto row = TD.getTable("ct_activity_corps_scrum_rank").row(state ? state->rank : 0);
    const bool isOver = state && state->timing.EndTime() <= static_cast<double>(ServerSeconds());
    if (!row || !isOver || std::exchange(war.isRewarded, true)) return ScrumWarRewardReply{};
    Award award;
    AddSampleRewards(SplitItemRewards(row->strValue("member_reward")), award);
    return ScrumWarRewardReply{GiveSampleAward(server, std::move(award))};
  });
  server.On<ScrumWarReportRequest>([](const ScrumWarReportRequest& request) {
    static constexpr const char* kTypes[] = {"scrum_war_view", "scrum_war_report", "scrum_war_log"};
    const std::int64_t anHourAgo = host::clocks.serverTime - 3'600'000;
    ScrumWarReportReply reply{.type = kTypes[request.type % 3]};
    reply.view = {
        .memberNum = 1, .points = 1, .totalAttackNum = war.player.attackCount, .totalDefenceNum = 1, .score = 1'000};
    reply.view.players = {{.playerInfo = war.player.player, .pointId = 1, .attackNum = war.player.attackCount}};
    BattleReportRecord fight{
        .reportId = 90'001, .pointId = 2, .createdAt = anHourAgo, .leaveMsg = LeaveMessageRecord{"Well fought!"}};
    fight.attacker.player = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(kRival));
    fight.defender.player = MakeRef<PlayerSimpleRecord>(war.player.player);
    reply.report = war.reports;
    reply.report.push_back(fight);
    reply.log = {{anHourAgo, "loc_sample_scrum_war_log", {"Marshal Reed"}}};
    return reply;
  });
});

}  // namespace

ScrumWarActivityRecord DescribeSampleScrumWar() {
  if (war.points.empty()) SetUp(server);
  ScrumWarActivityRecord state = *sampleActivities.at(kActivity)->scrumWar;
  state.state = state.timing.EndSecond() > ServerSeconds() ? "FIGHTING" : "FINISHED";
  const auto alliances = DescribeAlliances();
  const auto own =
      std::ranges::find(alliances, sampleCorps.own, [](const auto& side) { return side->alliance.alliId; });
  state.rank = 1;
  for (const auto& other : alliances) {
    if (own != alliances.end() && other->score > (*own)->score) ++state.rank;
  }
  SpendEnergy(0);  // counts it anew
  state.energy = static_cast<double>(war.player.energy->count);
  return state;
}

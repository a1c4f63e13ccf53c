// The scrum war of the sample alliance and three others, sped up: one a day while its event lasts. Each minute a member
// of one of them takes a point, and anybody stationed there has to leave.
#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/city.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/wars.h"
#include "game/activity/data_activity.h"
#include "game/common/server_timing.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/items/award.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// The order is that of the war's life: EnterStage adds one to the stage, and kSchedule is indexed
// by it. A new stage needs an entry in both, in front of kStages.
enum Stage { kSignUp, kMatching, kBattle, kSettlement, kStages };
constexpr struct {
  const char* name;
  int seconds;
} kSchedule[] = {{"APPLYING", 0}, {"MATCHING", 60}, {"FIGHTING", 7'200}, {"FINISHED", 300}};  // 0: until the next day
constexpr int kTurn = 60;                                                                     // seconds
constexpr int kOnce = 1;                                                                      // a score_type
// Compared with the type column of the map table. Camps and headquarters are the forts, where a
// player is stationed himself; the other points are held by an alliance alone.
enum PointType { kCamp = 1, kResource, kFactory, kHeadquarters };
enum Skill { kBombs = 1, kSmoke, kMines, kShield };

struct Side {
  ScrumWarAllianceRecord told;
  std::vector<ScrumWarMemberRecord> members;  // the player first
};
struct ScrumWar {
  // Empty until Begin has run, by which the login handler knows that the first war is still to be
  // started.
  std::vector<Side> sides;  // the player's first
  std::map<int, Ref<ScrumWarPointRecord>> points;
  std::map<int, MapMarkRecord> marks;
  ScrumWarPlayerRecord player;
  // Set when the player enters a fort and not cleared when he leaves, so it means something only
  // while FindStation finds him.
  std::int64_t stationedAt = 0;             // seconds
  ScrumWarStartRequest attack;              // the player's; point 0: none
  std::size_t turns = 0;                    // of the members
  std::vector<BattleReportRecord> reports;  // of the player's fights
  std::vector<LogEntryRecord> log;
};
// Shared by everything below. Begin replaces the war as a whole, so no reference into it may be
// kept across a call of Begin.
ScrumWar war;
int stage = kBattle;

ScrumWarActivityRecord& State() { return *sampleActivities.at(SampleActivity::kScrumWar)->scrumWar; }
bool IsFought() { return stage == kBattle; }
// A player who changes his alliance leaves its war.
bool IsInWar() { return FindOwnMember() && war.sides[0].told.alliance.alliId == sampleCorps.own; }
bool CanPlayerAct() { return IsFought() && IsInWar(); }

Ref<ConfigRow> GetRow(int point) { return TD.getTable("ct_activity_corps_scrum_map").row(point); }
bool IsFort(int point) {
  const std::int64_t type = GetRow(point)->intValue("type");
  return type == kCamp || type == kHeadquarters;
}

// ---- What the points bring ----

// False when there isn't enough.
bool SpendEnergy(std::int64_t cost) {
  ScrumWarEnergyRecord& energy = *war.player.energy;
  // Energy isn't refilled by a timer but worked out here from the time that has passed. The speed
  // is per minute and must not be 0: at 5 a unit takes 12 seconds, so 40 seconds bring 3.
  const double secondsEach = 60 / energy.speed;
  const auto back = static_cast<std::int64_t>(static_cast<double>(ServerSeconds() - energy.refreshedAt) / secondsEach);
  // Whatever exceeds the cap is lost, because the time for it is used up below all the same.
  energy.count =
      std::min(energy.count + back, TD.getTable("ct_activity_config").row(kScrumEnergyCap)->intValue("para"));
  // Moves on only by the time that was turned into whole units. Of the 40 seconds above, 36 are
  // used and 4 count towards the next unit.
  energy.refreshedAt += static_cast<std::int64_t>(static_cast<double>(back) * secondsEach);
  // The refill stays booked even when the cost can't be paid, so a cost of 0 serves to bring the
  // count up to date.
  if (energy.count < cost) return false;
  energy.count -= cost;
  return true;
}

// Books what has come in so far; from now on each side earns what its points bring.
void CountOutput() {
  constexpr double kEnergy = 5;  // a minute
  // Must come before the speed changes, so that the time until now is counted at the old speed.
  SpendEnergy(0);
  war.player.energy->speed = kEnergy;
  for (Side& side : war.sides) {
    // The total has to be taken before the timed score is replaced in the next line, or what has
    // come in so far would be lost.
    side.told.score = side.told.GetTotalScore();
    side.told.timedScore = {.refreshedAt = IsFought() ? ServerSeconds() : 0};
    for (const auto& [id, point] : war.points) {
      if (!point->occupier || point->occupier->alliId != side.told.alliance.alliId) continue;
      const auto row = GetRow(id);
      // Points that bring their score once are left out here; Take has added it already.
      if (row->intValue("score_type") != kOnce) side.told.timedScore.speed += row->doubleValue("score_output");
      // Only the points of the player's own side speed up his energy. Two that bring 1 each raise
      // it from 5 to 7 a minute.
      if (&side == &war.sides[0]) war.player.energy->speed += row->doubleValue("energy_output");
    }
  }
}

std::vector<Ref<ScrumWarAllianceRecord>> DescribeAlliances() {
  std::vector<Ref<ScrumWarAllianceRecord>> alliances;
  for (const Side& side : war.sides) {
    alliances.push_back(MakeRef<ScrumWarAllianceRecord>(side.told));
    // Appends to the new copy and not to the side's own record, where the counts would pile up
    // with each call.
    for (const ScrumWarMemberRecord& member : side.members) alliances.back()->attackCount.push_back(member.attackNum);
  }
  return alliances;
}

// Each ID must be one of the war's points, since at() throws for others. An empty list still sends
// the alliances and the player, which Claim relies on.
void Tell(const std::vector<int>& points) {
  if (!IsInWar()) return;
  ScrumWarFieldPush push;
  push.alliance = DescribeAlliances();
  for (const int point : points) push.point.push_back(war.points.at(point));
  push.player = war.player;
  server.Push(push);
}

// ---- Who holds them ----

// The point where somebody is stationed; 0: nowhere.
int FindStation(std::int64_t playerId) {
  for (const auto& [id, point] : war.points) {
    // A point held by an alliance alone has no player and is nobody's station. The result 0
    // requires that no point has this ID.
    if (point->occupier && point->occupier->player && point->occupier->player->playerId == playerId) return id;
  }
  return 0;
}

// A player who takes a fort moves there himself. Returns the score that this brings at once.
std::int64_t Take(int pointId, Side& side, const PlayerSimpleRecord& by) {
  const auto row = GetRow(pointId);
  ScrumWarOccupier holder{side.told.alliance.alliId};
  std::vector<int> changed = {pointId};
  if (IsFort(pointId)) {
    holder.player = MakeRef<PlayerSimpleRecord>(by);
    // Leaving the old fort keeps a player in one place at a time. Both points are then told, so
    // that the old one is shown as free.
    if (const int left = FindStation(by.playerId)) {
      war.points.at(left)->occupier.reset();
      changed.push_back(left);
    }
    if (by.playerId == server.player.id) war.stationedAt = ServerSeconds();
  }
  war.points.at(pointId)->occupier = holder;
  // Counted only for points that pay once. For the others this is 0, and CountOutput sets their
  // speed.
  const std::int64_t score = row->intValue("score_type") == kOnce ? row->intValue("score_output") : 0;
  side.told.score += score;
  war.log.push_back({host::clocks.serverTime, "loc_sample_scrum_war_log", {by.name, row->strValue("point_name")}});
  // Needs the new holder in place. It goes through all sides, since the one that lost the point
  // earns less from now on, and it runs before Tell so that the push carries the new totals.
  CountOutput();
  Tell(changed);
  return score;
}

// What a fight leaves for those who took part.
void NoteFight(int pointId, int stars, ScrumWarMemberRecord& attacker) {
  // Reads the defender from the point, so it has to be called before Take or a reset changes the
  // holder.
  const auto& holder = war.points.at(pointId)->occupier;
  PlayerSimpleRecord defender{.name = "Guards", .alliId = holder ? holder->alliId : 0};
  if (holder && holder->player) defender = *holder->player;
  ++attacker.attackNum;
  for (Side& side : war.sides) {
    for (ScrumWarMemberRecord& member : side.members) {
      if (member.playerInfo.playerId == defender.playerId) ++member.defenceNum;
    }
  }
  const bool isOwnAttack = attacker.playerInfo.playerId == server.player.id;
  // Every fight is counted above, but only those in which the player attacks or defends are
  // reported.
  if (!isOwnAttack && defender.playerId != server.player.id) return;
  // In an attack the heroes come from the request that started it; in defence, from the team he
  // set up, or an empty one if he never did.
  const SampleHeroes heroes = isOwnAttack ? war.attack.hero : war.player.heroForm.value_or(FormationsReply()).defend;
  ReportSampleFight({pointId, stars, defender, heroes, attacker.playerInfo}, war.reports);
}

bool IsProtected(const ScrumWarPointRecord& point) {
  // Bombs and smoke don't protect. Skills that have run out stay in the list until the next
  // UseSkill on the point, so the end time has to be checked.
  return std::ranges::any_of(point.skill, [](const ScrumWarPointSkillRecord& skill) {
    return (skill.cfgId == kMines || skill.cfgId == kShield) && skill.timing->EndSecond() > ServerSeconds();
  });
}

// Rivals drive the player away from where he has been for a minute. Otherwise a side goes for the next point that isn't
// its own.
int ChooseTarget(const Side& side) {
  const int station = FindStation(*server.player.id);
  const auto canTake = [&](int id) {
    const ScrumWarPointRecord& point = *war.points.at(id);
    // The point that the player is attacking is left alone, so it doesn't change hands during his
    // fight.
    return id != war.attack.pointId && !IsProtected(point) &&
           (!point.occupier || point.occupier->alliId != side.told.alliance.alliId);
  };
  // For the player's own side canTake is false here, since he holds the fort for its alliance.
  if (station != 0 && canTake(station) && war.stationedAt + kTurn <= ServerSeconds()) return station;
  // Starts at another point each turn and goes round once. With 10 points and a turn count of 23
  // it begins at index 3 and ends at index 2. Without points the loop doesn't run, so there is no
  // division by zero.
  for (std::size_t i = 0; i < war.points.size(); ++i) {
    const int id =
        std::next(war.points.begin(), static_cast<std::ptrdiff_t>((war.turns + i) % war.points.size()))->first;
    // The player's station is passed over here, so nobody takes it before his minute is up.
    if (id != station && canTake(id)) return id;
  }
  return 0;
}

// Five members of each side take turns; the player chooses for himself.
void ActAsMember() {
  constexpr std::size_t kActive = 5;
  const std::size_t turn = war.turns++;
  Side& side = war.sides[turn % war.sides.size()];
  // On the player's side index 0 is the player himself, so the others start at 1. The second value
  // is the end of the range, not a count.
  const std::size_t first = &side == &war.sides[0] ? 1 : 0, active = std::min(side.members.size(), first + kActive);
  // The comparison also guards the subtraction below: the numbers are unsigned, and a side with
  // nobody to act would wrap around. Its turn is used up all the same.
  const int target = active > first ? ChooseTarget(side) : 0;
  if (target == 0) return;
  // With four sides, turn 9 belongs to side 1, and 9 / 4 % 5 picks its member 2. On the player's
  // side turn 8 gives 1 + 8 / 4 % 5, member 3.
  ScrumWarMemberRecord& member = side.members[first + turn / war.sides.size() % (active - first)];
  NoteFight(target, 3, member);
  Take(target, side, member.playerInfo);
}

void AwaitTurn() {
  // Each turn sets the timer for the next one. The chain ends by itself once the battle is over,
  // and EnterStage starts a new one with the next battle.
  server.After(kTurn, [] {
    if (!IsFought()) return;
    ActAsMember();
    AwaitTurn();
  });
}

// Only a player who isn't stationed anywhere can enter a fort, and only a free one.
void Occupy(int pointId) {
  const auto point = war.points.find(pointId);
  const bool isFree = point != war.points.end() && !point->second->occupier;
  const bool canEnter = isFree && CanPlayerAct() && FindStation(*server.player.id) == 0;
  // The energy is spent last, so a refusal for any other reason costs nothing. The earlier checks
  // also make sure that the point exists before its row is read.
  if (!canEnter || !SpendEnergy(GetRow(pointId)->intValue("occupy_energy"))) throw LocalServer::Refused();
  Take(pointId, war.sides[0], war.sides[0].members[0].playerInfo);
}

// A fort that was won is free: a player who wants to stay there has to occupy it.
ScrumWarOverReply Finish(int stars) {
  constexpr std::int64_t kVictory = 50;
  // Clears the attack at once. A second report of the same fight then finds point 0 and gets an
  // empty reply, and the members may take the point again.
  const int pointId = std::exchange(war.attack.pointId, 0);
  if (!CanPlayerAct() || !war.points.contains(pointId)) return {};
  Side& own = war.sides[0];
  // Comes before the point changes hands, while its holder is still the defender.
  NoteFight(pointId, stars, own.members[0]);
  war.player.attackCount = own.members[0].attackNum;
  if (stars == 0) WoundSampleAttackers();
  std::int64_t score = 0;
  if (stars > 0) {
    own.told.score += score = kVictory;
    // Take books and tells everything itself, so nothing is left to do here. If the point pays 100
    // once, the reply shows 50 + 100 = 150.
    if (!IsFort(pointId)) return {.score = score + Take(pointId, own, own.members[0].playerInfo)};
    war.points.at(pointId)->occupier.reset();
    // The former holder no longer earns from this point, so the speeds have to be set anew.
    CountOutput();
  }
  Tell({pointId});
  return {.score = score};
}

void UseSkill(const ScrumWarSkillRequest& request) {
  constexpr int kSeconds = 60;
  constexpr double kDamage = 0.25;
  const auto point = war.points.find(request.pointId);
  const auto row = TD.getTable("ct_activity_corps_scrum_skill").row(request.skillId);
  // Energy comes last here as well, after the point and the skill are known to exist.
  if (!CanPlayerAct() || point == war.points.end() || !row || !SpendEnergy(row->intValue("energy"))) {
    throw LocalServer::Refused();
  }
  ++war.player.skillUseCount;
  ScrumWarPointRecord& aimed = *point->second;
  // Has to come before the search, so that a skill that has run out starts with a count of 1 again
  // instead of going on from its old one.
  std::erase_if(aimed.skill, [](const auto& skill) { return skill.timing->EndSecond() <= ServerSeconds(); });
  const auto held = std::ranges::find(aimed.skill, request.skillId, &ScrumWarPointSkillRecord::cfgId);
  ScrumWarPointSkillRecord& skill =
      held == aimed.skill.end() ? aimed.skill.emplace_back(ScrumWarPointSkillRecord{request.skillId}) : *held;
  ++skill.count;
  // Using a skill again restarts its time; the seconds don't add up.
  skill.timing = ServerTiming{host::clocks.serverTime, kSeconds};
  // Four bombs bring the damage to 1, and more don't raise it.
  if (request.skillId == kBombs) aimed.destroy = std::min(aimed.destroy + kDamage, 1.0);
  Tell({request.pointId});
}

// What defends a point: the city of the player stationed there, or the point's own.
OtherPlayerInfoRecord Inspect(int pointId) {
  constexpr std::int64_t kNobody = 99'001;
  const auto point = war.points.find(pointId);
  OtherPlayerInfoRecord city;
  city.nation = 2;
  if (point != war.points.end() && point->second->occupier && point->second->occupier->player) {
    // Fills only the part of the record that describes a player, which replaces the default nation
    // as well.
    static_cast<PlayerSimpleRecord&>(city) = *point->second->occupier->player;
  } else {
    // An unknown point has no row and is looked up with level 0; if there is no such level either,
    // the name stays unset.
    const auto row = TD.getTable("ct_activity_corps_scrum_map").row(pointId);
    const auto level = TD.getTable("ct_activity_corps_scrum_level").row(row ? row->intValue("point_level") : 0);
    city.robot = true;
    if (level) city.name = level->strValue("name");
  }
  const std::int64_t id = city.robot ? kNobody : city.playerId;
  // Must run before the loop, which reads the city under the same ID. All points without a player
  // share the city of kNobody.
  BuildSampleCity(id, 9);
  for (const TRBBuilding& building : server.cities.at(id)) {
    constexpr double kHealth = 2'000;
    // Goes through the codec to turn one record type into the other.
    city.enemyBuildings.push_back(*MessageCodec::Decode<EnemyBuildingRecord>(MessageCodec::Encode(building)));
    city.enemyBuildings.back().buildingHP = kHealth;
    city.buildingMaxHp[*building.id] = kHealth;
  }
  return city;
}

// ---- Tasks, and reports of the war ----

// The tasks count what the player and his alliance have achieved.
bool IsDone(const ConfigRow& task) {
  const std::int64_t target = task.intValue("para2");
  switch (task.intValue("task_type")) {
    case ScrumWarTaskType::kOwnAttacks: return war.player.attackCount >= target;
    case ScrumWarTaskType::kOwnSkills: return war.player.skillUseCount >= target;
    case ScrumWarTaskType::kMembersAttacks:
      // Here para2 is the number of attacks for each member and para1 the number of members: with
      // 3 and 5, three members need five attacks each.
      return std::ranges::count_if(war.sides[0].members, [=](const auto& member) {
               return member.attackNum >= target;
             }) >= task.intValue("para1");
    default: return false;
  }
}

Ref<Award> Claim(std::int64_t taskId) {
  Award award;
  for (const auto& task : TD.getTable("ct_activity_corps_scrum_task").m_rows) {
    const std::int64_t id = task->intValue("id");
    // ID 0 asks for every task, as Settle does for rewards not yet claimed. ClaimOnce stands last,
    // so it is reached only for a task that is asked for and done.
    if ((taskId != 0 && taskId != id) || !IsDone(*task) || !ClaimOnce(war.player.claimedTaskId, id)) continue;
    AddSampleWarReward(*task, award);
  }
  Tell({});
  return award.HasGoods() ? GiveSampleAward(std::move(award)) : Ref<Award>();
}

ScrumWarReportReply Report(const ScrumWarReportRequest& request) {
  static constexpr const char* kTypes[] = {"scrum_war_view", "scrum_war_report", "scrum_war_log"};
  const Side& own = war.sides[0];
  // The type comes from the request, so it is clamped to stay within the array.
  ScrumWarReportReply reply{.type = kTypes[std::clamp(request.type, 0, 2)], .report = war.reports, .log = war.log};
  reply.view = {
      .memberNum = static_cast<int>(own.members.size()), .score = own.told.GetTotalScore(), .players = own.members};
  for (const auto& [id, point] : war.points) {
    if (point->occupier && point->occupier->alliId == own.told.alliance.alliId) ++reply.view.points;
  }
  // These are the reply's copies, so the stations found here don't get into the war's own members.
  for (ScrumWarMemberRecord& member : reply.view.players) {
    member.pointId = FindStation(member.playerInfo.playerId);
    reply.view.totalAttackNum += member.attackNum;
    reply.view.totalDefenceNum += member.defenceNum;
  }
  return reply;
}

int GetRank() {
  const std::int64_t own = war.sides[0].told.GetTotalScore();
  // Counts the sides that are strictly better, so equal totals share a rank: 300, 200, 200 and 100
  // give ranks 1, 2, 2 and 4.
  return 1 + static_cast<int>(
                 std::ranges::count_if(war.sides, [=](const Side& side) { return side.told.GetTotalScore() > own; }));
}

// ---- Its life ----

void Settle() {
  if (!IsInWar()) return;
  // Claim(0) collects what is done but not yet claimed.
  MailSampleLeftovers(kEventOver, SampleActivity::kScrumWar, [] { Claim(0); });
  const int rank = GetRank();
  MailSampleWarReward(kAllianceRankMail, {std::to_string(SampleActivity::kScrumWar), std::to_string(rank)},
                      *TD.getTable("ct_activity_corps_scrum_rank").row(rank));
}

void Begin() {
  constexpr std::size_t kSides = 4;
  war = {};
  // The player's alliance comes first, since sides[0] is taken as his everywhere. Others follow in
  // the order of the map until there are four.
  std::vector<std::int64_t> alliances = {GetSampleAllianceId()};
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    if (id != alliances[0] && alliances.size() < kSides) alliances.push_back(id);
  }
  for (const std::int64_t id : alliances) {
    Side& side = war.sides.emplace_back(Side{.told = {.alliance = NameSampleAlliance(id)}});
    // The order matters: Occupy and Finish use members[0] of the first side as the player, and
    // ActAsMember leaves it out.
    for (const PlayerSimpleRecord& member : ListSampleMembers(id)) side.members.push_back({member});
  }
  for (const auto& row : TD.getTable("ct_activity_corps_scrum_map").m_rows) {
    const int id = row->int32Value("id");
    if (GetRow(id) != row) continue;  // its ID is no whole number of 32 bits, or another row's
    const auto point = war.points[id] = MakeRef(ScrumWarPointRecord{.id = id});
    // The remainder by 5 picks the side: point 7 goes to sides[2], and point 9 gives 4 and stays
    // free. With fewer than four sides more points are free.
    const std::size_t holder = id % (kSides + 1);  // one point in five is free
    if (holder >= war.sides.size() || war.sides[holder].members.empty()) continue;
    const Side& side = war.sides[holder];
    point->occupier = ScrumWarOccupier{side.told.alliance.alliId};
    if (IsFort(id)) {
      point->occupier->player = MakeRef<PlayerSimpleRecord>(side.members[id % side.members.size()].playerInfo);
    }
  }
  war.player.player = DescribeSamplePlayer();
  // The speed must not be 0, because CountOutput divides by it before setting the real one. The
  // time is the present, so nothing is credited for the past.
  war.player.energy = ScrumWarEnergyRecord{.count = 40, .refreshedAt = ServerSeconds(), .speed = 1};
  CountOutput();
}

void EnterStage(int next) {
  // Set before anything else, because CountOutput and Begin ask IsFought, which depends on it.
  stage = next;
  ScrumWarActivityRecord& state = State();
  state.state = kSchedule[stage].name;
  // Signing up has no length of its own: it lasts for the rest of the day.
  state.timing = {host::clocks.serverTime, stage == kSignUp ? GetSampleDayLeft() : kSchedule[stage].seconds};
  if (stage == kSettlement) {
    // Books the final totals before Settle ranks the sides by them.
    CountOutput();
    if (state.matchResult) Settle();
  }
  if (stage == kSignUp) state.applied = state.matchResult = false;
  if (stage <= kMatching) state.applied = state.applied || !LeadsSampleAlliance();  // another leader does it at once
  if (stage == kBattle) {
    // Without an application the battle still runs, but it counts as not matched, and Settle is
    // skipped at its end.
    state.matchResult = state.applied;
    Begin();
    AwaitTurn();
  }
  // No timer here; the daily handler leads out of this stage.
  if (stage == kSignUp) return;
  // The remainder leads from settlement, 3, back to signing up: (3 + 1) % 4 = 0.
  server.After(kSchedule[stage].seconds, [] { EnterStage((stage + 1) % kStages); });
}

const SampleWorldPart kScrumWar([] {
  war = {};
  stage = kBattle;
  AtSampleLogin([] {
    if (war.sides.empty()) EnterStage(kBattle);
  });
  EachSampleDay([] {
    // Acts only while signing up, so a running war isn't cut short by a new day. Without the event
    // the same stage is entered again, which renews its timing.
    if (stage == kSignUp) EnterStage(IsSampleActivityHeld(SampleActivity::kScrumWar) ? kMatching : kSignUp);
  });
  // Outside the sign-up stage this changes nothing and isn't refused.
  server.On<ScrumWarApplyRequest>([](const auto&) { State().applied = State().applied || stage == kSignUp; });
  server.On<ScrumWarMapRequest>([](const ScrumWarMapRequest&) {
    if (!IsInWar()) throw LocalServer::Refused();
    // Opening the map drops an attack that wasn't finished, so its point is open to the members
    // again.
    war.attack.pointId = 0;
    if (!war.marks.empty()) server.Push(ScrumWarMarksPush{.updated = war.marks});
    ScrumWarMapReply reply{.alliance = DescribeAlliances(), .player = war.player};
    for (const auto& [id, point] : war.points) reply.point.push_back(point);
    return reply;
  });
  server.On<ScrumWarQuitRequest>([](const auto&) {});
  server.On<ScrumWarInspectRequest>([](const ScrumWarInspectRequest& request) { return Inspect(request.pointId); });
  server.On<ScrumWarTeamRequest>([](const ScrumWarTeamRequest& request) {
    if (!war.player.heroForm) war.player.heroForm.emplace();
    (request.attack ? war.player.heroForm->attack : war.player.heroForm->defend) = request.heroes;
  });
  server.On<ScrumWarOccupyRequest>([](const ScrumWarOccupyRequest& request) { Occupy(request.pointId); });
  server.On<ScrumWarSkillRequest>(UseSkill);
  server.On<ScrumWarMarkRequest>([](const ScrumWarMarkRequest& request) {
    // Only the change is pushed, as an update or a removal; the full set goes out when the map is
    // requested.
    if (request.mark) {
      war.marks[request.pointId] = *request.mark;
      server.Push(ScrumWarMarksPush{.updated = {{request.pointId, *request.mark}}});
    } else {
      war.marks.erase(request.pointId);
      server.Push(ScrumWarMarksPush{.removed = {request.pointId}});
    }
  });
  server.On<ScrumWarStartRequest>([](const ScrumWarStartRequest& request) {
    const auto point = war.points.find(request.pointId);
    if (!CanPlayerAct() || point == war.points.end()) throw LocalServer::Refused();
    const auto& holder = point->second->occupier;
    const bool isOwn = holder && holder->alliId == war.sides[0].told.alliance.alliId;  // taken while he lined up
    if (isOwn) throw LocalServer::Refused();
    // Stored only after the checks, so a refused request leaves the earlier attack in place.
    // Finish takes the point from it, and NoteFight the heroes.
    war.attack = request;
    ScrumWarStartReply reply;
    // Fills only the part that all battles share; the enemy and his nation are added below.
    static_cast<BattleStartReply&>(reply) = MakeSampleBattle(GetSampleTeam(request.hero));
    const bool isHeld = holder && holder->player;
    if (isHeld) reply.enemyPlayer = holder->player;
    // A player's nation is raised to at least 1; a point without a player gets 2.
    reply.nation = isHeld ? std::max(reply.enemyPlayer->nation, 1) : 2;
    return reply;
  });
  OnSampleBattleEnd<ScrumWarOverRequest>([](const ScrumWarOverRequest& request) {
    return Finish(request.request.starNum);
  });
  server.On<ScrumWarTaskRequest>([](const ScrumWarTaskRequest& request) {
    return ScrumWarRewardReply{Claim(request.taskId)};
  });
  server.Reply<ScrumWarResultRewardRequest>({});  // it has already come by mail
  server.On<ScrumWarReportRequest>(Report);
});

}  // namespace

// Writes the computed values into the activity's shared state and returns a copy. Begin must have
// run before, since GetRank reads the first side.
ScrumWarActivityRecord DescribeSampleScrumWar() {
  State().combatant = State().matchResult && IsInWar();
  State().rank = GetRank();
  SpendEnergy(0);  // counts it anew
  State().energy = static_cast<double>(war.player.energy->count);
  return State();
}

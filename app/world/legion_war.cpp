// The legion war of the sample alliance, sped up: its stages last minutes, and marches seconds. After the result there
// is a truce, and with the next day another war begins on a new field.
#include <algorithm>
#include <set>
#include <utility>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/wars.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/enums.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/items/award.h"
#include "game/player/func_unlock.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

// The points are numbered from one headquarters to the other. Only those in between, 2 to 24, can
// change hands.
constexpr int kOwnBase = 1, kEnemyBase = 25;
using namespace CorpsBattleStage;
constexpr int kStageSeconds[] = {0, 0, 120, 60, 600, 900, 300, 300};  // by stage; the truce lasts until the next day
// In seconds: how long a march takes, how long a troop waits at a point before it goes home, and
// the time between the rival's moves.
constexpr int kMarchSeconds = 10, kPatience = 120, kRivalSeconds = 200;

constexpr const char* kTasks = "ct_corps_war_task";

// The score is what was earned up to scoredAt. What has come in since is the speed times the time
// passed, and BankScores is what adds it.
struct Side {
  std::int64_t alliance = 0;
  int base = 0;
  double score = 0;
  std::int64_t scoredAt = 0;  // ms
  int prepared = 0;           // the points that it held when the battle began
};
// One war. Its sides have no alliance while the player's isn't enrolled.
struct LegionWar {
  Side own{.base = kOwnBase}, other{.base = kEnemyBase};
  bool settleClaimed = false;
  CorpsBattlePlayerRecord player;
  std::map<int, std::int64_t> owners;     // alliances, by point
  std::map<std::int64_t, int> garrisons;  // points, by member of either side; the others are at home
  std::map<int, MapMarkRecord> marks;
  SampleWarTasks tasks;
  std::vector<BattleReportRecord> reports;
  std::vector<LogEntryRecord> logs;
  Ref<CorpsBattleMarchRecord> march;  // the player's troop, while it isn't in a garrison
  int stay = kOwnBase;                // where it stands, or came from
  // Kept from the start of a fight until its result, because the place and the defender are read
  // from here when it ends.
  std::optional<CorpsBattleStartRequest> fight;

  std::set<int> changedPoints;  // what the player's client hasn't heard yet
  bool hasMarchChanged = false;
};
// Everything that ends with a war lives in this one object, so assigning {} clears it all. The
// stage, the march counter and the formations are separate because they outlast a war.
LegionWar war;
int stage = Stage_Battle_PrePare;
std::int64_t stageBegin = 0, marches = 0;  // marches are counted: one that was stopped doesn't arrive
FormationsReply formations;

// A player who changes his alliance leaves its war.
bool IsInWar() { return war.own.alliance != 0 && war.own.alliance == GetSampleAllianceId(); }
// Only a player who is in a war can do anything on the field.
void CheckField() {
  if (!IsInWar() || stage < Stage_Battle_PrePare || stage == Stage_Battle_End) throw LocalServer::Refused();
}
// A headquarters can't be taken.
void CheckPoint(int point) {
  // The comparisons also refuse numbers that lie outside the field altogether.
  if (point <= kOwnBase || point >= kEnemyBase) throw LocalServer::Refused();
}
bool IsFighting() { return stage == Stage_Battle_Start || stage == Stage_Battle_Crazy; }

std::int64_t GetOwner(int point) {  // 0: nobody
  return FindRecord(war.owners, point);
}

// ---- Scores ----

int CountPoints(const Side& side) {
  return static_cast<int>(
      std::ranges::count_if(war.owners, [&](const auto& point) { return point.second == side.alliance; }));
}

// Score per second: for each point that a side holds, by what stands there.
double GetScoreSpeed(const Side& side) {
  static const std::map<std::string, double> kScores = {{"camp", 5}, {"city1", 10}, {"city2", 15}};
  double speed = 0;
  for (const auto& [point, alliance] : war.owners) {
    const auto score = kScores.find(TD.getTable("ct_corps_war_point").row(point)->strValue("model"));
    // Two camps and a city1 bring 5 + 5 + 10 = 20 a second. Outside the two battle stages the
    // speed is 0, so the result depends on the current stage as well as on the owners.
    if (IsFighting() && alliance == side.alliance && score != kScores.end()) speed += score->second;
  }
  return speed;
}

// Call this before a side gains or loses a point, and before a stage ends: it books the score earned until now.
void BankScores() {
  for (Side* side : {&war.own, &war.other}) {
    const std::int64_t now = host::clocks.serverTime;
    // At a speed of 20, 1,500 ms add 30 points. scoredAt moves on even when the speed is 0, so the
    // time before the battle is never paid for later.
    side->score += GetScoreSpeed(*side) * static_cast<double>(now - side->scoredAt) / 1000;
    side->scoredAt = now;
  }
}

// ---- What the player's client is told ----

CorpsBattleSideRecord DescribeSide(const Side& side) {
  // The score goes out as it stood at scoredAt, together with the speed. The prepared points are
  // counted live during the preparation; after that the number stored at the start of the battle
  // is sent.
  return {.simple = NameSampleAlliance(side.alliance),
          .score = static_cast<std::int64_t>(side.score),
          .scoreSpeed = GetScoreSpeed(side),
          .scoredAt = side.scoredAt,
          .zoneId = 1,
          .preparedPoints = stage == Stage_Battle_PrePare ? CountPoints(side) : side.prepared,
          .baseId = side.base};
}

Ref<CorpsBattlePointRecord> DescribePoint(int id) {
  const auto point = MakeRef(CorpsBattlePointRecord{.id = id});
  if (const std::int64_t owner = GetOwner(id)) point->occupier = CorpsBattleOccupier{owner, "alliance"};
  // Garrisons of either side count. Members at home have no entry, so a headquarters always shows
  // 0.
  point->memberCount = static_cast<int>(
      std::ranges::count_if(war.garrisons, [id](const auto& garrison) { return garrison.second == id; }));
  return point;
}

void RecoverActionPoints();

// Sends the player's own part, and whatever else has changed since the last time.
void Tell() {
  RecoverActionPoints();
  CorpsBattleFieldPush push{.player = {{war.player.playerId, war.player}}};
  for (const Side* side : {&war.own, &war.other}) push.alliance[side->alliance] = DescribeSide(*side);
  // The exchange empties the set while reading it, so each change is told once. The march below
  // works the same way, and a troop that has gone is reported by the player's ID.
  for (const int id : std::exchange(war.changedPoints, {})) push.point[id] = DescribePoint(id);
  if (std::exchange(war.hasMarchChanged, false)) {
    if (war.march) {
      push.march = std::map<std::int64_t, Ref<CorpsBattleMarchRecord>>{{war.player.playerId, war.march}};
    } else {
      push.marchDeleted = std::vector<std::int64_t>{war.player.playerId};
    }
  }
  server.Push(push);
}

// ---- Garrisons ----

// The player's troop has arrived at its garrison, or at home.
void EndMarch(int point) {
  war.stay = point;
  war.march = nullptr;
  war.hasMarchChanged = true;
  // The new number disarms the timers of Walk and GoHomeLater: they compare the number they were
  // given with this one and do nothing if it differs.
  ++marches;
}

void Station(std::int64_t member, int point) {
  // Moving a member changes two points, the one he leaves and the one he goes to, and the client
  // must hear of both. For members of either side, kOwnBase as the target means going home.
  if (const auto left = war.garrisons.extract(member)) war.changedPoints.insert(left.mapped());
  if (point != kOwnBase) war.garrisons[member] = point;
  war.changedPoints.insert(point);
  if (member == war.player.playerId) war.player.pointId = point;
}

void Take(std::int64_t member, const Side& side, int point) {
  // Without this first, the new owner would be paid for time when the point wasn't his: 30 seconds
  // after the last booking, a city1 would bring him 300 too much.
  BankScores();
  war.owners[point] = side.alliance;
  war.logs.push_back({host::clocks.serverTime,
                      "loc_sample_legion_war_log",
                      {DescribeSamplePerson(member).name, "loc_corps_war_point_name_" + std::to_string(point)}});
  // Owner and garrison are kept apart: a point stays with its alliance when the last defender
  // leaves.
  Station(member, point);
}

// The leader chooses which members defend a point. The others who were there go home.
void SendGarrison(const CorpsBattleSendGarrisonRequest& request) {
  CheckPoint(request.pointId);
  for (const auto& member : sampleCorps.alliances.at(war.own.alliance).members) {
    const auto held = war.garrisons.find(member->memberId);
    const bool isHere = held != war.garrisons.end() && held->second == request.pointId,
               isChosen = Holds(request.pid, member->memberId);
    // Only members whose place really changes are moved. Those who already defend the point and
    // are chosen again stay, and chosen ones who defend another point leave it.
    if (isHere == isChosen) continue;
    Station(member->memberId, isChosen ? request.pointId : kOwnBase);
    // The player's own troop may be marching or waiting; that has to end, or its timer would move
    // him again. Station has just set pointId to where he now is.
    if (member->memberId == war.player.playerId) EndMarch(war.player.pointId);
  }
  Tell();
}

// During the battle a rival takes an undefended point from time to time.
void LetRivalAct() {
  if (!IsFighting() || war.own.alliance == 0) return;
  // The next move is arranged before this one is tried, so the rival goes on even if he finds
  // nothing to take now. Once the battle is over, the check above ends the chain.
  server.After(kRivalSeconds, LetRivalAct);
  for (const auto& member : sampleCorps.alliances.at(war.other.alliance).members) {
    if (war.garrisons.contains(member->memberId)) continue;
    // From the rival's own end of the field, 24 down to 2, he takes the first point that isn't his
    // and has no defenders. One point is enough for one move.
    for (int point = kEnemyBase - 1; point > kOwnBase; --point) {
      if (GetOwner(point) == war.other.alliance || DescribePoint(point)->memberCount > 0) continue;
      Take(member->memberId, war.other, point);
      return Tell();
    }
  }
}

// ---- Action points ----

std::int64_t GetStageRule(const char* column) {
  const auto row = TD.getTable("ct_corps_war_stage").row(stage);
  // A stage without a row gives 0, which means no recovery, no cost and nothing to buy.
  return row ? row->intValue(column) : 0;
}

// One comes back after each interval, as on the player's HUD.
void RecoverActionPoints() {
  // There are no action points until SetUpField has given the player some.
  if (!war.player.actValue) return;
  const std::int64_t
      most = TD.getTable("ct_corps_config").row(CORPS_CONST_KEY::corps_battle_mobility_max)->intValue("value"),
      interval = GetStageRule("recovery_act"), now = ServerSeconds();
  std::int64_t &points = *war.player.actValue, &since = war.player.actRecoverAt;
  // A start time of 0 means that the clock isn't running. It stops when the points are full or the
  // stage brings none back.
  if (points >= most || interval <= 0) {
    since = 0;
  } else if (since == 0) {
    since = now;
  } else {
    // Only whole intervals count, and the rest is kept: with an interval of 60, a start at 100 and
    // now at 250, two points come back and the start moves to 220, so 30 seconds are already on
    // the way to the next.
    const std::int64_t back = std::min((now - since) / interval, most - points);
    points += back;
    since = points >= most ? 0 : since + back * interval;
  }
}

void PayForMarch() {
  // Points that came back since the last look must be able to pay for this march.
  RecoverActionPoints();
  const std::int64_t cost = GetStageRule("cost_act");
  // In the Stage_Battle_Crazy stage a march is allowed even with too few points; the balance then
  // stops at 0 instead of going below.
  if (*war.player.actValue < cost && stage != Stage_Battle_Crazy) throw LocalServer::Refused();
  *war.player.actValue = std::max<std::int64_t>(0, *war.player.actValue - cost);
  // If the points were full until now, the clock stood still. This second call starts it.
  RecoverActionPoints();
}

void BuyActionPoints(const CorpsBattleBuyRequest& request) {
  // The diamonds come last in the condition, so they are taken only when the count and the limit
  // allow the purchase.
  if (request.count <= 0 || war.player.actBought + request.count > GetStageRule("buy_limited") ||
      !TakeSampleDiamonds(static_cast<double>(request.diamond))) {
    throw LocalServer::Refused();
  }
  // Books what has come back before the purchase: if the bought points filled the balance, the
  // clock would stop and the intervals already earned would be lost.
  RecoverActionPoints();
  *war.player.actValue += request.count;
  war.player.actBought += request.count;
  Tell();  // the next ones may cost more
}

// ---- The player's troop ----

void March(int target);

// A troop that stands at a point awaits orders, and at last goes home.
void GoHomeLater() {
  server.After(kPatience, [number = marches] {
    // The timer counts only if the troop hasn't moved since. While a fight is open the troop can't
    // leave, so it waits for another round.
    if (number == marches) war.fight ? GoHomeLater() : March(kOwnBase);
  });
}

void Stay(int point) {
  // This must come first. It changes the number of the march, and GoHomeLater below has to
  // remember the new one; the other way round its timer would be void at once.
  EndMarch(point);
  if (point != kOwnBase) {
    war.march = MakeRef(CorpsBattleMarchRecord{
        .state = TRBAvaMarchState::march_staying,
        .point = {{point}},
        .timing = {host::clocks.serverTime, kPatience},
        .player = DescribeSamplePlayer()});
    GoHomeLater();
  }
  Tell();
}

// Along a way, with the seconds that each step takes; some steps may already be over.
void Walk(const std::vector<CorpsBattleStep>& way, std::int64_t seconds) {
  war.march = MakeRef(CorpsBattleMarchRecord{
      .point = way, .timing = {host::clocks.serverTime, seconds}, .player = DescribeSamplePlayer()});
  war.hasMarchChanged = true;
  // Raising the counter cancels the timers of earlier marches and gives this one its own number,
  // so only the latest walk can arrive.
  server.After(static_cast<double>(seconds), [target = way.back().id, number = ++marches] {
    if (number == marches) Stay(target);
  });
  Tell();
}

void March(int target) {
  // A troop that was defending leaves its garrison before it sets out, so that it isn't counted in
  // two places.
  if (war.player.pointId != kOwnBase) Station(war.player.playerId, kOwnBase);
  // The first step is where the troop starts and carries no seconds. TurnBack relies on that to
  // tell a march out from a return.
  Walk({{war.stay}, {target, kMarchSeconds}}, kMarchSeconds);
}

void SetOut(const CorpsBattleMarchRequest& request) {
  // The target is checked before the payment, so a refused one costs no action points.
  CheckPoint(request.pointId);
  PayForMarch();
  March(request.pointId);
}

// A marching troop goes back the way it came; the client recognises that by the first step's seconds.
void TurnBack(const CorpsBattleMarchCancelRequest& request) {
  // Going home this way needs no march to be under way and costs no action points.
  if (request.back) return March(kOwnBase);
  // Only a troop on its way out can turn round: not one that waits at a point, and not one whose
  // first step shows that it is already returning.
  if (!war.march || war.march->state != TRBAvaMarchState::march_walking || war.march->point.front().cd > 0) {
    throw LocalServer::Refused();
  }
  // Rounds up to whole seconds: after 4,200 ms the way back takes 5.
  const std::int64_t walked = (host::clocks.serverTime - war.march->timing.startTime + 999) / 1000;
  // The steps are swapped, and the full march time on the first one marks a return. Since the last
  // step is where the troop came from, Walk brings it to a stay there.
  Walk({{war.march->point.back().id, kMarchSeconds}, {war.stay}}, std::max<std::int64_t>(walked, 1));
}

void Settle(const CorpsBattlePointRequest& request) {
  const std::int64_t player = war.player.playerId;
  if (request.action == static_cast<int>(CorpsBattlePointAction::kCancelGarrison)) {
    if (war.player.pointId != request.pointId) throw LocalServer::Refused();
    Station(player, kOwnBase);
    // The player gives up the garrison but not the place: his troop waits at the point as if it
    // had just arrived, and goes home if no order follows.
    return Stay(request.pointId);
  }
  const bool isWaiting = war.march && war.march->state == TRBAvaMarchState::march_staying,
             isOwn = GetOwner(request.pointId) == war.own.alliance;
  // Only a troop that waits at this very point can settle. A point of somebody else, or of nobody,
  // must also be free of defenders; those have to be beaten in a fight first.
  if (!isWaiting || war.stay != request.pointId || (!isOwn && DescribePoint(request.pointId)->memberCount > 0)) {
    throw LocalServer::Refused();
  }
  // Ends the waiting before the point is occupied, so that the timer from GoHomeLater can't call
  // the new defender home.
  EndMarch(request.pointId);
  if (isOwn) {
    Station(player, request.pointId);
  } else {
    Take(player, war.own, request.pointId);
  }
  Tell();
}

// ---- The course of a war ----

CorpsBattleRule CountMembers() {
  const SampleAlliance* alliance = FindSampleAlliance(GetSampleAllianceId());
  if (!alliance) return {};
  const auto isActive = [](const auto& member) {
    // Active are members who logged in within the last day, and those whose last login is 0.
    return member->lastLoginTime == 0 || member->lastLoginTime > host::clocks.serverTime - kDay * kMs;
  };
  return {static_cast<int>(alliance->members.size()),
          static_cast<int>(std::ranges::count_if(alliance->members, isActive))};
}

bool IsLargeEnough() {
  const auto needed =
      split(TD.getTable("ct_corps_config").row(CORPS_CONST_KEY::corps_battle_apply_condition)->strValue("value"), ",");
  const CorpsBattleRule held = CountMembers();
  // The config lists two numbers, members and active members: "10,5" asks for at least 10, and for
  // 5 active. With fewer than two numbers there is no condition.
  return needed.size() < 2 ||
         (held.memberNum >= ToWholeNumber(needed[0]) && held.activeNum >= ToWholeNumber(needed[1]));
}

void Enrol() {
  if (!IsLargeEnough()) throw LocalServer::Refused();
  war.own.alliance = GetSampleAllianceId();
  // The opponent is kNorthernGuard, unless that is the player's own alliance.
  war.other.alliance = war.own.alliance == kNorthernGuard ? kIronWolves : kNorthernGuard;
}

void SetUpField() {
  // Call this after Enrol: without an alliance on both sides the lookups below would throw.
  war.player = {.playerId = *server.player.id, .pointId = kOwnBase, .actValue = 10, .defendValue = 100};
  war.tasks = BeginSampleWarTasks(kTasks);
  if (!LeadsSampleAlliance()) war.marks[7] = {3, "Hold this one!"};  // only a leader sets marks
  // Both sides hold some points to begin with. The player's leader and assistant stay at home.
  for (const auto& [side, points, defenders] :
       {std::tuple(&war.own, std::vector{2, 7, 8}, 1), std::tuple(&war.other, std::vector{18, 19, 24}, 2)}) {
    side->scoredAt = host::clocks.serverTime;
    const auto& members = sampleCorps.alliances.at(side->alliance).members;
    std::size_t next = side == &war.own ? 2 : 0;
    for (const int point : points) {
      war.owners[point] = side->alliance;
      // `next` runs on from point to point, so nobody defends two of them, and `i` counts only
      // those who were really placed. When the members run out, the remaining points are owned but
      // undefended.
      for (int i = 0; i < defenders && next < members.size(); ++next) {
        if (members[next]->memberId == server.player.id) continue;
        war.garrisons[members[next]->memberId] = point;
        ++i;
      }
    }
  }
}

CorpsBattleRewardReply Reward() {
  // The exchange stands last, so a request that is refused for its stage or alliance doesn't use
  // up the reward. A draw pays the same 50 as a defeat.
  if (stage != Stage_Battle_End || !IsInWar() || std::exchange(war.settleClaimed, true)) throw LocalServer::Refused();
  return {GiveSampleDiamonds(war.own.score > war.other.score ? 100 : 50)};
}

void EnterStage(int next) {
  // Uses the speed of the old stage, so it must run before `stage` changes: at the end of the
  // battle the speed drops to 0 and the last points would be lost.
  BankScores();
  if (stage == Stage_Battle_End && IsInWar() && IsFuncOpen(FUNC_UNLOCK_TYPE::CorpsBattle)) {
    // Rewards that weren't claimed are collected for a mail. This too has to happen before the
    // stage changes, because Reward refuses in any stage but Stage_Battle_End, and before the war
    // is cleared.
    MailSampleLeftovers(kFunctionOver, FUNC_UNLOCK_TYPE::CorpsBattle, [] {
      ClaimSampleWarTasks(kTasks, war.tasks, 0);
      if (!war.settleClaimed) Reward();
    });
  }
  stage = next;
  stageBegin = host::clocks.serverTime;
  war.player.actBought = 0;
  if (stage == Stage_Apply) {
    // The client is told which marks go while the war still knows them; the assignment below
    // forgets them. Raising the counter then keeps marches of the old war from arriving in the new
    // one.
    CorpsBattleMarksPush push;
    for (const auto& [point, mark] : war.marks) push.removed.push_back(point);
    if (!push.removed.empty()) server.Push(push);
    war = {};
    ++marches;
  }
  // A player who leads his alliance has to enrol it himself. For others it happens here, if the
  // alliance is large enough.
  if (stage == Stage_Match && !LeadsSampleAlliance() && IsLargeEnough()) Enrol();
  if (stage == Stage_Battle_PrePare && war.own.alliance != 0) SetUpField();
  if (stage == Stage_Battle_Start) {
    // Fixes the numbers that DescribeSide sends from now on, since the owners change during the
    // battle.
    for (Side* side : {&war.own, &war.other}) side->prepared = CountPoints(*side);
    RecoverActionPoints();  // begins now, also for a player who isn't there yet
    server.After(kRivalSeconds, LetRivalAct);
  }
  // Stage numbers run from 1 to Stage_Battle_End and then begin again at 1. The truce gets no
  // timer, because the next day ends it.
  if (stage != Stage_Truce) server.After(kStageSeconds[stage], [] { EnterStage(stage % Stage_Battle_End + 1); });
  server.Push(CorpsBattleNewStagePush{stage});
}

std::int64_t GetStageEnd(int each, std::int64_t begin) {  // both in ms
  return each == Stage_Truce ? timeutils::GetSpanDayTimeStamp(begin / 1000) * 1000 : begin + kStageSeconds[each] * 1000;
}

std::int64_t GetTimeToEnrolment() {
  std::int64_t end = stageBegin;
  // Adds up the stages until the next enrolment, each beginning where the one before it ends.
  for (int each = stage; each != Stage_Apply; each = each % Stage_Battle_End + 1) end = GetStageEnd(each, end);
  return end - host::clocks.serverTime;
}

CorpsBattleStageReply DescribeStage() {
  CorpsBattleStageReply reply{
      .stage = stage,
      .stageTiming = {stageBegin, (GetStageEnd(stage, stageBegin) - stageBegin) / 1000},
      .rule = CountMembers(),
      .isCombatant = stage >= Stage_Battle_PrePare && IsInWar()};
  reply.applyStage = reply.matchStage = {IsInWar(), GetTimeToEnrolment()};
  // A player who isn't in the war is shown the reward as already claimed, and the two sides below
  // are left out for him.
  reply.prepareStage = {.matchResult = reply.isCombatant,
                        .settleClaimed = war.settleClaimed || !reply.isCombatant,
                        .cd = GetTimeToEnrolment()};
  if (reply.isCombatant) {
    reply.prepareStage.mine = DescribeSide(war.own);
    reply.prepareStage.other = DescribeSide(war.other);
  }
  return reply;
}

// ---- Fights: the winner drives the defender away ----

BattleStartReply BeginFight(const CorpsBattleStartRequest& request) {
  const auto defender = war.garrisons.find(request.targetId);
  // The defender must still be at the point that the client names; he may have been moved or
  // beaten since it last heard.
  if (!IsFighting() || !IsInWar() || defender == war.garrisons.end() || defender->second != request.pointId) {
    throw LocalServer::Refused();
  }
  war.fight = request;
  BattleStartReply reply = MakeSampleBattle(GetSampleTeam(formations.attack));
  reply.enemyPlayer = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(request.targetId));
  return reply;
}

BattleResultReply EndFight(const CorpsBattleFinishRequest& request) {
  const int stars = request.starNum;
  // Taking the fight out of the war makes sure that a result counts once: a second one finds
  // nothing and gets an empty reply.
  const auto fight = std::exchange(war.fight, {});
  if (!fight) return {};
  CountSampleWarTask(kTasks, war.tasks, kWarAttacks, 1);
  ReportSampleFight({fight->pointId, stars, DescribeSamplePerson(fight->targetId), formations.attack}, war.reports);
  // Only the defender leaves. The point keeps its owner until the player settles there, and other
  // defenders still have to be fought.
  if (stars > 0) Station(fight->targetId, kOwnBase);
  // The troop gets its full patience again after the fight. As Stay ends with Tell, the defender's
  // departure goes out in the same push.
  Stay(war.stay);
  if (stars == 0) {
    WoundSampleAttackers();
    return {};
  }
  constexpr std::int64_t kPlunder = 1'000;
  if (stars == 3) CountSampleWarTask(kTasks, war.tasks, kWarDestroy, 1);
  CountSampleWarTask(kTasks, war.tasks, kWarPlunder, kPlunder);
  return {GiveSampleAward({.resources = {{TRBResourceType::DIAMOND, 10}, {TRBResourceType::GOLD, kPlunder}}})};
}

// ---- The field ----

template <class Request> auto Order(void (*give)(const Request&)) {
  // Wraps an order so that it runs only after CheckField has allowed it. Handlers registered
  // without this wrapper have to check for themselves where it matters.
  return [give](const Request& request) {
    CheckField();
    give(request);
  };
}

CorpsBattleEnterReply Enter() {
  CheckField();
  // A fight whose result never came is dropped here. Otherwise GoHomeLater would put off the way
  // home again and again.
  war.fight.reset();
  RecoverActionPoints();
  CorpsBattleEnterReply reply{
      .player = war.player,
      .tasks = war.tasks,
      .mineAlliance = DescribeSide(war.own),
      .otherAlliance = DescribeSide(war.other)};
  for (int id = kOwnBase; id <= kEnemyBase; ++id) reply.points.push_back(DescribePoint(id));
  server.Push(CorpsBattleMarksPush{.updated = war.marks});
  // The march isn't filled into the reply, so it follows in a push. Setting the flag makes Tell
  // send it although nothing has changed.
  war.hasMarchChanged = war.march != nullptr;
  if (war.march) Tell();
  return reply;
}

CorpsBattleMembersReply ListDefenders(const CorpsBattleMembersRequest& request) {
  const int point = request.pointId;
  // A troop that already stands at the point needs no march, so it is shown a cost of 0.
  CorpsBattleMembersReply reply{.marchPoints = point == war.stay ? 0 : 1, .marchDuration = kMarchSeconds};
  for (const auto& [member, held] : war.garrisons) {
    if (held == point) reply.player.push_back(DescribeSamplePerson(member));
  }
  return reply;
}

CorpsBattleGarrisonReply ListGarrisons() {
  CheckField();
  CorpsBattleGarrisonReply reply;
  for (const PlayerSimpleRecord& member : ListSampleMembers(war.own.alliance)) {
    const auto held = war.garrisons.find(member.playerId);
    reply.player.push_back({member.playerId, held == war.garrisons.end() ? kOwnBase : held->second});
    reply.playerSimple[member.playerId] = member;
  }
  return reply;
}

CorpsBattleIntelligenceReply Report(const CorpsBattleIntelligenceRequest& request) {
  CorpsBattleIntelligenceReply reply;
  if (request.infoType == static_cast<int>(CorpsBattleInfoKind::kReport)) reply.report = war.reports;
  if (request.infoType == static_cast<int>(CorpsBattleInfoKind::kLogs)) reply.logs = war.logs;
  return reply;
}

void Mark(const CorpsBattleMarkRequest& request) {
  if (request.mark) {
    // A point has one mark; a new one replaces the old. Only the change is pushed, while Enter
    // sends them all.
    war.marks[request.pointId] = *request.mark;
    server.Push(CorpsBattleMarksPush{.updated = {{request.pointId, *request.mark}}});
  } else {
    war.marks.erase(request.pointId);
    server.Push(CorpsBattleMarksPush{.removed = {request.pointId}});
  }
}

const SampleWorldPart kLegionWar([] {
  war = {};
  // The sample world opens in the preparation, past the enrolment, which lets the first login
  // below put the player straight into a war.
  stage = Stage_Battle_PrePare;
  stageBegin = host::clocks.serverTime;
  formations = {};
  // EnterStage arranges the end of each stage it enters, but this first one was set directly and
  // needs its own timer.
  server.After(kStageSeconds[stage], [] { EnterStage(stage + 1); });
  EachSampleDay([] {
    if (stage == Stage_Truce) EnterStage(Stage_Apply);
  });
  // A player who arrives with an alliance finds a first war waiting.
  AtSampleLogin([isFirst = true]() mutable {
    // The flag is spent by the first login even if the player has no alliance then; a later login
    // doesn't start this war.
    if (!std::exchange(isFirst, false) || GetSampleAllianceId() == 0) return;
    Enrol();
    SetUpField();
  });
  server.On<CorpsBattleStageRequest>([](const auto&) { return DescribeStage(); });
  server.On<CorpsBattleApplyRequest>([](const CorpsBattleApplyRequest& request) {
    if (stage != Stage_Apply) throw LocalServer::Refused();
    // Both enrolling and withdrawing begin with an empty war, so withdrawing needs no more than
    // this.
    war = {};
    if (request.operation == CorpsBattleApplyRequest::kEnrol) Enrol();
  });
  server.On<CorpsBattleSettleRequest>([](const auto&) { return Reward(); });
  server.On<CorpsBattleFormationRequest>([](const auto&) { return formations; });
  server.On<CorpsBattleSaveFormationRequest>([](const CorpsBattleSaveFormationRequest& request) {
    (request.attack ? formations.attack : formations.defend) = request.heroes;
  });

  // ---- The field ----
  server.On<CorpsBattleEnterRequest>([](const auto&) { return Enter(); });
  server.On<CorpsBattleMembersRequest>(ListDefenders);
  server.On<CorpsBattleGarrisonRequest>([](const auto&) { return ListGarrisons(); });
  server.On<CorpsBattleIntelligenceRequest>(Report);
  server.On<CorpsBattleMarchRequest>(Order(SetOut));
  server.On<CorpsBattleMarchCancelRequest>(Order(TurnBack));
  server.On<CorpsBattlePointRequest>(Order(Settle));
  server.On<CorpsBattleMarkRequest>(Order(Mark));
  server.On<CorpsBattleSendGarrisonRequest>(Order(SendGarrison));
  server.On<CorpsBattleBuyRequest>(Order(BuyActionPoints));
  server.On<CorpsBattleTaskRequest>([](const CorpsBattleTaskRequest& request) {
    return CorpsBattleRewardReply{ClaimSampleWarTasks(kTasks, war.tasks, request.taskId)};
  });
  server.On<CorpsBattleStartRequest>(BeginFight);
  OnSampleBattleEnd<CorpsBattleFinishRequest>(EndFight);
});

}  // namespace

AvaWarState DescribeSampleLegionWar() {
  // The stage alone isn't enough: until the player's alliance is enrolled, he is shown as
  // unmatched.
  const bool isMatched = stage >= Stage_Battle_PrePare && IsInWar();
  return {.state = stage,
          .pointNum = CountPoints(war.own),
          .applied = IsInWar(),
          .matchResult = isMatched,
          .isCombatant = isMatched,
          .value = war.player.actValue.value_or(0)};
}

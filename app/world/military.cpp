// The rallies of the sample alliance, the marches on the player's city, and the troops that join rallies on their own.
#include <algorithm>
#include <cmath>
#include <iterator>
#include <set>
#include <utility>

#include "app/world.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/troops.h"
#include "game/common/record_list.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "host/clock.h"

namespace {

// Runs the rallies of the player's alliance and keeps the client's military list up to date.
// Allies' marches are made here and put on the map; a rally first gathers, then FollowSampleRally
// sets the leader and all who have arrived on their way together. The map holds the marches
// themselves, while leaders ties each follower to its rally and listed remembers which marches the
// client has been told of. From these two, TellSampleMilitary decides whether to push a change, a
// removal or nothing. Chosen troops of the player join allied rallies through a timer that renews
// itself.
constexpr std::int64_t kFirstMarch = 98'000;  // of the allies
constexpr double kAllyPower = 64'000;

// Raised before use, so the first ally's march gets 98'001.
std::int64_t lastMarch = kFirstMarch;
// A march without an entry leads a rally itself or goes alone.
std::map<std::int64_t, std::int64_t> leaders;  // by a march that goes with a rally, the one that leads it
std::set<std::int64_t> listed;                 // the marches in the client's lists
AutoJoinState autoJoin;
constexpr int kJoinRewards = 10;
int joinRewards = kJoinRewards;  // the most that the player can still earn by joining

constexpr auto kHidden = "none";  // how a march shows on the map

bool IsOwn(std::int64_t playerId) { return playerId == server.player.id; }

bool IsAlly(std::int64_t playerId) {
  const auto player = GetSampleMap().FindPlayer(playerId);
  // Without the test for 0, players without an alliance would count as allies of a player who has
  // none either.
  return player && !IsOwn(playerId) && player->alliId != 0 && player->alliId == GetSampleAllianceId();
}

// ---- The allies ----

// The members who have none of these troops out.
std::vector<Ref<const SLGUnitData>> FindAlliesWithout(const std::vector<Ref<const SLGMarchData>>& marches) {
  // The order of FindSampleAllies is kept, so the first one left is the nearest.
  auto allies = FindSampleAllies();
  for (const auto& march : marches) {
    std::erase_if(allies, [&](const auto& ally) { return ally->city->pid == march->senderId; });
  }
  return allies;
}

SLGMarchData MakeMarch(const SLGUnitData& city, std::string_view action, const TilePoint& goal) {
  SLGMarchData march;
  march.id = ++lastMarch;
  march.senderId = city.city->pid;
  march.player = MakeRef<PlayerSimpleRecord>(*GetSampleMap().FindPlayer(march.senderId));
  march.action = action;
  // The march has no timing yet; the caller must add walking or assembling before it is set.
  march.state = SLGTroopState::marching;
  // Runs from the sender's city to the goal. Other code here relies on front() and back() for
  // these two.
  march.line = {city.point, goal};
  march.power = kAllyPower;
  march.hero = {{.heroId = 1, .modelId = 3007, .level = 20, .star = 2}};
  return march;
}

void Join(const SLGUnitData& ally, std::int64_t rallyId) {
  const auto rally = GetSampleMap().FindMarch(rallyId);
  // The rally may have ended or set out by now, and then nobody joins.
  if (!rally || !rally->assembling) return;
  // The goal is the leader's starting point, where the rally gathers, not the rally's target.
  SLGMarchData march = MakeMarch(ally, SLGAtkType::join, rally->line.front());
  const ServerTiming& timing = rally->assembling->timing;
  const auto left = static_cast<std::int64_t>(timing.EndTime()) - host::clocks.serverTime / 1000;
  // Arrives well before the gathering ends. Of 600 seconds with 500 left, the walk takes 200; with
  // 100 left it takes 50.
  march.walking = WalkInTime(march, std::max<std::int64_t>(1, std::min(timing.duration / 3, left / 2)));
  // Tied to the rally before it is set, so that it already counts as a member when it appears on
  // the map.
  JoinSampleRally(march.id, rallyId);
  SetSampleMarch(std::move(march));
}

// One member gathers a rally against a fortress, and a second is on his way to join. A third has set out against
// another fortress. The next rallies follow when these are over.
void CallAllies() {
  constexpr std::int64_t kGathers = 600, kWalks = 240;
  const auto isAllied = [](const auto& march) { return march->action == SLGAtkType::rally && IsAlly(march->senderId); };
  // Lets List and SendChosenTroops call this as often as they like without piling up rallies.
  if (std::ranges::any_of(GetSampleMap().GetMarches(), isAllied)) return;
  const auto allies = FindAlliesWithout(GetSampleMap().GetMarches());
  auto fortresses =
      GetSampleMap().FindUnits([](const SLGUnitData& unit) { return static_cast<bool>(unit.assembleMonster); });
  std::erase_if(fortresses, [](const auto& unit) {  // nobody takes one that the player is after
    // A march may have no line, and back() needs one.
    const auto goesThere = [&](const auto& march) { return !march->line.empty() && march->line.back() == unit->point; };
    return std::ranges::any_of(GetSampleMap().GetMarches(), goesThere);
  });
  // The weakest fortress comes first, so the nearest free ally gathers against it.
  std::ranges::sort(fortresses, {}, [](const auto& unit) { return unit->assembleMonster->power; });
  const auto call = [&](std::size_t ally, std::size_t fortress) {
    SLGMarchData rally = MakeMarch(*allies[ally], SLGAtkType::rally, fortresses[fortress]->point);
    rally.target = SLGObjectType::assembleMonster;
    rally.assembleMonster = SLGTarget{.cfgId = fortresses[fortress]->assembleMonster->cfgId};
    return rally;
  };
  // The gathering needs a leader and a joiner; the second fortress is kept for the third ally.
  if (allies.size() < 2 || fortresses.size() < 2) return;
  SLGMarchData gathering = call(0, 0);
  gathering.state = SLGTroopState::assembling;
  gathering.assembling = SLGStay{gathering.line.front(), {host::clocks.serverTime, kGathers}};
  // Must be on the map before Join, which looks it up there.
  SetSampleMarch(gathering);
  Join(*allies[1], gathering.id);
  if (allies.size() < 3) return;
  SLGMarchData walking = call(2, 1);
  walking.walking = WalkInTime(walking, kWalks);
  SetSampleMarch(std::move(walking));
}

// ---- The lists ----

bool IsListed(const SLGMarchData& march) {
  // A march that has turned back leaves the list; TellSampleMilitary then pushes it as removed.
  if (march.state == SLGTroopState::backing) return false;
  const std::int64_t attacked = march.city ? march.city->pid : 0;
  // A march without a player behind it matters only when it is aimed at the player's own city.
  if (!march.player) return IsOwn(attacked);
  const bool isOurs = IsOwn(march.senderId) || IsAlly(march.senderId);
  if (march.action == SLGAtkType::rally) return isOurs;
  // Attacks on anything but a city aren't listed. For a city, it is enough that either side is the
  // player or an ally.
  return march.action == SLGAtkType::attack && march.city && (isOurs || IsOwn(attacked) || IsAlly(attacked));
}

Ref<SLGMilitaryData> Describe(const SLGMarchData& march) {
  const auto military = MakeRef<SLGMilitaryData>();
  static_cast<SLGTargets&>(*military) = march;
  for (const auto& building : {march.kvkFlag, march.kvkDoor, march.kvkFront, march.kvkThrone}) {
    if (!building) continue;
    military->target = "kvkBuilding";
    military->kvkBuilding = building;
  }
  if (march.city) {
    military->target = "pid";
    military->pid = march.city->pid;
    IntroduceSamplePlayer(*military, military->pid);
  }
  military->march = MakeRef<SLGMarchData>(march);
  // The leader comes along in this list, so he is introduced like the others but not added as a
  // joiner.
  for (const auto& member : GetSampleRally(march)) {
    IntroduceSamplePlayer(*military, member->senderId);
    if (member->id != march.id) military->joiner.push_back(MakeRef<SLGMarchData>(*member));
  }
  if (march.action != SLGAtkType::rally) return military;
  // Members come in the order of their march ids, so this is the one with the highest id, or the
  // leader when nobody has joined.
  const std::int64_t last = military->joiner.empty() ? march.senderId : military->joiner.back()->senderId;
  military->benefit = {{1093, {0.05, march.senderId}}, {1094, {0.1, last}}};
  return military;
}

SLGMilitaryReply List() {
  // Called first, so that rallies which begin now are in this very reply.
  CallAllies();
  SLGMilitaryReply reply;
  reply.remainJoinReward = joinRewards;
  reply.declaredBuilding = ListSampleDeclarations();
  // Rebuilt to match the reply exactly, since later removals are pushed only for ids found here.
  listed.clear();
  for (const auto& march : GetSampleMap().GetMarches()) {
    if (!IsListed(*march)) continue;
    listed.insert(march->id);
    reply.military.push_back(Describe(*march));
  }
  return reply;
}

// ---- Troops that join on their own ----

bool IsChosen(const SLGMarchData& rally) {
  enum { kFortress = 1, kCity, kBuilding };
  // A rally against neither a fortress nor a city counts as one against a building.
  const int kind = rally.assembleMonster ? kFortress : rally.city ? kCity : kBuilding;
  return Holds(autoJoin.type, kind);
}

// Each idle troop that the player has chosen joins an ally's rally, for as long as he has this switched on.
void SendChosenTroops(std::int64_t since) {
  constexpr double kNextTry = 30;  // seconds
  const auto& timing = autoJoin.timing;
  // Each change of the settings starts a new chain of tries. An older chain finds another
  // startTime, or none, and ends here. EndTime is in seconds, the server's clock in milliseconds.
  if (!timing || timing->startTime != since || timing->EndTime() * 1000 < static_cast<double>(host::clocks.serverTime))
    return;
  CallAllies();
  std::vector<int> idle;
  for (const auto& troop : ListSampleTroops()) {
    const bool isChosen = Holds(autoJoin.troopId, troop->troopId);
    if (isChosen && troop->marchId == 0 && troop->state == SLGTroopState::idling) idle.push_back(troop->troopId);
  }
  for (const auto& march : GetSampleMap().GetMarches()) {
    // Only rallies that are still gathering are joined.
    const bool isOpen = march->assembling && march->action == SLGAtkType::rally && IsAlly(march->senderId);
    if (idle.empty() || !isOpen || !IsChosen(*march)) continue;
    SendSampleTroop(
        {.targetId = march->id,
         .point = march->line.front(),
         .troopId = idle.back(),
         .action = std::string(SLGAtkType::join),
         .joinRally = SLGJoinedRally{march->id}});
    idle.pop_back();
  }
  server.After(kNextTry, [since] { SendChosenTroops(since); });
}

const SampleWorldPart kMilitary([] {
  lastMarch = kFirstMarch;
  leaders.clear();
  listed.clear();
  autoJoin = {};
  joinRewards = kJoinRewards;
  EachSampleDay([] { joinRewards = kJoinRewards; });
  // The client has forgotten them, and an alarm has to go on.
  AtSampleLogin([] {
    // Loops over a copy, because TellSampleMilitary adds to and erases from listed.
    for (const std::int64_t id : std::set<std::int64_t>(listed)) TellSampleMilitary(id);
  });
  server.On<SLGMilitaryRequest>([](const SLGMilitaryRequest&) { return List(); });
  server.On<SLGRefuseJoinRequest>([](const SLGRefuseJoinRequest& request) {
    const auto joiner = GetSampleMap().FindMarch(request.joinId);
    const auto leader = leaders.find(request.joinId);
    // The joiner must belong to the very rally that is named. Nobody follows him, so he alone is
    // sent home.
    if (joiner && leader != leaders.end() && leader->second == request.rallyId) DismissSampleRally(*joiner);
  });
  server.On<SLGAutoJoinRequest>([](const SLGAutoJoinRequest&) { return autoJoin; });
  server.On<SLGSetAutoJoinRequest>([](const SLGSetAutoJoinRequest& request) {
    constexpr std::int64_t kLasts = 8 * 3600;
    // Leaves timing empty, which also stops a running chain when the player switches this off.
    autoJoin = {.troopId = request.troopId, .type = request.type};
    if (!request.close) {
      autoJoin.queue = 3;
      autoJoin.timing = ServerTiming{host::clocks.serverTime, kLasts};
      // Must equal the startTime set above, or the first try would end at once.
      server.After(1, [since = host::clocks.serverTime] { SendChosenTroops(since); });
    }
    return autoJoin;
  });
});

}  // namespace

void IntroduceSamplePlayer(SLGPeople& people, std::int64_t playerId) {
  const auto player = GetSampleMap().FindPlayer(playerId);
  if (!player) return;
  people.player[playerId] = MakeRef<PlayerSimpleRecord>(*player);
  // A player without an alliance is introduced alone.
  if (player->alliId == 0) return;
  people.alliance[player->alliId] = MakeRef<AllianceSimpleRecord>(NameSampleAlliance(player->alliId));
}

std::vector<Ref<const SLGUnitData>> FindSampleAllies() {
  auto allies = GetSampleMap().FindUnits([](const SLGUnitData& unit) { return unit.city && IsAlly(unit.city->pid); });
  std::ranges::sort(allies, {}, [own = GetSampleCityPoint()](const auto& unit) {
    return std::hypot(unit->point.x - own.x, unit->point.y - own.y);
  });
  return allies;
}

void CatchUpWithSampleRally(SLGMarchData& march, std::int64_t rallyId) {
  const auto rally = GetSampleMap().FindMarch(rallyId);
  // A rally can be joined while it gathers or walks to its goal, but not once it fights or
  // returns.
  if (!rally || (!rally->assembling && rally->state != SLGTroopState::marching)) throw LocalServer::Refused();
  // The march keeps its own line and timing while the rally still gathers.
  if (rally->assembling) return;
  const std::int64_t left = rally->walking->timing.EndMillisecond() - host::clocks.serverTime;
  march.line.back() = rally->line.back();
  // However far it has to go, it arrives with the rally: 90'500 milliseconds left become a walk of
  // 90 seconds.
  march.walking = WalkInTime(march, std::max<std::int64_t>(1, left / 1'000));
}

// A second call for the same march moves it to the other rally.
void JoinSampleRally(std::int64_t marchId, std::int64_t rallyId) { leaders[marchId] = rallyId; }

std::vector<Ref<const SLGMarchData>> GetSampleRally(const SLGMarchData& march) {
  // The march as the map holds it now, which may be newer than the argument. It always comes
  // first.
  std::vector<Ref<const SLGMarchData>> members{GetSampleMap().FindMarch(march.id)};
  for (const auto& [id, leader] : leaders) {
    // Entries may outlast their march; those are passed over.
    const auto member = leader == march.id ? GetSampleMap().FindMarch(id) : Ref<const SLGMarchData>();
    if (member) members.push_back(member);
  }
  return members;
}

void StaySampleRally(const SLGMarchData& march, const SLGUnitData& place) {
  for (const auto& member : GetSampleRally(march)) {
    // Untied first, so that each member stays and later leaves on its own.
    leaders.erase(member->id);
    // Looked up anew for each member, so that each finds the unit as the one before has left it.
    StaySampleMarch(*member, *GetSampleMap().FindUnit(place.id));
  }
}

void CallSampleRally(std::int64_t rallyId, const SLGRallySettings& settings) {
  constexpr std::size_t kMost = 4;  // with the leader
  constexpr double kApart = 5;      // seconds
  // All allies have the same power of 64'000, so a higher demand means that nobody will come.
  if (settings.openPower && static_cast<double>(settings.power) > kAllyPower) return;
  // Captures the settings by value, since the caller's reference may be gone when the timer runs.
  server.After(kApart, [=] {
    const auto rally = GetSampleMap().FindMarch(rallyId);
    // The chain ends when the rally is gone, has set out, or has four troops.
    if (!rally || !rally->assembling || GetSampleRally(*rally).size() >= kMost) return;
    // Who is in another rally can send a second troop, but nobody comes twice.
    auto busy = GetSampleRally(*rally);
    std::ranges::copy_if(GetSampleMap().GetMarches(), std::back_inserter(busy), [](const auto& march) {
      return march->state == SLGTroopState::backing;
    });
    if (const auto allies = FindAlliesWithout(busy); !allies.empty()) Join(*allies.front(), rallyId);
    // Goes on even when nobody was free, as an ally may be by the next try.
    CallSampleRally(rallyId, settings);
  });
}

void FollowSampleRally(const SLGMarchData& march) {
  const auto leader = leaders.find(march.id);
  // For a follower this is the leader's march, for any other march it is itself.
  const auto rally = GetSampleMap().FindMarch(leader == leaders.end() ? march.id : leader->second);
  if (leader != leaders.end()) {
    const bool isOut = rally && (rally->walking || rally->battling) && rally->state != SLGTroopState::backing;
    if (rally && (isOut || march.display == kHidden || march.assembling)) return;  // goes along with the leader
    // The rally is gone or no longer gathers, so the follower turns back.
    if (!rally || !rally->assembling) return DismissSampleRally(march);
    SLGMarchData waiting = march;
    waiting.state = SLGTroopState::assembling;
    waiting.walking.reset();
    // It has arrived and waits with the rally's own timing, so both waits end together.
    waiting.assembling = SLGStay{march.line.back(), rally->assembling->timing};
    return SetSampleMarch(std::move(waiting));
  }
  SLGMarchData first = march;
  first.state = SLGTroopState::marching;
  first.assembling.reset();
  first.walking = WalkAtSpeed(march, kSampleMarchSpeed);
  for (const auto& member : GetSampleRally(march)) {
    if (member->id == march.id) continue;
    // Still walking to the gathering place when the rally sets out.
    if (!member->assembling) {
      DismissSampleRally(*member);  // too late
      continue;
    }
    SLGMarchData joined = *member;
    joined.state = SLGTroopState::marching;
    joined.display = kHidden;  // the leader's march stands for them all
    joined.assembling.reset();
    // Only the goal changes. The line still starts at the member's own city.
    joined.line.back() = march.line.back();
    // The same duration as the leader's, so that all arrive at once whatever their distance.
    joined.walking = WalkInTime(joined, first.walking->timing.duration);
    SetSampleMarch(std::move(joined));
  }
  // Set last, when its followers are already under way.
  SetSampleMarch(std::move(first));
}

void DismissSampleRally(const SLGMarchData& march, const std::string& result) {
  // Read before the loop erases the entry; 0 when the march followed nobody.
  const std::int64_t left = FindRecord(leaders, march.id);
  for (const auto& member : GetSampleRally(march)) {
    leaders.erase(member->id);
    // A leader who still gathers hasn't left his city, so his march just ends. The others have to
    // walk back.
    const bool isHome = member->assembling && member->action == SLGAtkType::rally;
    isHome ? EndSampleMarch(member->id) : SendSampleMarchHome(*member, result);
  }
  // Told after the entry is gone, so the rally is described without this member.
  if (left != 0) TellSampleMilitary(left);
}

// Judges by the count before it is lowered: with 1 left it gives true, with 0 it gives false and
// stays at 0.
bool TakeSampleJoinReward() { return std::exchange(joinRewards, std::max(0, joinRewards - 1)) > 0; }

void TellSampleMilitary(std::int64_t marchId) {
  const auto leader = leaders.find(marchId);
  // News of a follower is told as news of its whole rally.
  const std::int64_t id = leader == leaders.end() ? marchId : leader->second;
  const auto march = GetSampleMap().FindMarch(id);
  SLGMilitaryPush push;
  push.declaredBuilding = ListSampleDeclarations();
  if (march && IsListed(*march)) {
    listed.insert(id);
    push.military = {Describe(*march)};
  } else if (listed.erase(id) > 0) {
    push.removed = {id};
  } else {
    return;
  }
  server.Push(push);
}

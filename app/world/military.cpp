// The rallies of the sample alliance, what comes to the player's city, and the troops that join rallies on their own.
#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "app/world/troops.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kAnna = 9101, kBen = 9102, kStranger = 9103;
constexpr std::int64_t kFirstRally = 98'001;

std::map<std::int64_t, Ref<SLGMilitaryData>> rallies;  // and attacks
AutoJoinState autoJoin;
bool isFollowing = false;  // troops that the player has sent to a rally

Ref<PlayerSimpleRecord> MakePlayer(std::int64_t id, const char* name, std::int64_t alliance) {
  return MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = id,
                                                        .name = name,
                                                        .level = 12,
                                                        .baseLevel = 12,
                                                        .nation = 2,
                                                        .power = 180'000,
                                                        .serverId = 1,
                                                        .alliId = alliance});
}

Ref<SLGMarchData> MakeMarch(std::int64_t id, std::int64_t sender, std::string_view action, const TilePoint& from,
                            const TilePoint& to) {
  const auto march = MakeRef<SLGMarchData>();
  march->id = id;
  march->mapId = GetSampleMap().GetId();
  march->senderId = sender;
  march->action = action;
  march->state = SLGTroopState::marching;
  march->line = {from, to};
  march->power = 64'000;
  march->hero = {{.heroId = 1, .modelId = 3007, .level = 20, .star = 2}};
  return march;
}

void SetOut(SLGMarchData& march, std::int64_t seconds) { march.walking = WalkInTime(march, seconds); }

Ref<SLGMilitaryData> MakeMilitary(const Ref<SLGMarchData>& march) {
  const auto military = MakeRef<SLGMilitaryData>();
  military->march = march;
  military->player = {{kAnna, MakePlayer(kAnna, "Anna", kIronWolves)},
                      {kBen, MakePlayer(kBen, "Ben", kIronWolves)},
                      {kStranger, MakePlayer(kStranger, "Viktor", kNorthernGuard)}};
  const std::int64_t own = server.player.id.value_or(0);
  military->player[own] = MakePlayer(own, server.player.name.value_or("").c_str(), kIronWolves);
  const auto sender = military->player.find(march->senderId);
  if (sender != military->player.end()) march->player = sender->second;
  return military;
}

// Anna gathers against a fortress, and Ben is on his way to her. Another rally has set out. Viktor attacks Anna's city,
// and rebels that of the player.
void CallRallies() {
  rallies.clear();
  constexpr std::int64_t kGathers = 600, kWalks = 240;
  const auto gathering = MakeMilitary(MakeMarch(kFirstRally, kAnna, SLGAtkType::rally, {40, 42}, {52, 47}));
  gathering->march->state = SLGTroopState::assembling;
  gathering->march->assembling = SLGStay{{40, 42}, {host::clocks.serverTime, kGathers}};
  gathering->joiner = {MakeMarch(kFirstRally + 1, kBen, SLGAtkType::join, {36, 45}, {40, 42})};
  SetOut(*gathering->joiner[0], kWalks);
  gathering->benefit = {{1093, {0.05, kAnna}}, {1094, {0.1, kBen}}};
  const auto walking = MakeMilitary(MakeMarch(kFirstRally + 2, kBen, SLGAtkType::rally, {36, 45}, {28, 30}));
  SetOut(*walking->march, kWalks);
  for (const auto& rally : {gathering, walking}) {
    rally->target = "assembleMonster";
    rally->assembleMonster = SLGTarget{.cfgId = 2};
  }
  const auto attack = MakeMilitary(MakeMarch(kFirstRally + 3, kStranger, SLGAtkType::attack, {60, 61}, {40, 42}));
  constexpr std::int64_t kWave = 1;  // sends the rebels
  const auto rebels =
      MakeMilitary(MakeMarch(kFirstRally + 4, kWave, SLGAtkType::attack, {54, 47}, GetSampleCityPoint()));
  for (const auto& [military, attacked] : {std::pair(attack, kAnna), {rebels, server.player.id.value_or(0)}}) {
    SetOut(*military->march, kGathers);
    military->march->city = SLGTarget{.pid = attacked};
    military->target = "pid";
    military->pid = attacked;
  }
  for (const auto& military : {gathering, walking, attack, rebels}) rallies[military->march->id] = military;
}

bool IsOver(const SLGMarchData& march) {
  const ServerTiming& timing = march.assembling ? march.assembling->timing : march.walking->timing;
  return timing.EndTime() * 1000 <= static_cast<double>(host::clocks.serverTime);
}

// The player's troops stand in the rally that they go to, until he calls them back. True when that has changed.
bool TakeOwnTroops(SLGMilitaryData& rally) {
  const auto isOwn = [](const auto& joiner) { return joiner->senderId == server.player.id; };
  std::vector<Ref<SLGMarchData>> own;
  for (const auto& troop : ListSampleTroops()) {
    const auto march = GetSampleMap().FindMarch(troop->marchId);
    if (!march || march->action != SLGAtkType::join || march->state == SLGTroopState::backing) continue;
    if (march->line.back() == rally.march->line.front()) own.push_back(MakeRef<SLGMarchData>(*march));
  }
  const auto before = std::ranges::count_if(rally.joiner, isOwn);
  std::erase_if(rally.joiner, isOwn);
  std::ranges::copy(own, std::back_inserter(rally.joiner));
  return before != std::ssize(own);
}

void FollowOwnTroops() {
  bool hasOwn = false;
  for (const auto& [id, rally] : rallies) {
    if (!rally->march->assembling) continue;
    if (TakeOwnTroops(*rally)) server.Push(SLGMilitaryPush{{.military = {rally}}});
    hasOwn |= std::ranges::any_of(rally->joiner, [](const auto& march) { return march->senderId == server.player.id; });
  }
  isFollowing = hasOwn;
  if (hasOwn) server.After(1, FollowOwnTroops);
}

const SampleWorldPart kMilitary([](LocalServer& server) {
  rallies.clear();
  autoJoin = {};
  isFollowing = false;
  server.On<SLGMilitaryRequest>([](const SLGMilitaryRequest&) {
    std::erase_if(rallies, [](const auto& entry) { return IsOver(*entry.second->march); });
    if (rallies.empty()) CallRallies();
    if (!isFollowing) FollowOwnTroops();
    SLGMilitaryReply reply;
    reply.remainJoinReward = 10;
    for (const auto& [id, rally] : rallies) reply.military.push_back(rally);
    return reply;
  });
  server.On<SLGRefuseJoinRequest>([&server](const SLGRefuseJoinRequest& request) {
    const auto rally = rallies.find(request.rallyId);
    if (rally == rallies.end()) return EmptyReply();
    std::erase_if(rally->second->joiner, [&](const auto& joiner) { return joiner->id == request.joinId; });
    SLGMilitaryPush push;
    push.military = {rally->second};
    server.Push(push);
    return EmptyReply();
  });
  server.On<SLGAutoJoinRequest>([](const SLGAutoJoinRequest&) { return autoJoin; });
  server.On<SLGSetAutoJoinRequest>([](const SLGSetAutoJoinRequest& request) {
    constexpr std::int64_t kLasts = 8 * 3600;
    autoJoin = {.troopId = request.troopId, .type = request.type};
    if (!request.close) {
      autoJoin.queue = 3;
      autoJoin.timing = ServerTiming{host::clocks.serverTime, kLasts};
    }
    return autoJoin;
  });
});

}  // namespace

// Marches on the sample maps: the player calls his back or speeds them up, and they fight.
#include <algorithm>
#include <cmath>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/scheduler.h"

namespace {

constexpr int kDiamonds = 11;
constexpr std::int64_t kRecallItem = 180140007;

bool Pay(LocalServer& server, std::int64_t itemId, bool useDiamond) {
  if (!useDiamond) return TakeSampleItems({{itemId, 1}});
  return TakeSampleResource(server, kDiamonds, GetItemById(itemId)->doubleValue("item_price"));
}

// How far it has come.
double GetCovered(const SLGMarchData& march) {
  const SLGWalking& walking = *march.walking;
  const double seconds = static_cast<double>(host::clocks.serverTime - walking.timing.startTime) / 1000;
  return std::min(walking.passed + walking.speed * seconds, GetMarchLength(march));
}

void Tell(LocalServer& server, std::int64_t marchId) {
  server.Push(SLGMarchesPush{.march = {MakeRef<SLGMarchData>(*GetSampleMap().FindMarch(marchId))}});
}
void TellUnit(const SLGUnitData& unit) {
  if (GetSLGUnionMap()) server.Push(SLGUnitsPush{.unit = {MakeRef<SLGUnitData>(unit)}});
}

// The player's own, and those that are after him.
bool IsWatched(const SLGMarchData& march) { return !march.player || march.senderId == server.player.id; }

// While he looks at the map, time goes on there.
void Watch() {
  if (GetSLGUnionMap()) GetSampleMap().TurnMarches();
  host::timers.Once(1, Watch);
}

// ---- Battles ----

constexpr double kHp = 1000;

// Back by the way that it came, of which it has `covered` so much.
void GoHome(SLGMarchData march, double covered, const std::string& result = "") {
  constexpr std::int64_t kSeconds = 120;
  const double speed = march.walking ? march.walking->speed : GetMarchLength(march) / kSeconds;
  march.state = SLGTroopState::backing;
  march.result = result;
  march.battling.reset();
  std::ranges::reverse(march.line);
  march.walking = WalkAtSpeed(march, speed, GetMarchLength(march) - covered);
  GetSampleMap().PutMarch(std::move(march));
}

void EndBattle(const SLGMarchData& march) {
  SampleMap& map = GetSampleMap();
  if (const auto unit = map.FindUnit(march.battling->tgtId)) {
    SLGUnitData atPeace = *unit;
    atPeace.battling.reset();
    TellUnit(atPeace);
    map.PutUnit(std::move(atPeace));
  }
  if (march.player) return GoHome(march, GetMarchLength(march), "win");
  constexpr std::int64_t kNextWave = 600;  // seconds on its way
  SLGMarchData next = march;
  next.state = SLGTroopState::marching;
  next.battling.reset();
  next.walking = WalkInTime(march, kNextWave);
  map.PutMarch(std::move(next));
}

void Strike(std::int64_t marchId, int round) {
  constexpr int kRounds = 8;
  const auto march = GetSampleMap().FindMarch(marchId);
  if (!march || !march->battling) return;
  const std::int64_t unitId = march->battling->tgtId;
  const double left = kHp * (kRounds - round) / kRounds, energy = 1000.0 * round / kRounds;
  server.Push(SLGBattleEvent{.obj = {{.objId = marchId, .hp = (kHp + left) / 2, .xp = energy},
                                     {.objId = unitId, .hp = left, .xp = energy / 2}},
                             .hurt = {{.objId = marchId, .atkHp = -60}, {.objId = unitId, .atkHp = -125, .atkDef = -9}},
                             .tgtUnitId = unitId});
  if (round < kRounds) {
    host::timers.Once(1, [=] { Strike(marchId, round + 1); });
    return;
  }
  server.Push(SLGOutcomePush{.monsterBattleEnd = SLGBattleResult{.marchId = marchId, .result = "win"}});
  EndBattle(*march);
  TellSampleMarch(marchId);
}

const SampleWorldPart kMarches([](LocalServer& server) {
  host::timers.Once(1, Watch);
  server.On<SLGRetreatRequest>([&server](const SLGRetreatRequest& request) {
    const auto held = GetSampleMap().FindMarch(request.marchId);
    const bool isFighting = held && held->battling;
    if (!held || !(isFighting || (held->walking && held->state == SLGTroopState::marching))) return EmptyReply();
    if (!TakeSampleItems({{kRecallItem, 1}})) {
      TakeSampleResource(server, kDiamonds, GetItemById(kRecallItem)->doubleValue("item_price"));
    }
    if (isFighting) {
      EndBattle(*held);
    } else {
      GoHome(*held, GetCovered(*held));
    }
    Tell(server, request.marchId);
    return EmptyReply();
  });
  server.On<SLGSpeedRequest>([&server](const SLGSpeedRequest& request) {
    const auto held = GetSampleMap().FindMarch(request.marchId);
    const auto item = GetItemById(request.itemId);
    if (!held || !held->walking || !item || !Pay(server, request.itemId, request.useDiamond)) return SLGSpeedReply{};
    SLGMarchData march = *held;
    const double covered = GetCovered(march), left = GetMarchLength(march) - covered;
    const double seconds = left / march.walking->speed * (1 - item->doubleValue("item_para1") / 100);
    march.walking = WalkInTime(march, std::max<std::int64_t>(1, std::llround(seconds)), covered);
    GetSampleMap().PutMarch(std::move(march));
    Tell(server, request.marchId);
    return SLGSpeedReply{.success = true};
  });
});

}  // namespace

void TellSampleMarch(std::int64_t marchId) {
  const auto march = GetSampleMap().FindMarch(marchId);
  if (march && IsWatched(*march) && GetSLGUnionMap()) Tell(server, marchId);
}

bool BeginSampleBattle(const SLGMarchData& march) {
  SampleMap& map = GetSampleMap();
  const auto unit = map.FindUnitAt(march.line.back());
  const bool isAttack = march.state == SLGTroopState::marching && march.action == SLGAtkType::attack;
  if (!isAttack || !IsWatched(march) || !unit) return false;
  SLGMarchData fighter = march;
  fighter.state = SLGTroopState::battling;
  fighter.walking.reset();
  fighter.battling = SLGBattling{.tgtId = unit->id, .initHp = kHp, .maxHp = kHp};
  SLGUnitData target = *unit;
  target.battling = SLGBattling{.objId = march.id, .initHp = kHp, .maxHp = kHp};
  TellUnit(target);
  map.PutMarch(std::move(fighter));
  map.PutUnit(std::move(target));
  TellSampleMarch(march.id);
  host::timers.Once(1, [marchId = march.id] { Strike(marchId, 1); });
  return true;
}

#include "app/world/troops.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "app/world.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "game/common/stringutils.h"
#include "game/slg/enums.h"
#include "game/slg/heal_cost.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

SLGTroopData first;
std::map<int, SLGTroopData> others;  // that the player has set up

SLGTroopData& FindTroop(int troopId) { return troopId == first.troopId ? first : others[troopId]; }

SLGTroopProps CountPower(const SLGTroopForm& form) {
  SLGTroopProps props;
  for (const auto& [slot, unit] : form.heroOrElite) {
    const auto hero = unit.hero ? FindSampleHero(unit.id) : nullptr;
    if (hero) props.heroPowers[slot] = 400 * hero->level + 2'000 * hero->star;
    if (!unit.hero) props.elitePower = 5'000;
  }
  return props;
}

// ---- To a goal and back ----

SLGMarchData MakeMarch(const SLGMarchRequest& request, const SLGTroopData& troop) {
  constexpr double kSpeed = 100;
  const SampleMap& map = GetSampleMap();
  SLGMarchData march;
  march.id = map.GetId() * 1000 + 900 + request.troopId;
  march.senderId = server.player.id.value_or(0);
  march.player = MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = march.senderId});
  march.action = request.action;
  march.state = SLGTroopState::marching;
  march.line = {GetSampleCityPoint(), request.point};
  march.walking = WalkAtSpeed(march, kSpeed);
  const auto goal = map.FindUnit(request.targetId);
  if (goal) march.target = goal->type;
  if (goal && goal->monster) march.monster = SLGTarget{.cfgId = goal->monster->cfgId};
  if (goal && goal->city) march.city = SLGTarget{.pid = goal->city->pid};
  for (const auto& [slot, power] : troop.props ? troop.props->heroPowers : std::map<int, double>()) {
    const auto hero = FindSampleHero(troop.form->heroOrElite.at(slot).id);
    if (!hero) continue;
    march.hero.push_back({.heroId = hero->heroId, .modelId = hero->modelId, .level = hero->level, .star = hero->star});
    march.power += power;
  }
  return march;
}

// The map turns marches at both ends of their way; the troop goes along until it is home.
void Follow(LocalServer& server, int troopId) {
  SLGTroopData& troop = FindTroop(troopId);
  SampleMap& map = GetSampleMap();
  map.TurnMarches();
  const auto march = map.FindMarch(troop.marchId);
  if (!march || (troop.state == SLGTroopState::backing && march->state == SLGTroopState::marching)) {
    map.RemoveMarch(troop.marchId);
    const std::int64_t marchId = std::exchange(troop.marchId, 0);
    troop.state = SLGTroopState::idling;
    server.Push(SLGTroopsPush{.troop = {MakeRef<SLGTroopData>(troop)}, .removed = std::vector{marchId}});
    server.Push(SLGMarchesPush{.removed = {marchId}});
    return;
  }
  if (troop.state != march->state) {
    troop.state = march->state;
    const auto told = MakeRef<SLGTroopData>(troop);
    told->march = MakeRef<SLGMarchData>(*march);
    server.Push(SLGTroopsPush{.troop = {told}});
  }
  server.After(1, [&server, troopId] { Follow(server, troopId); });
}

SLGMarchReply March(LocalServer& server, const SLGMarchRequest& request) {
  SLGTroopData& troop = FindTroop(request.troopId);
  const SLGMarchData march = MakeMarch(request, troop);
  const SLGMarchReply reply{.duration = march.walking->timing.duration, .gatherRate = 0.1};
  if (request.calcDuration || !troop.form || troop.marchId != 0) return reply;
  const auto goal = GetSampleMap().FindUnit(request.targetId);
  if (const auto monster = goal && goal->monster ? GetMonsterById(goal->monster->cfgId) : nullptr) {
    const int attacks = request.monster ? request.monster->count : 1;
    sampleEnergy = std::max(0, sampleEnergy - attacks * static_cast<int>(monster->intValue("energy")));
    server.Push(SLGReportsPush{
        .energy = SLGEnergy{.value = sampleEnergy, .maxValue = 100, .recoverAt = host::clocks.serverTime + 60'000}});
  }
  GetSampleMap().PutMarch(march);
  troop.marchId = march.id;
  server.Push(SLGMarchesPush{.march = {MakeRef<SLGMarchData>(*GetSampleMap().FindMarch(march.id))}});
  Follow(server, request.troopId);
  return reply;
}

const SampleWorldPart kTroops([](LocalServer& server) {
  constexpr std::int64_t kMarshalOrlov = 3007;
  const SLGTreatingHero wound{.bid = 1, .startAt = host::clocks.serverTime, .duration = 3000, .remain = 0.4};
  first = {.troopId = 1,
           .state = std::string(SLGTroopState::idling),
           .form = SLGTroopForm{.heroOrElite = {{1, {kMarshalOrlov, true}}}},
           .treating = SLGTreating{{{1, wound}}}};
  first.props = CountPower(*first.form);
  others.clear();
  server.On<SLGCreateTeamRequest>([](const SLGCreateTeamRequest& request) {
    SLGTroopData troop = FindTroop(request.troopId);
    troop.troopId = request.troopId;
    if (troop.state.empty()) troop.state = SLGTroopState::idling;
    troop.form = request.form;
    troop.props = CountPower(request.form);
    if (!request.dry) FindTroop(request.troopId) = troop;
    return SLGTroopReply{MakeRef<SLGTroopData>(troop)};
  });
  server.On<SLGMarchRequest>([&server](const SLGMarchRequest& request) { return March(server, request); });
  // Heals whom it has been paid for.
  server.On<SLGTreatmentRequest>([&server](const SLGTreatmentRequest& request) {
    constexpr int kDiamonds = 11;
    const bool isPaid = request.diamond ? TakeSampleResource(server, kDiamonds, static_cast<double>(request.count))
                                        : TakeSampleItems({{kMedicalKit, request.count}});
    if (isPaid) first.treating.reset();
    return SLGTroopReply{MakeRef<SLGTroopData>(first)};
  });
});

}  // namespace

std::vector<Ref<SLGTroopData>> ListSampleTroops() {
  std::vector<Ref<SLGTroopData>> troops{MakeRef<SLGTroopData>(first)};
  for (const auto& [id, troop] : others) {
    if (troop.form) troops.push_back(MakeRef<SLGTroopData>(troop));
  }
  return troops;
}

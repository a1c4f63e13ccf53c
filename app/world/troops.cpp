/*
 * Keeps the sample player's troops, the wounds of his heroes and what a march set out with, and
 * answers requests to form, send and heal a troop. SendSampleTroop turns a request into a march,
 * lends the soldiers out of their barracks and stores the march's id in the troop. That id then
 * links the functions that follow a march: FollowSampleMarch copies its state, HurtSampleTroop
 * takes the losses, and WelcomeSampleTroop gives the soldiers back and clears the id. Wounds are
 * kept by hero, and UpdateWounds copies them into a troop, so it has to run after they change.
 */
#include "app/world/troops.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "app/world.h"
#include "app/world/city.h"
#include "app/world/corps.h"
#include "app/world/front_wars.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/slg_reports.h"
#include "app/world/tasks.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_stats.h"
#include "game/slg/enums.h"
#include "game/slg/heal_cost.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/net/local_city.h"

namespace {

std::map<int, SLGTroopData> troops;
std::map<std::int64_t, SampleErrand> errands;    // by march
std::map<std::int64_t, SLGTreatingHero> wounds;  // by hero, whatever his place

// A troop at home has marchId 0, so this must be asked with a real march's id: 0 would find the
// first troop that is at home.
SLGTroopData* FindTroop(std::int64_t marchId) {
  const auto found = std::ranges::find_if(troops, [=](const auto& entry) { return entry.second.marchId == marchId; });
  return found == troops.end() ? nullptr : &found->second;
}

SLGTroopProps CountPower(const SLGTroopForm& form) {
  constexpr double kHeroPower = 20;  // monsters and cities have thousands where a hero has hundreds
  SLGTroopProps props;
  for (const auto& [slot, unit] : form.heroOrElite) {
    const auto hero = unit.hero ? FindSampleHero(unit.id) : nullptr;
    if (hero) props.heroPowers[slot] = kHeroPower * static_cast<double>(GetHeroFight(hero));
    // This is set, not added up: two elite units still give 5,000 together.
    if (!unit.hero) props.elitePower = 5'000;
  }
  return props;
}

// A troop's wounded heroes are told by their places. At home it rests until the badly hurt ones have recovered.
void UpdateWounds(SLGTroopData& troop) {
  // Clears the recovered heroes of all troops, not just this one. startAt is in milliseconds and
  // duration in seconds: a wound of 600 seconds is gone 600,000 ms after it began.
  std::erase_if(wounds, [](const auto& entry) {
    return entry.second.startAt + entry.second.duration * 1000 <= host::clocks.serverTime;
  });
  // The list is built anew from the wounds, and stays unset if nobody in the troop is hurt. The
  // troop needs a form here.
  troop.treating.reset();
  bool isHurt = false;
  for (const auto& [slot, unit] : troop.form->heroOrElite) {
    const auto wound = wounds.find(unit.id);
    if (wound == wounds.end()) continue;
    if (!troop.treating) troop.treating.emplace();
    troop.treating->heroes[slot] = wound->second;
    // The stored wound doesn't know the hero's place, as he may be put elsewhere later; only the
    // troop's copy is given it.
    troop.treating->heroes[slot].bid = slot;
    isHurt |= wound->second.isBadly;
  }
  // On the way the state comes from the march, so only a troop at home is changed. A light wound
  // is listed but leaves the troop idling, ready to go.
  if (troop.marchId == 0) troop.state = isHurt ? SLGTroopState::treating : SLGTroopState::idling;
}

// For the hero in this place, or with 0 for all.
SLGHealCost GetHealCost(SLGTroopData& troop, int place) {
  // Wounds that have run out must go first, so that they add nothing to the price.
  UpdateWounds(troop);
  std::int64_t seconds = 0;
  // value_or gives a temporary, which the loop keeps alive because it binds to a member of it. Two
  // heroes with 100 and 200 seconds left are priced as 300 seconds.
  for (const auto& [slot, hero] : troop.treating.value_or(SLGTreating()).heroes) {
    if (place == 0 || place == slot) seconds += SecondsUntil(hero.GetHealing().EndSecond());
  }
  return GetSLGHealCost(static_cast<double>(seconds));
}

// ---- Soldiers: borrowed from the barracks while the troop is out ----

// Calls back for each barracks that the troop has soldiers from, with their number.
template <class Change> void ChangeBarracks(SLGTroopData& troop, Change change) {
  // The number is passed on by reference, so a callback can change the troop's form as well as the
  // barracks. Soldiers of a barracks that can't be found are passed over.
  for (auto& [barracksId, soldiers] : troop.form->armies) {
    TRBBuilding* barracks = local_city::Find(barracksId);
    if (!barracks) continue;
    change(*barracks, soldiers.count);
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(*barracks));  // no message tells of it
    UpdateSampleLineUp(*barracks);
  }
}

void Lend(TRBBuilding& barracks, std::int64_t& count) {
  const int out = barracks.outArmyCount.value_or(0);
  // Only soldiers who aren't out already can go. With 10 in the barracks, 6 of them out and 6
  // wanted, count becomes 4 and 10 are out. The form keeps the 4, so that TakeBack returns no more
  // than were lent.
  count = std::clamp<std::int64_t>(count, 0, std::max(0, barracks.armyCount.value_or(0) - out));
  barracks.outArmyCount = out + static_cast<int>(count);
}

void TakeBack(TRBBuilding& barracks, std::int64_t& count) {
  // HurtSampleTroop has already taken the fallen off both numbers, so count holds the survivors
  // alone.
  barracks.outArmyCount = std::max(0, barracks.outArmyCount.value_or(0) - static_cast<int>(count));
}

// ---- The way out ----

void AimAt(SLGTargets& targets, const SLGUnitData& unit) {
  const auto aim = [](std::optional<SLGTarget>& target, const auto& record) {
    if (record) target = SLGTarget{.cfgId = record->cfgId};
  };
  targets.target = unit.type;
  if (unit.city) targets.city = SLGTarget{.pid = unit.city->pid};
  // A radar unit's own monster goes before the unit's plain one. What is set here later decides
  // the energy cost and whether the shield is lost.
  aim(targets.monster, unit.radarUnit ? unit.radarUnit->monster : unit.monster);
  aim(targets.assembleMonster, unit.assembleMonster);
  aim(targets.placementBoss, unit.placementBoss);
  aim(targets.boss, unit.rebelsBoss);
  aim(targets.front, unit.front);
  aim(targets.kvkFlag, unit.kvkFlag);
  aim(targets.kvkDoor, unit.kvkDoor);
  aim(targets.kvkFront, unit.kvkFront);
  aim(targets.kvkThrone, unit.kvkThrone);
  aim(targets.capitalBuilding, unit.capitalBuilding);
  aim(targets.capitalCenter, unit.capitalCenter);
}

SLGMarchData MakeMarch(const SLGMarchRequest& request, const SLGTroopData& troop) {
  const SampleMap& map = GetSampleMap();
  SLGMarchData march;
  // Map 2 and troop 1 give 2901. A troop gets the same id each time on the same map, and ids stay
  // apart between maps while troop numbers are below 100.
  march.id = map.GetId() * 1000 + 900 + request.troopId;
  march.senderId = server.player.id.value_or(0);
  march.player = MakeRef<PlayerSimpleRecord>(*map.FindPlayer(march.senderId));
  march.action = request.action;
  march.state = SLGTroopState::marching;
  march.line = {GetSampleCityPoint(), request.point};
  // The walk is worked out from the march, so its line has to be set before this.
  march.walking = WalkAtSpeed(march, kSampleMarchSpeed);
  if (const auto goal = map.FindUnit(request.targetId)) AimAt(march, *goal);
  if (!troop.form || !troop.props) return march;
  march.power = troop.props->elitePower;
  for (const auto& [slot, power] : troop.props->heroPowers) {
    // at() relies on the powers having been counted from this very form; a slot that the form
    // lacks would throw.
    const auto hero = FindSampleHero(troop.form->heroOrElite.at(slot).id);
    if (!hero) continue;
    march.hero.push_back({.heroId = hero->heroId, .modelId = hero->modelId, .level = hero->level, .star = hero->star});
    march.power += power;
  }
  return march;
}

// The player himself, or a member of his alliance.
bool IsFriend(std::int64_t playerId) {
  const auto player = GetSampleMap().FindPlayer(playerId);
  // An alliId of 0 means no alliance and doesn't make anyone a friend.
  return playerId == server.player.id || (player && player->alliId != 0 && player->alliId == GetSampleAllianceId());
}

// A player who attacks others, or enters a building that they may attack, loses his shield.
bool MeetsOthers(const SLGMarchData& march) {
  return march.front || IsWarBuilding(march) || (march.city && march.action != SLGAtkType::reinforce);
}

int GetEnergyCost(const SLGMarchData& march) {
  // Rallied monsters and placement bosses share one config table, while plain monsters and rebel
  // bosses share the other.
  const auto& rallied = march.assembleMonster ? march.assembleMonster : march.placementBoss;
  const auto row =
      rallied         ? GetAssembleMonsterById(rallied->cfgId)
      : march.monster ? GetMonsterById(march.monster->cfgId)
      : march.boss    ? GetMonsterById(march.boss->cfgId)
                      : Ref<ConfigRow>();
  const bool isFight = march.action == SLGAtkType::attack || march.action == SLGAtkType::rally;
  // A target without a row, or an action other than attack or rally, costs nothing.
  return row && isFight ? row->int32Value("energy") : 0;
}

const SampleWorldPart kTroops([] {
  constexpr std::int64_t kMarshalOrlov = 3007, kBarracks = 5;
  errands.clear();
  wounds.clear();
  troops.clear();
  if (!isSamplePlayerNew) {
    // Not badly hurt: the hero can be healed for a price, but his troop is idling and may set out
    // at once.
    wounds[kMarshalOrlov] = {.startAt = host::clocks.serverTime, .duration = 3000, .remain = 0.4};
    troops[1] = {.troopId = 1,
                 .form = SLGTroopForm{.heroOrElite = {{1, {kMarshalOrlov, true}}},
                                      .armies = {{kBarracks, {.bid = kBarracks, .modelId = kRiflemen, .count = 6}}}}};
  }
  server.On<SLGCreateTeamRequest>([](const SLGCreateTeamRequest& request) {
    // The changes are made to a copy. A dry request, or one for a troop that is out, gets the new
    // form in its reply while the stored troop stays as it was.
    SLGTroopData troop = FindRecord(troops, request.troopId);
    troop.troopId = request.troopId;
    troop.form = request.form;
    troop.props = CountPower(request.form);
    UpdateWounds(troop);
    if (!request.dry && troop.marchId == 0) troops[request.troopId] = troop;
    return SLGTroopReply{MakeRef<SLGTroopData>(troop)};
  });
  server.On<SLGMarchRequest>(SendSampleTroop);
  // Heals the heroes that have been paid for.
  server.On<SLGTreatmentRequest>([](const SLGTreatmentRequest& request) {
    const auto troop = troops.find(request.troopId);
    if (troop == troops.end()) return SLGTroopReply();
    const SLGHealCost price = GetHealCost(troop->second, request.bid);
    // The offered count must cover the price as it stands now, and is then taken in full. The
    // comparison comes first, so too small an offer takes nothing.
    const bool isPaid =
        request.diamond ? request.count >= price.diamonds && TakeSampleDiamonds(static_cast<double>(request.count))
                        : request.count >= price.medicalKits && TakeSampleItems({{kMedicalKit, request.count}});
    if (!isPaid) throw LocalServer::Refused();
    for (const auto& [slot, unit] : troop->second.form->heroOrElite) {
      if (request.bid == 0 || request.bid == slot) wounds.erase(unit.id);
    }
    UpdateWounds(troop->second);
    return SLGTroopReply{MakeRef<SLGTroopData>(troop->second)};
  });
});

}  // namespace

std::vector<Ref<SLGTroopData>> ListSampleTroops() {
  std::vector<Ref<SLGTroopData>> listed;
  for (auto& [id, troop] : troops) {
    if (!troop.form) continue;
    troop.props = CountPower(*troop.form);  // its heroes may have grown
    UpdateWounds(troop);
    listed.push_back(MakeRef<SLGTroopData>(troop));
  }
  return listed;
}

// Up to the reply nothing is changed: a refused request or a mere question about the duration
// costs no energy and lends no soldiers. After that the steps pay, lend, and set the march going.
SLGMarchReply SendSampleTroop(const SLGMarchRequest& request) {
  const auto troop = troops.find(request.troopId);
  if (troop == troops.end() || !troop->second.form) return {};
  SLGMarchData march = MakeMarch(request, troop->second);
  const bool isHostile = request.action == SLGAtkType::attack || request.action == SLGAtkType::rally;
  if (isHostile && march.city && IsFriend(march.city->pid)) throw LocalServer::Refused();
  if (request.joinRally) CatchUpWithSampleRally(march, request.joinRally->marchId);
  // The duration is read here because a rally drops its walk further down.
  const SLGMarchReply reply{.duration = march.walking->timing.duration, .gatherRate = GetSampleGatherRate()};
  if (request.calcDuration || troop->second.marchId != 0) return reply;
  SampleErrand& errand = errands[march.id] = {.attacks = request.monster ? std::max(1, request.monster->count) : 1};
  // An attack for 10 energy repeated 3 times is paid as 30 at the start.
  errand.energy = GetEnergyCost(march) * errand.attacks;
  errand.load = GetSLGTeamHeroGatherViewData(request.troopId).total;  // counted the way the client does
  if (request.assemble && request.assemble->rallyCount) {
    // The whole request is kept, so that WelcomeSampleTroop can send the same rally again.
    errand.next = request;
    PlanSampleRallies(*request.assemble->rallyCount);
  }
  PaySampleEnergy(errand.energy);
  if (MeetsOthers(march)) ProtectSampleCity(0);
  ChangeBarracks(troop->second, Lend);
  // FollowSampleMarch finds the troop by this id, which therefore has to be set before the march
  // is announced.
  troop->second.marchId = march.id;
  // The leader's troop waits at the start of its line, its city, and so has no walk yet. Without
  // settings it waits for 300 seconds.
  if (request.action == SLGAtkType::rally) {
    march.state = SLGTroopState::assembling;
    march.walking.reset();
    march.assembling =
        SLGStay{march.line.front(), {host::clocks.serverTime, request.assemble ? request.assemble->duration : 300}};
  }
  if (request.joinRally) JoinSampleRally(march.id, request.joinRally->marchId);
  SetSampleMarch(march);
  if (request.action == SLGAtkType::rally) CallSampleRally(march.id, request.assemble.value_or(SLGRallySettings()));
  return reply;
}

SampleErrand GetSampleErrand(std::int64_t marchId) { return FindRecord(errands, marchId); }

void FollowSampleMarch(const SLGMarchData& march) {
  SLGTroopData* troop = FindTroop(march.id);
  if (!troop) return;
  troop->state = march.state;
  const auto told = MakeRef<SLGTroopData>(*troop);
  // The march goes only into the pushed record; the stored troop keeps just its id and state.
  told->march = MakeRef<SLGMarchData>(march);
  server.Push(SLGTroopsPush{.troop = {told}});
}

void WelcomeSampleTroop(std::int64_t marchId) {
  SLGTroopData* troop = FindTroop(marchId);
  if (!troop) return;
  ChangeBarracks(*troop, TakeBack);
  // Has to be read before the errand is erased, or the next rally would be lost.
  const auto next = GetSampleErrand(marchId).next;
  errands.erase(marchId);
  // UpdateWounds sets the resting state only for a troop without a march, so the id is cleared
  // first.
  troop->marchId = 0;
  UpdateWounds(*troop);
  server.Push(SLGTroopsPush{.troop = {MakeRef<SLGTroopData>(*troop)}, .removed = std::vector{marchId}});
  // A troop with a badly hurt hero isn't idling, and this tells the rallies so. The next one is
  // sent later, when marchId is 0 and SendSampleTroop lets the troop go.
  if (next && GoOnSampleRallies(troop->state == SLGTroopState::idling))
    server.After(1, [next] { SendSampleTroop(*next); });
}

SampleFighter HurtSampleTroop(const SLGMarchData& march, double share) {
  constexpr std::int64_t kHealing = 600;  // seconds
  SampleFighter fighter{.player = *march.player, .heroes = march.hero, .power = march.power};
  SLGTroopData* troop = FindTroop(march.id);
  // A march that belongs to none of these troops is still described, but loses nothing here.
  if (!troop) return fighter;
  // Health is noted before new wounds are given, so the report shows the heroes as they entered
  // the fight.
  for (const auto& [slot, unit] : troop->form->heroOrElite) {
    const auto wound = wounds.find(unit.id);
    if (wound != wounds.end()) fighter.health[unit.id] = GetSLGHeroHealth(wound->second);
  }
  ChangeBarracks(*troop, [&](TRBBuilding& barracks, std::int64_t& count) {
    // Rounded down: 6 soldiers and a share of 0.4 lose 2.
    const int lost = static_cast<int>(std::floor(static_cast<double>(count) * share));
    fighter.soldiers += static_cast<int>(count);
    fighter.lost += lost;
    // The fallen leave the form, the barracks and the number that are out. With 10 in the barracks
    // and 6 out, 2 lost leave 8 and 4, and the 4 come home later.
    count -= lost;
    barracks.armyCount = std::max(0, barracks.armyCount.value_or(0) - lost);
    barracks.outArmyCount = std::max(0, barracks.outArmyCount.value_or(0) - lost);
  });
  CountSampleTasks();
  if (share < 1) return fighter;
  for (const auto& [slot, unit] : troop->form->heroOrElite) {
    if (!unit.hero) continue;
    // Replaces an older wound, even one with longer to run. As it is a bad one, the troop will be
    // treating once it is home.
    wounds[unit.id] = {.startAt = host::clocks.serverTime, .duration = kHealing, .remain = 0.2, .isBadly = true};
  }
  UpdateWounds(*troop);
  return fighter;
}

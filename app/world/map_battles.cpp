// Fights on the sample maps: the stronger side wins, and all get what that means for them.
#include <algorithm>

#include "app/world/activities.h"
#include "app/world/capital.h"
#include "app/world/corps.h"
#include "app/world/front_wars.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/slg_reports.h"
#include "app/world/tasks.h"
#include "app/world/troops.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/unit_kinds.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/scheduler.h"

namespace {

// Plays out fights on the sample maps. BeginSampleBattle ties a march and a unit to each other and
// starts a timer; Strike then shows the rounds, and after the last one Decide compares the powers.
// The hit points start from this value and are only for show, as they have no say in who wins.
// Decide reports and rewards the player's own part first, then changes the map and sends the
// troops home or lets them stay. Between rounds only IDs are kept, and the march is looked up
// again each time.
constexpr double kHp = 1000;

// Empty when the unit is neither a resource nor a box.
Ref<SLGDeposit> FindDeposit(const SLGUnitData& unit) { return unit.resource ? unit.resource : unit.box; }

double GetPower(const std::vector<Ref<const SLGMarchData>>& fighters) {
  double power = 0;
  for (const auto& fighter : fighters) power += fighter->power;
  return power;
}

// Does nothing if the unit has gone or isn't fighting, so a battle may be ended twice.
void MakePeace(std::int64_t unitId) {
  const auto held = GetSampleMap().FindUnit(unitId);
  if (!held || !held->battling) return;
  SLGUnitData unit = *held;
  unit.battling.reset();
  SetSampleUnit(std::move(unit));
}

// ---- What a victory brings ----

Ref<ConfigRow> FindMonsterRow(const SLGUnitData& unit) {
  const SLGUnitKind kind = GetSLGUnitKind(unit);
  return kind.monster ? kind.FindCfg() : nullptr;
}

Award GetLoot(const SLGUnitData& unit, int attacks) {
  Award loot;
  if (const auto row = FindMonsterRow(unit)) {
    auto rewards = SplitItemRewards(row->strValue("reward"));
    // The reward is for one attack: a count of 5 with 3 attacks becomes 15.
    for (ItemCount& reward : rewards) reward.count = reward.count.value_or(0) * attacks;
    AddSampleRewards(rewards, loot);
  } else if (unit.city) {
    // A hundredth of the city's power, rounded down: 12'345 gives 123 gold and 123 wood.
    const auto plunder = static_cast<std::int64_t>(unit.city->power / 100);
    loot.resources = {{TRBResourceType::GOLD, plunder}, {TRBResourceType::WOOD, plunder}};
  }
  return loot;
}

// A beaten monster is gone; a beaten holder has lost his place to the player's alliance.
void Conquer(const SLGUnitData& beaten) {
  // Goes first: if it returns true, the unit is neither removed, renewed nor taken below.
  if (RaiseSampleBoss(beaten)) return;
  if (GetSLGUnitKind(beaten).monster) {
    FinishSampleTask(beaten);
    // These two kinds are removed for good; other monsters are renewed.
    const bool isPlayers = beaten.placementBoss || beaten.radarUnit;
    return isPlayers ? RemoveSampleUnit(beaten.id) : RenewSampleUnit(beaten);
  }
  SLGUnitData unit = beaten;
  for (Ref<SLGDeposit> SLGUnitKinds::* kind : {&SLGUnitKinds::resource, &SLGUnitKinds::box}) {
    if (!(unit.*kind)) continue;
    // The deposit is shared through its Ref with the unit passed in. Resetting the occupier
    // without a copy would change that unit as well.
    unit.*kind = MakeRef<SLGDeposit>(*(unit.*kind));
    (unit.*kind)->occupier.reset();
  }
  if (unit.front) {
    TakeSampleFront(unit);
  } else if (IsCapitalBuilding(unit)) {
    TakeSampleStronghold(unit);
  } else if (const auto building = OpenSampleBuilding(unit)) {
    building->occupier = SLGOccupier{.alliId = GetSampleAllianceId(), .occupiedAt = host::clocks.serverTime};
  }
  SetSampleUnit(std::move(unit));
}

// What a lost attack does to a rebel war machine makes the next one easier. The attacker was weaker, so some is left.
void Weaken(SLGUnitData unit, std::int64_t attacker, double power) {
  // A fresh copy, so the machine that the map still holds isn't changed before the unit is set.
  const auto machine = unit.rebelsBoss = MakeRef<SLGMonster>(*unit.rebelsBoss);
  const double left = machine->power - power;
  // Must come before the power is replaced, as it needs the old one. With a power of 1000 and an
  // attack of 250, 750 is left, and 800 hit points become 600.
  machine->curHp *= left / machine->power;
  machine->power = left;
  // Zero means nobody yet; later attackers don't replace the first.
  if (machine->firstAtkPid == 0) machine->firstAtkPid = attacker;
  SetSampleUnit(std::move(unit));
}

// Those who fight, for the report.
SampleFighter DescribeAlly(const SLGMarchData& march, bool isWon) {
  return {.player = *march.player, .heroes = march.hero, .power = march.power, .soldiers = 40, .lost = isWon ? 10 : 40};
}
SampleFighter DescribeDefender(const SLGUnitData& unit, bool isBeaten) {
  const auto deposit = FindDeposit(unit);
  // The city's owner, else whoever occupies the deposit, else 0 for nobody.
  const std::int64_t playerId = unit.city ? unit.city->pid : deposit && deposit->occupier ? deposit->occupier->pid : 0;
  SampleFighter defender{
      .heroes = {{.modelId = 3001, .level = 10, .star = 1}},
      .power = GetSampleDefence(unit),
      .soldiers = 40,
      .lost = isBeaten ? 40 : 10};
  if (const auto player = GetSampleMap().FindPlayer(playerId)) {
    defender.player = *player;
    return defender;
  }
  const auto building = GetSLGKVKBuildingData(unit);
  // No known player defends, so a robot stands in, as strong as the defence that was fought.
  defender.player = {.playerId = -1, .power = static_cast<std::int64_t>(defender.power), .isRobot = true};
  if (building && building->occupier) defender.player.alliId = building->occupier->alliId;
  if (unit.front) defender.player.alliId = unit.alliId;
  const auto monster = FindMonsterRow(unit);
  const auto& front = unit.front ? unit.front : unit.alliFront;
  const auto row = GetSLGBuildingCfgById(front ? front->cfgId : building ? building->cfgId : 0);
  // The first that applies wins: the monster, the leader of the alliance that holds the place, the
  // building. The monster's name is passed on as config has it, while the building's is translated
  // here.
  defender.player.name =
      monster                       ? monster->strValue("name")
      : defender.player.alliId != 0 ? NameSampleAlliance(defender.player.alliId).leaderName
      : row                         ? tr(row->strValue("name"))  // only its guards hold it
                                    : "";
  return defender;
}

// A wave on its way back no longer counts, so it is neither recalled again nor in the way of the
// next.
bool IsWave(const Ref<const SLGMarchData>& march) { return !march->player && march->state != SLGTroopState::backing; }

// ---- The end ----

// Rebels have reached the player's city, and the next wave sets out.
void DefendCity(const SLGMarchData& march, const SLGUnitData& city) {
  server.Push(SLGOutcomePush{.monsterBattleEnd = SLGBattleResult{.marchId = march.id, .result = "loser"}});
  ReportSampleInvasion(march, city);
  // Before the next wave, because SendSampleWave sends none while another is still under way.
  EndSampleMarch(march.id);
  SendSampleWave();
}

void Decide(const SLGMarchData& march) {
  // Comes before the unit is read, so that the copy used below no longer carries the battle.
  MakePeace(march.battling->tgtId);
  const auto unit = GetSampleMap().FindUnit(march.battling->tgtId);
  if (MissSampleGoal(march, unit)) return;  // the war has ended meanwhile
  if (!march.player) return DefendCity(march, *unit);
  const auto fighters = GetSampleRally(march);
  const double power = GetPower(fighters), defence = GetSampleDefence(*unit);
  // A tie goes to the attackers, and a defence of 0 falls to any of them.
  const bool isWon = power >= defence;
  const std::string result = isWon ? "win" : "loser";
  const auto own = std::ranges::find(fighters, server.player.id.value_or(0), &SLGMarchData::senderId);
  if (own != fighters.end()) {
    const SampleErrand errand = GetSampleErrand((*own)->id);
    // The order matters: a join reward is asked for only when the fight is won and the player
    // merely joined it.
    const bool hasLoot = isWon && ((*own)->action != SLGAtkType::join || TakeSampleJoinReward());
    const Award loot = hasLoot ? GetLoot(*unit, errand.attacks) : Award();
    std::vector<SampleFighter> attackers;
    for (const auto& fighter : fighters) {
      // A lost fight costs the full share. A won one costs up to 0.3, less the stronger the
      // attackers are: a defence of 600 against 1200 gives 0.15. The maximum avoids dividing by
      // zero when no power meets no defence.
      attackers.push_back(fighter == *own ? HurtSampleTroop(*fighter, isWon ? 0.3 * defence / std::max(power, 1.0) : 1)
                                          : DescribeAlly(*fighter, isWon));
    }
    server.Push(SLGOutcomePush{.monsterBattleEnd = SLGBattleResult{.marchId = (*own)->id, .result = result}});
    BringSampleAward(loot);
    // Must run before Conquer, while the unit still shows who held it.
    ReportSampleBattle(*unit, attackers, DescribeDefender(*unit, isWon), isWon, errand.energy, loot);
    if (IsCapitalBuilding(*unit)) NoteSampleCapitalBattle();
    if (isWon) AddSampleMapPoints(defence / 100);
    if (isWon && march.action == SLGAtkType::rally) {
      const auto monster = FindMonsterRow(*unit);
      NoteSampleDeed(SampleDeed::rally, 1, monster ? monster->intValue("level") : 0);
    }
  }
  if (isWon && unit->alliFront) {
    ClearSampleOutpost(fighters);
  } else if (isWon) {
    // Conquer writes the whole unit back, so it gets the map's present one, not the copy read
    // before the rewards.
    Conquer(*GetSampleMap().FindUnit(unit->id));
  } else if (unit->rebelsBoss) {
    // The power of the whole rally counts, but the march that leads it is noted as the attacker.
    Weaken(*GetSampleMap().FindUnit(unit->id), march.senderId, power);
  }
  // Tests the unit as it was fought for. Troops stay only at a place that can be held; otherwise
  // they are dismissed with the result.
  const bool isHeld = isWon && (unit->box || unit->front || GetSLGKVKBuildingData(*unit));
  isHeld ? StaySampleRally(march, *unit) : DismissSampleRally(march, result);
}

// While the player is on another map, time stands still on this one.
void Strike(std::int64_t mapId, std::int64_t marchId, int round) {
  constexpr int kRounds = 8;
  if (GetSampleMap().GetId() != mapId) {
    // The same round is tried again later, so none is lost while the player is away.
    host::timers.Once(1, [=] { Strike(mapId, marchId, round); });
    return;
  }
  const auto march = GetSampleMap().FindMarch(marchId);
  // A march that was recalled or has ended stops the rounds here, so no timer has to be cancelled.
  if (!march || !march->battling) return;
  const std::int64_t unitId = march->battling->tgtId;
  // In round 2 the target has 750 left, the march shows 875 and the energy is 250. The target
  // reaches 0 in the last round even if it wins.
  const double left = kHp * (kRounds - round) / kRounds, energy = 1000.0 * round / kRounds;
  // Only the display depends on the window; the rounds go on without it.
  if (GetSLGUnionMap()) {
    server.Push(SLGBattleEvent{
        .obj = {{.objId = marchId, .hp = (kHp + left) / 2, .xp = energy},
                {.objId = unitId, .hp = left, .xp = energy / 2}},
        .hurt = {{.objId = marchId, .atkHp = -60}, {.objId = unitId, .atkHp = -125, .atkDef = -9}},
        .tgtUnitId = unitId});
  }
  if (round == kRounds) return Decide(*march);
  host::timers.Once(1, [=] { Strike(mapId, marchId, round + 1); });
}

}  // namespace

// Zero means that nobody resists. The kinds are tried in order, and the first that fits decides.
double GetSampleDefence(const SLGUnitData& unit) {
  if (const auto monster = GetSLGUnitKind(unit).monster) return monster->power;
  if (unit.city) return unit.city->power;
  const std::int64_t own = GetSampleAllianceId();
  if (unit.front) return unit.alliId == 0 || unit.alliId == own ? 0 : unit.front->power;
  if (const auto deposit = FindDeposit(unit)) return deposit->occupier ? deposit->occupier->power : 0;
  if (unit.alliFront) return GetSampleOutpostDefence();
  const auto building = GetSLGKVKBuildingData(unit);
  if (!building) return 0;
  // At least 1, so that a march without any power can't take a building its guards hold.
  if (!building->occupier || building->occupier->alliId == 0) return std::max(building->npcPower, 1.0);
  return building->occupier->alliId == own ? 0 : building->occupier->power;
}

void BeginSampleBattle(const SLGMarchData& march, const SLGUnitData& unit) {
  SLGMarchData fighter = march;
  fighter.state = SLGTroopState::battling;
  fighter.walking.reset();
  fighter.battling = SLGBattling{.tgtId = unit.id, .initHp = kHp, .maxHp = kHp};
  SLGUnitData target = unit;
  target.battling = SLGBattling{.objId = march.id, .initHp = kHp, .maxHp = kHp};
  SetSampleUnit(std::move(target));
  SetSampleMarch(std::move(fighter));
  // Takes IDs, not the references, which may be gone when the timer fires. The map's ID lets
  // Strike wait while another map is open.
  host::timers.Once(1, [mapId = GetSampleMap().GetId(), marchId = march.id] { Strike(mapId, marchId, 1); });
}

void SendSampleWave() {
  const SampleWave wave = GetSampleNextWave();
  // Number 0 means that no wave is left. Only one may be under way at a time.
  if (wave.number == 0 || std::ranges::any_of(GetSampleMap().GetMarches(), IsWave)) return;
  const TilePoint city = GetSampleCityPoint();
  SLGMarchData march;
  // On map 12, wave 3 gets 12'993. Wave numbers from 10 on would run into the next map's thousand.
  march.id = GetSampleMap().GetId() * 1'000 + 990 + wave.number;
  march.senderId = wave.number;
  march.state = SLGTroopState::marching;
  march.action = SLGAtkType::attack;
  march.target = SLGObjectType::city;
  march.city = SLGTarget{.pid = server.player.id.value_or(0)};
  march.line = {{city.x + 7, city.y - 5}, city};
  // Needs the line, so it comes after it.
  march.walking = WalkInTime(march, wave.seconds);
  if (const auto rebels = GetSLGMarchNpcCfg(march)) march.power = rebels->doubleValue("power");
  SetSampleMarch(std::move(march));
}

void RecallSampleWave() {
  for (const auto& march : GetSampleMap().GetMarches()) {
    if (IsWave(march)) RecallSampleMarch(march->id);
  }
}

// Gives the place to the player's side without a fight: no losses, loot or report.
void TakeSamplePlace(const SLGUnitData& unit) { Conquer(unit); }

// The march must be battling. Only the unit is released here; the march keeps its state for the
// caller to change.
void BreakOffSampleBattle(const SLGMarchData& march) { MakePeace(march.battling->tgtId); }

/*
 * Keeps one map for each kind that has been visited, and tracks which of them the player is on;
 * the rest of the code works on that one through GetSampleMap. The client's requests to enter,
 * look around, leave or move the city are answered by the handlers that kMaps registers. Units
 * aren't changed in place: the code copies one, changes the copy and hands it to SetSampleUnit,
 * which stores it and tells the client if its map window is there. Energy is reckoned up when
 * someone asks for it, and toldEnergy holds what the client last heard.
 */
#include "app/world/maps.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <string_view>
#include <utility>

#include "app/world.h"
#include "app/world/capital.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/map_settler.h"
#include "app/world/marches.h"
#include "app/world/people.h"
#include "app/world/troops.h"
#include "game/activity/event_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"

namespace {

// An unknown name gives the first kind, the union map.
const SampleMapKind& FindKind(const std::string& name) {
  const auto found = std::ranges::find(kSampleMapKinds, std::string_view(name), &SampleMapKind::name);
  return found == std::end(kSampleMapKinds) ? kSampleMapKinds[0] : *found;
}

// A map stays here when the player leaves it, so he finds it again as it was.
std::map<std::string, Ref<SampleMap>> maps;    // by kind, created when first needed
Ref<SampleMap> sampleMap;                      // the one that the player is on
constexpr std::int64_t kEnergyPoint = 60'000;  // ms
SLGEnergy energy;
int toldEnergy = 0;             // the client doesn't count the points that come back
bool isFreeMoveOffered = true;  // on the map of several servers, where his alliance has just arrived

// That he has for the maps: a point comes back each minute.
SLGEnergy GetEnergy() {
  const std::int64_t now = host::clocks.serverTime;
  // Moves on in whole minutes, so a part of a minute isn't lost. With 80 points, the next due at
  // 60,000 and now at 190,000, it adds three points and the next is due at 240,000.
  for (; energy.recoverAt <= now && energy.value < energy.maxValue; energy.recoverAt += kEnergyPoint) ++energy.value;
  // While the energy is full the next point is kept a minute ahead, so points spent later don't
  // come back at once. AddSampleEnergy may go above the maximum; nothing is cut off then, but
  // nothing comes back either.
  if (energy.value >= energy.maxValue) energy.recoverAt = now + kEnergyPoint;
  return energy;
}

// Map 2 has the city 200,001.
std::int64_t GetOwnCityId(const SampleMap& map) { return map.GetId() * 100'000 + 1; }  // the first unit

// The player and the alliances may have changed their names, and the player his alliance.
void TellNames() {
  SampleMap& map = GetSampleMap();
  const auto king = map.GetKind() == "capital" ? GetSampleKing() : Ref<TitleHolderRecord>();
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    AllianceSimpleRecord named = NameSampleAlliance(id);
    // This changes the copy for the map; the alliance itself keeps its leader.
    if (king && king->player->alliId == id) named.leaderName = king->player->name;  // he leads it there
    map.PutAlliance(std::move(named));
  }
  map.PutPlayer(DescribeSamplePlayer());
}

void CallTroopsHome() {
  for (const auto& troop : ListSampleTroops()) {
    if (troop->marchId == 0) continue;
    // Both steps are needed: the recall breaks off a battle or stay and settles what was gathered,
    // and the end then skips the way home, takes the troop in and delivers its load.
    RecallSampleMarch(troop->marchId);
    EndSampleMarch(troop->marchId);
  }
}

// A free place nearby; empty when there is none.
std::optional<TilePoint> FindPlaceNear(const TilePoint& start) {
  // Tries places along one slanting line, 50 at most. From (47, 52) the first is (57, 57), the
  // next (58, 57), as half of 11 is rounded down.
  for (int distance = 10; distance < 60; ++distance) {
    const TilePoint place{start.x + distance, start.y + distance / 2};
    if (GetSampleMap().IsFree(place)) return place;
  }
  return {};
}

// The player's troops are home at once; his guests leave for theirs, and whoever is after him follows.
void Resettle(const TilePoint& place) {
  SampleMap& map = GetSampleMap();
  // Kept to recognise the marches that still head for the old place once the city has moved.
  const TilePoint old = GetSampleCityPoint();
  CallTroopsHome();
  // Must come before the move, since guests are found by the city's present place. The city is
  // copied after it, because each guest who leaves changes the number of defenders in it.
  SendSampleGuestsHome();
  SLGUnitData city = *map.FindUnit(GetOwnCityId(map));
  city.point = place;
  SetSampleUnit(std::move(city));
  for (const auto& march : map.GetMarches()) {
    // Only marches that end at the old place are turned. Guests on their way home have had their
    // line reversed, so it ends elsewhere.
    if (march->city && march->city->pid == server.player.id && march->line.back() == old) {
      TurnSampleMarchTo(*march, place);
    }
  }
}

SLGPointReply MoveForFree(const SLGFreeMoveRequest& request) {
  // Any answer uses up the offer, also when he declines.
  if (!std::exchange(isFreeMoveOffered, false) || !request.choose) return {};
  return {MoveSampleCity()};
}

SLGMoveCityReply MoveCity(const SLGMoveCityRequest& request) {
  SampleMap& map = GetSampleMap();
  std::optional<TilePoint> place = request.position;
  // Next to a capital building the place is searched here and replaces the one in the request.
  const bool isFree = request.mapCapitalMigrateCfgId != 0 && sampleFreePlace != 0;
  if (isFree) {
    const auto building = map.FindNearest({}, [&](const SLGUnitData& unit) {
      return unit.capitalBuilding && unit.capitalBuilding->cfgId == request.mapCapitalMigrateCfgId;
    });
    if (building) place = FindPlaceNear(building->point);
  }
  // The place is settled before the item is taken, so a move without a place costs nothing.
  if (!place) throw LocalServer::Refused();
  if (request.itemId != 0 && !TakeSampleItem(request.itemId, request.useDiamond)) throw LocalServer::Refused();
  if (isFree) {
    // The free move is used up only after both refusals are behind.
    sampleFreePlace = 0;
    server.Push(SLGOutcomePush{.capitalFreeMigrate = SLGFreeMigrate{}});
  }
  Resettle(*place);
  return {.position = *place};
}

// With the next full hour that finds the place free.
void ComeAgain(const SLGUnitData& unit) {
  // At a quarter to the hour it waits 900 seconds; exactly on the hour, a full hour. The unit is
  // captured by value, since the map has dropped its own by then.
  server.After(static_cast<double>(kHour * kMs - host::clocks.serverTime % (kHour * kMs)) / 1'000, [unit] {
    // If the player is on another map or something stands there, it tries again an hour later.
    if (GetSampleMap().GetId() != unit.mapId || GetSampleMap().FindUnitAt(unit.point)) return ComeAgain(unit);
    SLGUnitData next = unit;
    if (unit.rebelsBoss) {
      const auto machine = next.rebelsBoss = MakeRef<SLGMonster>(*unit.rebelsBoss);
      // The power is scaled back up by the hit points lost: 300 with 250 of 1,000 left becomes
      // 1,200. This has to happen before curHp is reset.
      machine->power = std::round(machine->power * machine->maxHp / machine->curHp);
      machine->curHp = machine->maxHp;
      machine->firstAtkPid = 0;
      machine->lifetime = ServerTiming{host::clocks.serverTime, kDay};
    }
    SetSampleUnit(std::move(next));
  });
}

SLGEnterReply MakeSnapshot() {
  SampleMap& map = GetSampleMap();
  // Goes first, so that the city in the reply has today's power.
  ShowSamplePower();
  map.Forget();
  SLGEnterReply reply;
  reply.mapId = map.GetId();
  const SampleMapKind& kind = FindKind(map.GetKind());
  // The table's starting point is a fallback; the city's real place replaces it below, before the
  // marks are asked for with it.
  reply.mapDesc = {{kind.mapId, {.type = kind.name, .coord = kind.city}}};
  reply.freeMigrate = map.GetKind() == "kvk" && isFreeMoveOffered;
  if (const auto unit = map.FindUnit(GetOwnCityId(map))) {
    reply.mapDesc.at(kind.mapId).coord = unit->point;
    reply.selfCity = MakeRef<SLGUnitData>(*unit);
  }
  if (GetSampleAllianceId() != 0) reply.flags = GetSampleMarks(*reply.mapDesc.at(kind.mapId).coord);
  if (map.GetKind() == "kvk") reply.kvkAlliInfo = GetSampleTerritories(kind.city);
  if (map.GetKind() == "capital") {
    reply.capitalAlliInfo = GetSampleTerritories(kind.city);
    reply.capitalAlliance = GetSampleCapitalStanding();
    reply.mapCapitalFreeMigrateCfgId = sampleFreePlace;
  }
  if (map.GetKind() == "kvk") reply.task = GetSampleMapTasks();
  reply.troop = ListSampleTroops();
  for (const auto& march : map.GetMarches()) {
    if (march->senderId == server.player.id) reply.march.push_back(MakeRef<SLGMarchData>(*march));
  }
  reply.assemblePower = GetSampleRallyRules();
  reply.energy = GetEnergy();
  // The reply has told the energy, so TellSampleEnergy stays silent until it changes.
  toldEnergy = reply.energy->value;
  return reply;
}

const SampleWorldPart kMaps([] {
  maps.clear();
  sampleMap = nullptr;
  isFreeMoveOffered = true;
  energy = {.value = 80, .maxValue = 100, .recoverAt = host::clocks.serverTime + kEnergyPoint};
  toldEnergy = energy.value;        // the login's snapshot tells it
  host::clocks.processorTick = 50;  // what a map does in a frame is the same on every machine
  server.On<SLGEnterRequest>([](const SLGEnterRequest&) { return MakeSnapshot(); });
  server.On<SLGChangeViewRequest>([](const SLGChangeViewRequest& request) {
    // The names are renewed before the view is put together.
    TellNames();
    return GetSampleMap().Look(request.area);
  });
  server.On<SLGLeaveRequest>([](const SLGLeaveRequest&) {
    GetSampleMap().Forget();  // so does the client
  });
  server.On<SLGFreeMoveRequest>(MoveForFree);
  server.On<SLGMoveCityRequest>(MoveCity);
});

}  // namespace

SampleMap& GetSampleMap() {
  // The first call of all creates the union map.
  if (!sampleMap) ChangeSampleMap("union");
  return *sampleMap;
}

void ChangeSampleMap(const std::string& kind) {
  if (sampleMap) {
    // Troops are recalled through GetSampleMap, so this has to be done while the old map is still
    // the current one.
    CallTroopsHome();
    RecallSampleWave();
  }
  const SampleMapKind& chosen = FindKind(kind);
  Ref<SampleMap>& map = maps[chosen.name];
  if (!map) {
    // sampleMap still points to the old map here, or to none.
    map = SettleSampleMap(chosen);
    // From now on a march that is due on this map is handed to RunSampleMarch.
    map->onArrival = RunSampleMarch;
  }
  sampleMap = map;
  SendSampleWave();
}

void SetSampleUnit(SLGUnitData unit) {
  // The copy for the client is made before the unit is moved into the map.
  const auto told = MakeRef<SLGUnitData>(unit);
  GetSampleMap().PutUnit(std::move(unit));
  if (GetSLGUnionMap()) server.Push(SLGUnitsPush{.alliance = GetSampleMap().FindHolders(*told), .unit = {told}});
}

Ref<SLGBuilding> OpenSampleBuilding(SLGUnitData& unit) {
  for (Ref<SLGBuilding> SLGUnitKinds::* kind :
       {&SLGUnitKinds::kvkFlag, &SLGUnitKinds::kvkDoor, &SLGUnitKinds::kvkFront, &SLGUnitKinds::kvkThrone,
        &SLGUnitKinds::capitalBuilding, &SLGUnitKinds::capitalCenter}) {
    // Copied for the same reason as a deposit in OpenDeposit: the map's unit shares the record.
    // The caller changes the result and then stores the unit.
    if (unit.*kind) return unit.*kind = MakeRef<SLGBuilding>(*(unit.*kind));
  }
  return {};
}

void RemoveSampleUnit(std::int64_t unitId) {
  // Looked up before the removal, because the client is also told the place.
  const auto unit = GetSampleMap().FindUnit(unitId);
  if (!unit) return;
  GetSampleMap().RemoveUnit(unitId);
  if (GetSLGUnionMap()) server.Push(SLGUnitsPush{.removed = {unitId}, .removedPos = {unit->point}});
}

void RenewSampleUnit(const SLGUnitData& unit) {
  // The unit returns much as it is passed in, so callers first clear what must not come back, such
  // as the occupier of a box.
  RemoveSampleUnit(unit.id);
  ComeAgain(unit);
}

bool VisitSampleMap(int sceneType) {
  const auto kind = std::ranges::find(kSampleMapKinds, sceneType, &SampleMapKind::scene);
  if (kind == std::end(kSampleMapKinds)) return false;
  // Without this check, a visit to the map he is already on would call all his troops home.
  if (GetSampleMap().GetKind() != kind->name) ChangeSampleMap(kind->name);
  // If the map window is there but shows another map, a push switches it; otherwise the map is
  // entered anew.
  if (GetSLGUnionMap() && gSLGData.mapId != kind->mapId) {
    server.Push(SLGMapPush{kind->mapId});
  } else {
    EnterSLGMap();
  }
  return true;
}

void TellSampleEnergy() {
  const SLGEnergy now = GetEnergy();
  if (std::exchange(toldEnergy, now.value) != now.value) server.Push(SLGReportsPush{.energy = now});
}

// GetEnergy first adds the points that have come back, then the change applies, never going below
// 0. The client hears of it with the next TellSampleEnergy.
void AddSampleEnergy(int points) { energy.value = std::max(0, GetEnergy().value + points); }

TilePoint GetSampleCityPoint() {
  const auto city = GetSampleMap().FindUnit(GetOwnCityId(GetSampleMap()));
  return city ? city->point : TilePoint();
}

void ShowSamplePower() {
  // Asks sampleMap directly, so that a change of power doesn't create a map before he has visited
  // one.
  const auto held = sampleMap ? sampleMap->FindUnit(GetOwnCityId(*sampleMap)) : Ref<const SLGUnitData>();
  const auto power = static_cast<double>(GetSamplePower());
  if (!held || held->city->power == power) return;
  SLGUnitData unit = *held;
  unit.city = MakeRef<SLGCity>(*held->city);
  unit.city->power = power;
  SetSampleUnit(std::move(unit));
}

std::optional<TilePoint> MoveSampleCity() {
  const auto place = FindPlaceNear(GetSampleCityPoint());
  if (place) Resettle(*place);
  return place;
}

void ProtectSampleCity(std::int64_t seconds) {
  SampleMap& map = GetSampleMap();
  const auto city = map.FindUnit(GetOwnCityId(map));
  if (!city) return;
  SLGUnitData shielded = *city;
  shielded.city = MakeRef<SLGCity>(*city->city);
  // The old shield goes first, so 0 seconds just ends it.
  shielded.city->protecting.reset();
  if (seconds > 0) shielded.city->protecting = ServerTiming{host::clocks.serverTime, seconds};
  // Stores the unit itself rather than through SetSampleUnit, which would tell the client only
  // while the map window is there.
  map.PutUnit(shielded);
  server.Push(SLGUnitsPush{.unit = {MakeRef<SLGUnitData>(std::move(shielded))}});  // his own territory, wherever he is
}

void PaySampleEnergy(int points) {
  if (points == 0) return;
  AddSampleEnergy(-points);
  TellSampleEnergy();
}

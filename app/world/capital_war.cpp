// The war for the capital in the sample world. Alliances declare war on strongholds, take them while that war lasts,
// and give them up. The capital itself is won by whoever has held it for an hour in all; after some peace the next war
// for it begins. All of that happens while the player is on that map or in his city.
#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/calendar.h"
#include "app/world/capital.h"
#include "app/world/corps.h"
#include "app/world/mail.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "game/activity/activity_requests.h"
#include "game/capital/capital_messages.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr std::int64_t kPeace = 3'600;  // seconds that a new holder is left alone
constexpr double kRivalPower = 84'000;
constexpr int kWon = 115, kLost = 117;  // rows of ct_mail

std::int64_t declaredUnitId = 0;  // the stronghold on which the player's alliance has declared war; 0: none
bool isDeclarationTold = false;   // the client announces that war
int declaredToday = 0;

std::int64_t ReadMilliseconds(int row) { return static_cast<std::int64_t>(GetSLGCfgNumberById(row)) * 1'000; }

std::int64_t GetEnd(const DeclarationRecord& war) {
  return war.markTime + ReadMilliseconds(SLGCfg::kDeclarationSeconds);
}

std::vector<Ref<const SLGUnitData>> FindBuildings() { return GetSampleMap().FindUnits(IsCapitalBuilding<SLGUnitData>); }

// Changes a stronghold of the map; false when there is none with that ID.
template <class Change> bool ChangeStronghold(std::int64_t unitId, Change change) {
  const auto held = GetSampleMap().FindUnit(unitId);
  if (!held || !held->capitalBuilding) return false;
  SLGUnitData unit = *held;
  change(*OpenSampleBuilding(unit));
  SetSampleUnit(std::move(unit));
  return true;
}

// ---- What comes with time ----

// Another alliance that wants what this one holds. What the player's alliance does is up to him.
std::int64_t FindRival(std::int64_t holder) {
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    if (id != holder && id != GetSampleAllianceId()) return id;
  }
  return 0;
}

void Occupy(SLGBuilding& building, std::int64_t alliance, std::int64_t since) {
  const bool isOwn = alliance == GetSampleAllianceId();  // its troops are counted as they come
  building.occupier = SLGOccupier{
      .alliId = alliance, .marchCount = isOwn ? 0 : 2, .power = isOwn ? 0 : kRivalPower, .occupiedAt = since};
  building.npcNum = 0;
}

// The new holder has an hour of peace, but the next war is already declared.
void HandOver(SLGBuilding& building, std::int64_t alliance, std::int64_t since) {
  Occupy(building, alliance, since);
  building.guard = ServerTiming{since, kPeace};
  const std::int64_t rival = FindRival(alliance);
  building.markAllis = {{rival, {rival, since + kPeace * 1'000, 20, "It will be ours"}}};
}

// The rival takes it, unless its holder is stronger; then the next one tries.
void EndWarOf(std::int64_t rival, SLGBuilding& building, std::int64_t end) {
  const std::int64_t holder = building.occupier ? building.occupier->alliId : 0;
  if (holder != 0 && building.occupier->power > kRivalPower) {
    const std::int64_t next = FindRival(holder);
    building.markAllis[next] = {next, end + kPeace * 1'000, 20, "Now it is our turn"};
    return;
  }
  RewardSampleFirstHolder(building, rival);
  HandOver(building, rival, end);
  if (holder != 0 && holder == GetSampleAllianceId()) {
    MailSampleNews(kLost, {GetSLGBuildingCfgById(building.cfgId)->strValue("name")});
  }
}

// Does the first thing that is due at a stronghold. False when nothing is.
bool Settle(SLGBuilding& building) {
  const std::int64_t now = host::clocks.serverTime, own = GetSampleAllianceId();
  if (building.occupier && building.occupier->abandon && building.occupier->abandon->EndMillisecond() <= now) {
    constexpr int kDefenders = 3;
    building.occupier.reset();
    building.guard.reset();
    building.npcNum = kDefenders;
    return true;
  }
  if (building.guard && building.guard->EndMillisecond() <= now) {
    building.guard.reset();  // so that the client no longer shows it
    return true;
  }
  for (const auto& [alliance, mark] : building.markAllis) {
    const std::int64_t rival = alliance, end = GetEnd(mark);
    if (end > now) continue;
    building.markAllis.erase(rival);
    if (rival != own) EndWarOf(rival, building, end);
    return true;
  }
  return false;
}

// The same for the capital: an alliance that has held it long enough wins the war, and after some peace another one
// moves in.
bool SettleCentre(SLGBuilding& centre) {
  const std::int64_t now = host::clocks.serverTime;
  if (centre.occupier) {
    const std::int64_t winner = centre.occupier->alliId,
                       missing = ReadMilliseconds(SLGCfg::kSecondsToWin) - centre.occupiedTime[winner],
                       end = centre.occupier->occupiedAt + missing;
    if (end > now) return false;
    centre.owner = SLGOwner{.alliId = winner, .owned = true};
    centre.guard = ServerTiming{end, kPeace};
    centre.occupier.reset();
    centre.occupiedTime.clear();
    RewardSampleFirstHolder(centre, winner);
    CrownSampleKing(winner);
    if (winner == GetSampleAllianceId()) MailSampleNews(kWon);
    return true;
  }
  const std::int64_t peaceEnds = centre.guard ? centre.guard->EndMillisecond() : now;
  if (peaceEnds > now) return false;
  const std::int64_t next = FindRival(centre.owner ? centre.owner->alliId : 0);
  Occupy(centre, next, peaceEnds);
  centre.occupiedTime[next] = 0;
  return true;
}

// The troops of the player's alliance that stand where another alliance has arrived, or where nobody may stay.
void SendDefendersHome(const SLGUnitData& unit) {
  const auto building = GetSLGKVKBuildingData(unit);
  if (building->occupier && building->occupier->alliId == GetSampleAllianceId()) return;
  for (const auto& march : GetSampleMap().GetMarches()) {
    if (march->garrisoning && march->garrisoning->pos == unit.point) SendSampleMarchHome(*march);
  }
}

void RunWars() {
  for (const auto& held : FindBuildings()) {
    SLGUnitData unit = *held;
    const auto building = OpenSampleBuilding(unit);
    bool isChanged = false;
    while (unit.capitalCenter ? SettleCentre(*building) : Settle(*building)) isChanged = true;
    if (!isChanged) continue;
    SetSampleUnit(unit);
    SendDefendersHome(unit);
  }
}

void TellDeclaration() {
  SLGMilitaryPush push;
  push.declaredBuilding = ListSampleDeclarations();
  isDeclarationTold = !push.declaredBuilding.empty();
  server.Push(push);
}

void Watch() {
  constexpr double kEvery = 10;  // seconds
  if (GetSampleMap().GetKind() == "capital") {
    RunWars();
    if (isDeclarationTold && ListSampleDeclarations().empty()) TellDeclaration();  // that war is over
  }
  server.After(kEvery, Watch);
}

// ---- What the player does ----

void DeclareWar(const CapitalDeclareWarRequest& request) {
  const std::int64_t own = GetSampleAllianceId();
  const bool isFree =
      GetSampleCapitalStanding()->markUnitId == 0 && declaredToday < GetSLGCfgNumberById(SLGCfg::kDeclarationsPerDay);
  const bool isDeclared =
      own != 0 && isFree && ChangeStronghold(request.unitId, [&](SLGBuilding& building) {
        const std::int64_t now = host::clocks.serverTime, end = building.guard ? building.guard->EndMillisecond() : 0;
        building.markAllis[own] = {.alliId = own, .markTime = std::max(now, end), .word = request.word};
      });
  if (!isDeclared) throw LocalServer::Refused();
  declaredUnitId = request.unitId;
  ++declaredToday;
  TellDeclaration();
}

void CancelWar(const CapitalCancelWarRequest& request) {
  ChangeStronghold(request.unitId, [](SLGBuilding& building) { building.markAllis.erase(GetSampleAllianceId()); });
  TellDeclaration();
}

void GiveUp(const CapitalGiveUpRequest& request) {
  constexpr std::int64_t kSeconds = 1'800;
  ChangeStronghold(request.unitId, [&](SLGBuilding& building) {
    if (!building.occupier || building.occupier->alliId != GetSampleAllianceId() || building.occupier->abandon) return;
    building.occupier->abandon = ServerTiming{host::clocks.serverTime, kSeconds};
  });
}

// The strongholds that the alliance holds, and those that it may take. A player who asks from his city is about to go
// there.
CapitalBuildListReply ListStrongholds() {
  CapitalBuildListReply reply;
  if (!GetSLGUnionMap() && GetSampleMap().GetKind() != "capital") ChangeSampleMap("capital");
  if (GetSampleMap().GetKind() != "capital") return reply;
  const std::int64_t marked = GetSampleCapitalStanding()->markUnitId, own = GetSampleAllianceId();
  for (const auto& held : FindBuildings()) {
    if (!held->capitalBuilding) continue;
    const SLGUnitData& unit = *held;
    const SLGBuilding& building = *unit.capitalBuilding;
    const auto row = GetSLGBuildingCfgById(building.cfgId);
    const std::int64_t holder = building.occupier ? building.occupier->alliId : 0;
    const auto stronghold = MakeRef(CapitalStrongholdRecord{
        .unitId = unit.id,
        .cfgId = building.cfgId,
        .level = row ? row->int32Value("building_level") : 1,
        .isOccupied = holder != 0 && holder == own,
        .alliance =
            holder != 0 ? MakeRef<AllianceSimpleRecord>(NameSampleAlliance(holder)) : Ref<AllianceSimpleRecord>(),
        .point = unit.point});
    if (unit.id == marked) {
      reply.markBuilding = MakeRef<CapitalStrongholdRecord>(*stronghold);
      reply.markBuilding->markTiming =
          ServerTiming{building.markAllis.at(own).markTime, ReadMilliseconds(SLGCfg::kDeclarationSeconds) / 1'000};
    }
    (stronghold->isOccupied ? reply.points1 : reply.points2).push_back(stronghold);
  }
  return reply;
}

const SampleWorldPart kCapitalWar([] {
  declaredUnitId = 0;
  isDeclarationTold = false;
  declaredToday = 0;
  EachSampleDay([] { declaredToday = 0; });
  sampleFreePlace = 2101;  // every alliance may declare war there
  server.After(1, Watch);
  server.On<CapitalDeclareWarRequest>(DeclareWar);
  server.On<CapitalCancelWarRequest>(CancelWar);
  server.On<CapitalGiveUpRequest>(GiveUp);
  server.On<CapitalBuildListRequest>([](const CapitalBuildListRequest&) { return ListStrongholds(); });
});

}  // namespace

std::int64_t sampleFreePlace = 0;

Ref<CapitalAllianceRecord> GetSampleCapitalStanding() {
  constexpr std::int64_t kMonth = 30 * kDay * kMs, kZone = 21;
  RunWars();
  const std::int64_t own = GetSampleAllianceId();
  CapitalAllianceRecord standing{
      .zone = kZone, .createdTime = host::clocks.serverTime - kMonth, .markTimes = declaredToday};
  for (const auto& unit : FindBuildings()) {
    const SLGBuilding& building = *GetSLGKVKBuildingData(*unit);
    const std::int64_t holder = building.occupier ? building.occupier->alliId : 0;
    if (unit->capitalCenter && holder != 0) standing.centerAlliance = NameSampleAlliance(holder);
    if (unit->id == declaredUnitId && building.markAllis.contains(own)) standing.markUnitId = unit->id;
    if (own == 0 || holder != own) continue;
    standing.occupyCfgIds.push_back(building.cfgId);
    if (building.occupier->abandon) standing.abandonUnitId.push_back(unit->id);
  }
  return MakeRef<CapitalAllianceRecord>(std::move(standing));
}

std::vector<SLGDeclaredBuilding> ListSampleDeclarations() {
  const auto unit = GetSampleMap().FindUnit(declaredUnitId);
  if (!unit || !unit->capitalBuilding) return {};
  const SLGBuilding& building = *unit->capitalBuilding;
  const auto mark = building.markAllis.find(GetSampleAllianceId());
  if (mark == building.markAllis.end()) return {};
  // For the client, markEndAt is when the war begins.
  return {{.bid = unit->id, .cfgId = building.cfgId, .markEndAt = mark->second.markTime, .point = unit->point}};
}

bool IsSampleStrongholdOpen(const SLGUnitData& unit) {
  const std::int64_t now = host::clocks.serverTime, own = GetSampleAllianceId();
  const SLGBuilding& building = *GetSLGKVKBuildingData(unit);
  if (building.occupier && building.occupier->alliId == own) return true;
  if (unit.capitalCenter) return !building.guard || building.guard->EndMillisecond() <= now;
  const auto war = building.markAllis.find(own);
  return war != building.markAllis.end() && war->second.markTime <= now && now < GetEnd(war->second);
}

void TakeSampleStronghold(SLGUnitData& unit) {
  const std::int64_t now = host::clocks.serverTime, own = GetSampleAllianceId();
  const auto building = OpenSampleBuilding(unit);
  RewardSampleFirstHolder(*building, own);
  if (unit.capitalBuilding) return HandOver(*building, own, now);
  if (const auto& before = building->occupier) building->occupiedTime[before->alliId] += now - before->occupiedAt;
  Occupy(*building, own, now);
  building->occupiedTime.try_emplace(own, 0);
}

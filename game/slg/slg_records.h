// What stands and moves on the shared maps, as the server tells it.
//
// Units, players and alliances are held as received. A newer record replaces the held one, so code that has drawn the
// old one can tell by the reference that it has changed.
#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/common/map_marks.h"
#include "game/common/player_text.h"
#include "game/common/server_timing.h"
#include "game/heroes/formation_records.h"
#include "host/ref.h"

struct AllianceSimpleRecord;
struct PlayerSimpleRecord;

// A place on a map, in whole tiles.
struct TilePoint {
  int x = 0, y = 0;
  friend bool operator==(const TilePoint&, const TilePoint&) = default;
};

// ---- Units ----

struct SLGBattling {
  std::int64_t tgtId = 0, objId = 0;
  double initHp = 0, maxHp = 0, initDef = 0;
};

// The player whose troops hold a place.
struct SLGOccupier {
  std::int64_t pid = 0, alliId = 0, marchId = 0;
  int marchCount = 0;
  double power = 0;
  double speed = 0, claimed = 0;  // of gathering
  bool destroy = false;
  std::int64_t settledAt = 0, refreshedAt = 0, occupiedAt = 0;  // ms
  std::optional<ServerTiming> timing, abandon;
};

// Which alliance owns a building.
struct SLGOwner {
  std::int64_t alliId = 0;
  bool owned = false;
  double currHp = 0, maxHp = 0;
};

struct SLGCity {
  std::int64_t pid = 0;
  double power = 0, defense = 0;
  int defendCount = 0;
  std::optional<ServerTiming> protecting;  // the shield
  std::optional<TilePoint> shadowPoint;    // where the city stands on the other map
};

struct SLGMonster {
  std::int64_t cfgId = 0;
  std::int64_t pid = 0, alliId = 0, firstAtkPid = 0;
  double power = 0, curHp = 0, maxHp = 0;
  std::optional<ServerTiming> lifetime;

  bool IsEndless() const { return lifetime && lifetime->IsEndless(); }
  double EndTime() const { return lifetime && !IsEndless() ? lifetime->EndTime() : 0; }  // 0: no countdown
};

// A resource point or a box.
struct SLGDeposit {
  std::int64_t cfgId = 0;
  double capacity = 0, claimed = 0;
  std::optional<SLGOccupier> occupier;
};

// The goal of a radar task: a monster or a resource.
struct SLGRadarUnit {
  std::int64_t cfgId = 0, taskId = 0, pid = 0;
  Ref<SLGMonster> monster;
  Ref<SLGDeposit> resource;
};

struct SLGFrontEvent {
  std::int64_t actId = 0;
  int npcNum = 0;
};
struct SLGFront {
  std::int64_t cfgId = 0, activityId = 0;
  std::int64_t occupiedStartAt = 0;  // seconds
  int difficulty = 0;
  bool occupied = false;
  double power = 0;
  std::optional<SLGFrontEvent> actInfo;
};

// An alliance's declaration of war on a building.
struct DeclarationRecord {
  std::int64_t alliId = 0;
  std::int64_t markTime = 0;  // ms
  std::int64_t score = 0;
  PlayerText word;
};

// A building of the map of several servers, or of the capital's.
struct SLGBuilding {
  std::int64_t cfgId = 0, alliId = 0;
  std::int64_t openStartAt = 0;  // ms
  std::optional<SLGOwner> owner;
  std::optional<SLGOccupier> occupier;
  int strengthen = 0, npcNum = 0;
  bool firstClaimed = false;
  double hp = 0, npcPower = 0;
  std::optional<ServerTiming> guard;
  std::map<std::int64_t, DeclarationRecord> markAllis;  // by alliance
  std::map<std::int64_t, std::int64_t> occupiedTime;    // by alliance

  bool IsWorkedOn() const { return occupier && occupier->speed > 0; }  // somebody repairs it or tears it down
};

// The data of the unit's kind is in the member named by `type`. A new kind also needs a line in unit_kinds.cpp, a look
// in windows/map/objects.cpp, a tip in windows/tips/ and, if troops march there, a member of SLGTargets.
struct SLGUnitKinds {
  Ref<SLGCity> city, shadowCity;
  Ref<SLGMonster> monster, assembleMonster, placementBoss, rebelsBoss;
  Ref<SLGDeposit> resource, box;
  Ref<SLGRadarUnit> radarUnit;
  Ref<SLGFront> front, alliFront;
  Ref<SLGBuilding> kvkAlliBase, kvkFlag, kvkDoor, kvkFront, kvkThrone, capitalBuilding, capitalCenter;
};
struct SLGUnitData : SLGUnitKinds {
  static constexpr const char* kChoice[] = {
      "type",     "city",     "shadowCity", "monster",         "assembleMonster", "placementBoss", "rebelsBoss",
      "resource", "box",      "radarUnit",  "front",           "alliFront",       "kvkAlliBase",   "kvkFlag",
      "kvkDoor",  "kvkFront", "kvkThrone",  "capitalBuilding", "capitalCenter"};
  std::int64_t id = 0, mapId = 0, alliId = 0;
  std::string type;
  TilePoint point;
  std::optional<SLGBattling> battling;
};
static_assert(std::size(SLGUnitData::kChoice) == 1 + sizeof(SLGUnitKinds) / sizeof(Ref<SLGCity>), "a kind is missing");

// ---- Marches ----

struct SLGTarget {
  std::int64_t cfgId = 0, pid = 0;
};
// `target` names the member that is set.
struct SLGTargets {
  static constexpr const char* kChoice[] = {
      "target",  "city",    "monster",  "assembleMonster", "placementBoss",   "boss",         "front", "kvkBuilding",
      "kvkFlag", "kvkDoor", "kvkFront", "kvkThrone",       "capitalBuilding", "capitalCenter"};
  std::string target;
  std::optional<SLGTarget> city, monster, assembleMonster, placementBoss, boss, front, kvkBuilding, kvkFlag, kvkDoor,
      kvkFront, kvkThrone, capitalBuilding, capitalCenter;
};

// The buildings that alliances fight for: on the map of several servers, on the capital's, and on either. The place is
// a unit, or what a march goes to.
template <class Place> bool IsKvkBuilding(const Place& place) {
  return place.kvkFlag || place.kvkDoor || place.kvkFront || place.kvkThrone;
}
template <class Place> bool IsCapitalBuilding(const Place& place) {
  return place.capitalBuilding || place.capitalCenter;
}
template <class Place> bool IsWarBuilding(const Place& place) {
  return IsKvkBuilding(place) || IsCapitalBuilding(place);
}

struct SLGWalking {
  double passed = 0, speed = 0, skipped = 0;
  ServerTiming timing;
};
struct SLGStay {
  TilePoint pos;
  ServerTiming timing;
};

struct SLGMarchData : SLGTargets {
  std::int64_t id = 0, mapId = 0, senderId = 0;
  Ref<PlayerSimpleRecord> player;
  std::string action, state, display;
  std::string result;  // of its last battle: "loser", or a win
  std::vector<TilePoint> line;
  std::optional<SLGWalking> walking;
  std::optional<SLGStay> garrisoning, assembling;
  std::optional<SLGBattling> battling;
  std::vector<BattleHeroRecord> hero;
  double power = 0;
  std::optional<SLGTarget> tramcar;
};

// ---- The player's troops ----

struct SLGFormSlot {
  std::int64_t id = 0;
  bool hero = false;  // else an elite army
};
struct SLGTroopForm {
  std::map<int, SLGFormSlot> heroOrElite;             // by slot
  std::map<std::int64_t, BarrackTroopRecord> armies;  // by barracks
};
struct SLGTroopProps {
  std::map<int, double> heroPowers;  // by slot
  double elitePower = 0, buildBenefit = 0;
  std::map<std::int64_t, double> armyBenefits;  // by barracks
};
struct SLGTreatingHero {
  int bid = 0;                             // the slot
  std::int64_t startAt = 0, duration = 0;  // ms, seconds
  double remain = 0;                       // fraction of the hit points left
  bool isBadly = false;

  ServerTiming GetHealing() const { return {startAt, duration}; }
};
struct SLGTreating {
  std::map<int, SLGTreatingHero> heroes;  // by slot
};
struct SLGTroopData {
  int troopId = 0;
  std::int64_t marchId = 0;  // 0: at home
  std::string state;
  std::optional<SLGTroopForm> form;
  std::optional<SLGTroopProps> props;
  std::optional<SLGTreating> treating;
  Ref<SLGMarchData> march;
};

struct SLGEnergy {
  int value = 0, maxValue = 0;
  std::int64_t recoverAt = 0;  // ms

  void Gain(std::int64_t points) {
    constexpr std::int64_t kMost = 1'000'000'000;
    value = static_cast<int>(std::clamp(value + points, std::int64_t{0}, kMost));
  }
};

// ---- Rallies and reinforcements ----

// The players and alliances that the rest of a message names by ID.
struct SLGPeople {
  std::map<std::int64_t, Ref<PlayerSimpleRecord>> player;
  std::map<std::int64_t, Ref<AllianceSimpleRecord>> alliance;
};

struct SLGBenefit {
  double value = 0;
  std::int64_t pid = 0;
};
struct SLGSupportData : SLGPeople {
  std::vector<Ref<SLGMarchData>> march;
  std::map<int, SLGBenefit> benefit;
};
struct SLGMilitaryData : SLGPeople, SLGTargets {
  static constexpr const char* kChoice[] = {
      "target",      "pid",     "city",    "monster",  "assembleMonster", "placementBoss",   "boss",         "front",
      "kvkBuilding", "kvkFlag", "kvkDoor", "kvkFront", "kvkThrone",       "capitalBuilding", "capitalCenter"};
  Ref<SLGMarchData> march;
  std::vector<Ref<SLGMarchData>> joiner;
  std::int64_t pid = 0;
  std::map<int, SLGBenefit> benefit;

  // Kept by the client.
  int militaryState = 0, joinNum = 0;
  std::int64_t endTime = 0;  // seconds
};
struct BossRallyData : SLGPeople {
  std::int64_t bossId = 0, cfgId = 0;
  TilePoint point;
  std::vector<Ref<SLGMarchData>> rally;
  ServerTiming timing;
  int militaryState = 0;  // kept by the client
};

// ---- Alliances on the map ----

struct SLGDeclaredBuilding {
  std::int64_t bid = 0, cfgId = 0;
  std::int64_t markEndAt = 0;  // ms
  TilePoint point;
};
// The changes to rallies and to attacks on the alliance.
struct SLGMilitaryChange {
  std::vector<Ref<SLGMilitaryData>> military;
  std::vector<Ref<BossRallyData>> boss;
  std::vector<SLGDeclaredBuilding> declaredBuilding;  // all of them
};
struct SLGMapAlliance {
  std::int64_t zone = 0, baseCfgId = 0, firstCfgId = 0;
  std::vector<std::int64_t> chunkId;  // its territory
};
inline constexpr std::int64_t kRallyPoint = -1;  // its key among the marks; the others have that of their unit
// A mark of the alliance on the map.
struct SLGFlag : MapMarkRecord {
  std::int64_t objId = 0;
  TilePoint point;
  PlayerText content2;  // translated; empty until somebody has asked for it
};

// ---- Battles in sight ----

struct SLGBattleObj {
  std::int64_t objId = 0;          // a unit or a march
  double hp = 0, xp = 0, def = 0;  // xp: energy, full at 1000
  std::int64_t tgtUnitId = 0;      // what they fight for; kept by the client
};
struct SLGBattleHurt {
  std::int64_t objId = 0;
  double atkHp = 0, csHp = 0, atkDef = 0, csDef = 0;
  std::int64_t tgtUnitId = 0;  // kept by the client
};
struct SLGBattleEvent {
  static constexpr auto kMessage = "Protocol26000";
  std::vector<SLGBattleObj> obj;
  std::vector<SLGBattleHurt> hurt;
  std::int64_t tgtUnitId = 0;
};
struct SLGBattleResult {  // of a march against a monster
  std::int64_t marchId = 0;
  std::string result;  // "retreat", "loser", or a win
};

// ---- Tasks and rallies ----

struct SLGTaskState {                                         // of the tasks on several servers' maps
  std::map<std::int64_t, std::int64_t> selfScore, alliScore;  // by task group
  std::vector<std::int64_t> claimed;
};

struct SLGAssemblePower {  // the requirements for joining a rally
  std::int64_t power = 0;
  bool alwaysOpen = false;
};

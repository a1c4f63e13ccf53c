// The account's roles, and the profiles and cities of other players.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/player/player_records.h"
#include "host/net/codec.h"
#include "host/net/records.h"
#include "host/ref.h"

class ConfigRow;
struct AirCommandRecord;
struct BattleEliteRecord;
struct AllianceSimpleRecord;
struct ChiefEquipRecord;

// ---- Roles ----

struct PlayerRoleRecord {
  std::int64_t roleId = 0;
  std::int64_t serverId = 0;  // where it lives
};

struct ServerZoneRecord {
  std::int64_t id = 0;
  std::vector<std::int64_t> mergedId;  // the servers merged into it
  bool fresh = false;                  // shown as new
  int state = 0;                       // 0 is shown in red
};

struct RoleListReply {
  std::vector<PlayerRoleRecord> role;
  std::vector<ServerZoneRecord> zone;
  std::optional<int> maxRoles, maxZoneRoles;
};
struct RoleListRequest {
  static constexpr auto kMessage = "Protocol1160";
  using Reply = RoleListReply;
};
// Switches to a role, or creates one on a server.
struct ChangeRoleRequest {
  static constexpr auto kMessage = "Protocol1161";
  using Reply = EmptyReply;
  std::optional<std::int64_t> roleId, zoneId;
};

void RequestPlayerRoleList(std::function<void()> callback = {});
bool CheckHaveRoleInZone(std::int64_t zoneId);
// The game has to be reloaded once a role was created.
void RequestNewRole(std::int64_t zoneId, std::function<void()> callback = {});

// ---- Profiles ----

struct DefenseHeroRecord {
  std::int64_t bid = 0;  // the hero camp
  std::int64_t heroId = 0, modelId = 0, skinId = 0;
  int level = 0, stage = 0, star = 0;
  double hp = 0, attack = 0;
};

// A building for the host, which knows the rest of its fields.
struct EnemyBuildingRecord {
  static constexpr auto kMessage = "TRBBuilding";
  std::int64_t id = 0;
  double buildingHP = 0;
  UnknownFields unknown;
};

// A player as shown on his card and during a visit to his city.
struct OtherPlayerInfoRecord : PlayerSimpleRecord {
  bool robot = false;
  std::vector<DefenseHeroRecord> defense;
  Ref<BattleEliteRecord> elite;
  Ref<AirCommandRecord> airCmd;
  std::vector<EnemyBuildingRecord> enemyBuildings;
  std::map<std::int64_t, double> buildingMaxHp;  // by building
  std::vector<Ref<ChiefEquipRecord>> chiefEquips;
  Ref<AllianceSimpleRecord> alliance;       // set by those who inspect a city in a war
  std::optional<std::int64_t> requestedId;  // whose profile was asked for; absent for a war's inspection. Not sent
};

struct OtherPlayerInfoRequest {
  static constexpr auto kMessage = "Protocol1121";
  using Reply = OtherPlayerInfoRecord;
  std::int64_t playerId = 0;
};

void RequestSelfPlayerInfo(std::function<void()> callback = {});
// What raises the stats of his city comes along, and replaces that of the player looked at before.
void RequestProfile(std::int64_t playerId, std::function<void(const Ref<OtherPlayerInfoRecord>& player)> callback);
void OpenOtherPlayerInfoWindow(std::int64_t playerId);  // nothing for the player's own ID

// Shows another player's city. `windowId` is opened on the return.
void RequestVisitOtherCity(std::int64_t playerId, std::optional<int> windowId = {}, const std::string& skinName = "");

// LeaveVisitedCity goes home. The new scene then hears e_event_type_visit_back_open_window with this record.
struct VisitBackParam {
  std::optional<int> windowId;  // that was given for the return
};
void LeaveVisitedCity();

// ---- Military ranks ----

struct MilitaryRank {
  Ref<ConfigRow> row;  // of ct_new_rank
  int rank = 1;
};
// The rank reached with a number of trophies.
MilitaryRank GetPlayerRankData(double badgeNum);

// ---- Given by the game's interfaces; nothing here calls them yet ----

void RequestSwitchRole(std::int64_t roleId, std::function<void()> callback = {});  // then the game has to be reloaded

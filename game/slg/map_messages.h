// The messages about being on a map: entering it, looking at a part of it, leaving it.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "game/slg/data_slg.h"
#include "host/net/records.h"

struct CapitalAllianceRecord;
struct RadarUnitDetails;

// ---- Entering: a snapshot of everything that the player has there ----

struct SLGEnterReply {
  std::int64_t mapId = 0;  // 0: the player is on none
  std::map<std::int64_t, SLGMapDesc> mapDesc;
  bool freeMigrate = false;  // the city may move once without a price
  std::vector<Ref<SLGTroopData>> troop;
  std::vector<Ref<SLGMarchData>> march;
  std::map<std::int64_t, SLGMapAlliance> kvkAlliInfo, capitalAlliInfo;
  std::map<std::int64_t, TilePoint> member;  // the cities of the alliance's members
  std::map<std::int64_t, Ref<SLGFlag>> flags;
  std::optional<SLGTaskState> task;
  std::vector<Ref<RadarUnitDetails>> details;
  Ref<SLGUnitData> selfCity;
  Ref<CapitalAllianceRecord> capitalAlliance;  // what the player's alliance has on the capital's map
  std::optional<SLGEnergy> energy;
  std::map<int, SLGAssemblePower> assemblePower;  // by the kind of rally
  std::optional<TilePoint> selfShadowPoint;
  std::int64_t mapCapitalFreeMigrateCfgId = 0;  // the capital's building beside which the city may move for free
};

struct SLGEnterRequest {
  static constexpr auto kMessage = "Protocol6000";
  using Reply = SLGEnterReply;
  bool first = false;  // at the login: the player doesn't see the map yet
};

struct SLGLeaveRequest {
  static constexpr auto kMessage = "Protocol6002";
  using Reply = EmptyReply;
};

// ---- Looking at a part of it ----

// The tiles under the corners of the screen: lower left, upper left, upper right, lower right.
struct SLGViewArea {
  TilePoint p1, p2, p3, p4;
};

// What has changed there since the player last looked, and the IDs of everything there.
struct SLGChangeViewReply {
  std::vector<Ref<AllianceSimpleRecord>> alliance;
  std::vector<Ref<SLGUnitData>> unit;
  std::vector<Ref<PlayerSimpleRecord>> player;
  std::vector<Ref<SLGMarchData>> march;
  std::vector<std::int64_t> unitId, marchId;
  int migrateCount = 0;
};

struct SLGChangeViewRequest {
  static constexpr auto kMessage = "Protocol6001";
  using Reply = SLGChangeViewReply;
  SLGViewArea area;
  int layer = 1;  // the detail level
};

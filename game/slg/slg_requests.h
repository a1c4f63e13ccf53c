// What the player does on the shared maps, and what their windows ask the server for. Callers fill a request's record;
// its cost is booked when the reply arrives, except for energy: the server sends what is left. Callbacks are optional
// and only run after a reply.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/items/award.h"
#include "game/slg/map_messages.h"
#include "game/slg/slg_report.h"
#include "host/net/deed.h"
#include "host/net/records.h"

struct ItemRecord;

inline constexpr std::int64_t kRecallItem = 180140007;  // it calls a march back at once

// ---- The map ----

// What the map window looks at, every 0.8 seconds.
void RequestSLGChangeView(const SLGViewArea& area, int layer, std::function<void()> callback = {});

struct SLGMoveCityReply {
  int migrateCount = 0;
  std::optional<TilePoint> position;  // where the city stands now
};
struct SLGMoveCityRequest {
  static constexpr auto kMessage = "Protocol6007";
  using Reply = SLGMoveCityReply;
  std::int64_t mapId = 0;
  std::int64_t itemId = 0;  // that pays, or whose price is paid in diamonds; 0: none
  bool useDiamond = false;
  std::optional<TilePoint> position;
  bool returnShadow = false;                // back to its shadow
  std::int64_t mapCapitalMigrateCfgId = 0;  // beside this building of the capital's map
};
void RequestSLGMoveCity(const SLGMoveCityRequest& request, std::int64_t itemCount,
                        std::function<void(const SLGMoveCityReply& reply)> callback = {});

struct SLGPlaceBossRequest {
  static constexpr auto kMessage = "Protocol6013";
  using Reply = EmptyReply;
  std::int64_t activityId = 0, cfgId = 0;
  TilePoint point;

  host::Deed Once() const { return host::Deed("call the boss", activityId); }
};
void RequestSLGSendPlaceBoss(const SLGPlaceBossRequest& request, std::function<void()> callback = {});

using TileCallback = std::function<void(const std::optional<TilePoint>& tile)>;
struct SLGPointReply {
  std::optional<TilePoint> point;
};
struct SLGFreeMoveRequest {
  static constexpr auto kMessage = "Protocol6014";
  using Reply = SLGPointReply;
  bool choose = false;  // the player accepts
};
void RequestSLGFreeMove(bool choose, TileCallback callback = {});

struct SLGRallyPointRequest {
  static constexpr auto kMessage = "Protocol6015";
  using Reply = SLGPointReply;
  TilePoint point;
};
void RequestSetRallyPoint(const TilePoint& point, TileCallback callback = {});

// ---- Troops and marches ----

struct SLGTroopReply {
  Ref<SLGTroopData> troop;
};
struct SLGCreateTeamRequest {
  static constexpr auto kMessage = "Protocol6003";
  using Reply = SLGTroopReply;
  int troopId = 0;
  SLGTroopForm form;
  bool dry = false;  // a trial that changes nothing
};
void RequestSLGCreateTeam(int troopId, const SLGTroopForm& form, bool dry,
                          std::function<void(const Ref<SLGTroopData>& troop)> callback = {});

struct SLGRallySettings {
  std::int64_t duration = 0;  // seconds
  std::int64_t power = 0;     // that members need to join
  bool openPower = false;
  std::optional<int> rallyCount;
};
struct SLGAttackCount {
  int count = 0;
};
struct SLGJoinedRally {
  std::int64_t marchId = 0;
};
struct SLGMarchReply {
  std::int64_t duration = 0;  // seconds
  double gatherRate = 0;      // added to the speed of gathering, a fraction
};
struct SLGMarchRequest {
  static constexpr auto kMessage = "Protocol6004";
  using Reply = SLGMarchReply;
  std::int64_t targetId = 0;  // a unit
  TilePoint point;
  int troopId = 0;
  std::string action;         // of SLGAtkType
  bool calcDuration = false;  // only asks how long it takes
  std::optional<SLGRallySettings> assemble;
  std::optional<SLGAttackCount> monster;
  std::optional<SLGJoinedRally> joinRally;
};
void RequestSLGMarch(const SLGMarchRequest& request, std::function<void(const SLGMarchReply& reply)> callback = {});

struct SLGSpeedReply {
  bool success = false;
};
struct SLGSpeedRequest {
  static constexpr auto kMessage = "Protocol6005";
  using Reply = SLGSpeedReply;
  std::int64_t marchId = 0, itemId = 0;
  bool useDiamond = false;
};
void RequestSLGSpeed(std::int64_t marchId, std::int64_t itemId, bool useDiamond, std::int64_t needDiamond,
                     std::function<void(bool success)> callback = {});

struct SLGRetreatRequest {
  static constexpr auto kMessage = "Protocol6006";
  using Reply = EmptyReply;
  std::int64_t marchId = 0;
};
// Unless it is free, it costs useDiamond diamonds, or an item when that is 0.
void RequestSLGRetreat(std::int64_t marchId, std::int64_t useDiamond, bool free, std::function<void()> callback = {});

struct SLGTreatmentRequest {
  static constexpr auto kMessage = "Protocol6009";
  using Reply = SLGTroopReply;
  bool diamond = false;
  int troopId = 0;
  int bid = 0;             // the slot of the wounded; 0: the whole troop
  std::int64_t count = 0;  // of diamonds or items

  host::Deed Once() const { return host::Deed("heal troop", troopId); }
};
void RequestSLGTreatment(const SLGTreatmentRequest& request, std::function<void()> callback = {});
// For a window's button: only if the player can pay. Once they are well, the window closes and he is told.
void HealSLGTroop(const SLGTreatmentRequest& request, std::function<void()> close);

void RequestSLGBuyEnergy(std::int64_t itemId, std::int64_t useCount, const std::vector<int>& index, bool useDiamond,
                         std::function<void()> callback = {});

// ---- Rallies ----

struct SLGMilitaryReply : SLGMilitaryChange {
  int remainJoinReward = 0;
};
struct SLGMilitaryRequest {
  static constexpr auto kMessage = "Protocol6008";
  using Reply = SLGMilitaryReply;
};
void RequestSLGMilitary();

struct SLGRefuseJoinRequest {
  static constexpr auto kMessage = "Protocol6010";
  using Reply = EmptyReply;
  std::int64_t rallyId = 0, joinId = 0;  // marches
};
void RequestSLGRefuseJoin(std::int64_t rallyId, std::int64_t joinId);

// Which troops join rallies on their own.
struct AutoJoinState {
  std::vector<int> troopId, type;      // troops, and kinds of rally
  int queue = 0;                       // the player's place among those who wait
  std::optional<ServerTiming> timing;  // off when it is absent or over
};
using AutoJoinCallback = std::function<void(const Ref<AutoJoinState>& state)>;
struct SLGAutoJoinRequest {
  static constexpr auto kMessage = "Protocol6011";
  using Reply = AutoJoinState;
};
void RequestSLGAllAutoJoin(AutoJoinCallback callback = {});
struct SLGSetAutoJoinRequest {
  static constexpr auto kMessage = "Protocol6012";
  using Reply = AutoJoinState;
  std::vector<int> troopId, type;
  bool close = false;

  host::Deed Once() const { return host::Deed("join rallies"); }
};
void RequestSLGSendAutoJoin(const SLGSetAutoJoinRequest& request, AutoJoinCallback callback = {});

struct SLGPosReply {
  std::optional<TilePoint> pos;
};
struct SLGQuitAutoAssembleRequest {
  static constexpr auto kMessage = "Protocol6033";
  using Reply = SLGPosReply;
  std::int64_t activityId = 0;
};
void RequestQuitAutoAssemble(std::int64_t activityId, TileCallback callback = {});

struct SLGAssemblePowerRequest {
  static constexpr auto kMessage = "Protocol6034";
  using Reply = EmptyReply;
  int type = 0;  // the kind of rally
  std::int64_t power = 0;
  bool open = false;
};
void RequestSetAssemblePower(const SLGAssemblePowerRequest& request, std::function<void()> callback = {});

// ---- Reports, search ----

struct SLGReportsReply : SLGReportLists {
  std::string pvpReportDetailUrlPrefix;
};
struct SLGReportsRequest {
  static constexpr auto kMessage = "Protocol6030";
  using Reply = SLGReportsReply;
  bool delete_ = false;  // those that were read
};
void RequestSLGMonsterReport(bool isDelete, std::function<void()> callback = {});

struct SLGReportRewardReply {
  Ref<Award> award;
};
struct SLGReportRewardRequest {
  static constexpr auto kMessage = "Protocol6031";
  using Reply = SLGReportRewardReply;
  std::int64_t reportId = 0;
  bool delete_ = false;

  host::Deed Once() const { return host::Deed("report reward", reportId); }
};
// The caller books the award.
void RequestSLGReportReward(std::int64_t reportId, bool isDelete,
                            std::function<void(const Ref<Award>& award)> callback = {});

struct SLGRemoveReportRequest {
  static constexpr auto kMessage = "Protocol6039";
  using Reply = EmptyReply;
  int type = 0;  // see SLGReportEntry
  std::int64_t reportId = 0;
};
void RequestReportRemoveOne(int reportType, std::int64_t reportId, std::function<void()> callback = {});

struct SLGReadReportRequest {
  static constexpr auto kMessage = "Protocol6062";
  using Reply = EmptyReply;
  std::int64_t mapId = 0;
  int type = 0;
  std::int64_t reportId = 0;  // for gathered resources, the newest report
};
void RequestSLGReportIsRead(const SLGReadReportRequest& request, std::function<void()> callback = {});

struct SLGSearchRequest {
  static constexpr auto kMessage = "Protocol6032";
  using Reply = SLGPosReply;
  int type = 0;  // of SLGSearchType
  int level = 0;
};
void RequestSLGSearch(int type, int level, TileCallback callback = {});  // without a tile when nothing was found

// ---- Buildings and marks ----

struct SLGSupportRequest {
  static constexpr auto kMessage = "Protocol6035";
  using Reply = SLGSupportData;
  std::int64_t mapId = 0, objId = 0;
};
void RequestGetSupportList(const SLGSupportRequest& request,
                           std::function<void(const Ref<SLGSupportData>& reply)> callback = {});

struct SLGRemoveSupportRequest {
  static constexpr auto kMessage = "Protocol6036";
  using Reply = EmptyReply;
  std::int64_t mapId = 0, objId = 0, marchId = 0;
};
void RequestRemoveSupport(const SLGRemoveSupportRequest& request, std::function<void()> callback = {});

struct SLGOccupyTime {
  Ref<AllianceSimpleRecord> alliance;
  std::int64_t duration = 0;  // seconds
  bool occupyNow = false;     // kept by the client
};
struct SLGOccupyTimeReply {
  std::vector<SLGOccupyTime> line;
};
struct SLGOccupyTimeRequest {
  static constexpr auto kMessage = "Protocol6037";
  using Reply = SLGOccupyTimeReply;
  std::int64_t mapId = 0, objId = 0;
};
void RequestGetBuildOccupyTime(const SLGOccupyTimeRequest& request,
                               std::function<void(const SLGOccupyTimeReply& reply)> callback = {});

struct SLGPointFlagRequest {
  static constexpr auto kMessage = "Protocol6038";
  using Reply = EmptyReply;
  std::int64_t mapId = 0, objId = 0;
  std::optional<MapMarkRecord> mark;  // to be set
  std::optional<bool> cancel;         // or taken away
};
void RequestSetPointFlag(const SLGPointFlagRequest& request, std::function<void()> callback = {});

struct SLGReinforceRequest {
  static constexpr auto kMessage = "Protocol6063";
  using Reply = EmptyReply;
  std::int64_t objId = 0, mapId = 0;
  TilePoint point;
  bool destroy = false;  // shells it instead

  host::Deed Once() const { return host::Deed("reinforce building", mapId, objId); }
};
// For an item: the server sends what is left.
void RequestSLGKVKBuildingReinforce(const SLGReinforceRequest& request, std::function<void()> callback = {});

// ---- Rewards of several servers' maps ----

struct SLGTaskRewardReply {
  Ref<Award> award;
  std::optional<SLGTaskState> task;
};
struct SLGTaskRewardRequest {
  static constexpr auto kMessage = "Protocol6064";
  using Reply = SLGTaskRewardReply;
  std::int64_t mapId = 0, taskId = 0;

  host::Deed Once() const { return host::Deed("shared map task", mapId, taskId); }
};
void RequestReciveSLGKVKTaskReward(const SLGTaskRewardRequest& request,
                                   std::function<void(const Ref<Award>& award)> callback = {});

// Who may receive a package.
struct KingWarCandidate {
  Ref<PlayerSimpleRecord> player;
  std::int64_t score = 0;
  bool assigned = false;  // has received it
};
struct KingWarItemReply {
  std::vector<KingWarCandidate> item;
};
struct KingWarItemRequest {
  static constexpr auto kMessage = "Protocol6060";
  using Reply = KingWarItemReply;
  std::int64_t actId = 0, pkgId = 0;
};
void RequestGetKingWarItem(const KingWarItemRequest& request,
                           std::function<void(const KingWarItemReply& reply)> callback = {});

struct KingWarAllocationReply {
  Ref<Award> award;
};
struct KingWarAllocationRequest {
  static constexpr auto kMessage = "Protocol6061";
  using Reply = KingWarAllocationReply;
  std::int64_t actId = 0, pkgId = 0;
  std::vector<std::int64_t> playerId;

  host::Deed Once() const { return host::Deed("king's gift", actId, pkgId); }
};
// Books and shows the award.
void RequestAllocationKingWarItem(const KingWarAllocationRequest& request, std::function<void()> callback = {});

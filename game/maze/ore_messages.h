// The mine war's messages (game/maze/data_ore.h).
#pragma once

#include "game/battle/battle_loading.h"
#include "game/heroes/formation_records.h"
#include "game/maze/data_ore.h"
#include "host/net/deed.h"
#include "host/net/records.h"

struct Award;
struct TaskRecord;

struct OreMainReply {
  // Null means that the player has no mine, and RequestOreMainData then empties ownPointData.
  Ref<OrePointRecord> gather;
  // A count that is absent leaves its counter as it was.
  std::optional<OreCountRecord> refreshCount, gatherCount, atkCount;
  std::vector<std::int64_t> groupZones;
  std::int64_t startAt = 0, endAt = 0;  // ms
  int pageType = 0;
};
struct OreMainRequest {
  static constexpr auto kMessage = "Protocol4310";
  using Reply = OreMainReply;
};

struct OreEnterReply {
  // If empty, RequestEnterOreData keeps the board it has.
  std::vector<Ref<OrePointRecord>> point;
  std::optional<OreCountRecord> refreshCount;
  std::optional<int> currCrazePage, nextCrazePage;
  std::int64_t currCrazeEndAt = 0;  // ms
  bool settling = false;
  int totalPage = 0, pageType = 0;
};
// The caller's parameters are the base, so the request is made straight from them, and a field
// added to OreEnterParam belongs to this request as well.
struct OreEnterRequest : OreEnterParam {
  static constexpr auto kMessage = "Protocol4302";
  using Reply = OreEnterReply;

  // Only a refresh spends something.
  std::vector<host::Deed> Once() const {
    // Just looking at a page gives an empty list, so it names no deed. The empty vector is spelled
    // out because both branches need the same type.
    return refresh ? host::ListDeeds(host::Deed("refresh the mines")) : std::vector<host::Deed>();
  }
};

struct OreFormationRequest {
  static constexpr auto kMessage = "Protocol4300";
  using Reply = FormationsReply;
};
struct OreSaveFormationRequest : SaveFormationFields {
  static constexpr auto kMessage = "Protocol4301";
  using Reply = EmptyReply;
};
struct OreDoubleRequest {
  static constexpr auto kMessage = "Protocol4312";
  using Reply = OreDoubleInfo;
};

struct OreGatherReply {
  // Starting to gather may change both counts, so both are taken from this reply.
  std::optional<OreCountRecord> gatherCount, atkCount;
};
struct OreGatherRequest {
  static constexpr auto kMessage = "Protocol4303";
  using Reply = OreGatherReply;
  int type = 0;
  std::int64_t id = 0;

  // The mine isn't named in the deed: a player holds at most one, so gathering at mine 3 and at
  // mine 8 are the same deed.
  host::Deed Once() const { return host::Deed("gather at the mines"); }
};
// No mine has to be named, since the player holds at most one.
struct OreLeaveRequest {
  static constexpr auto kMessage = "Protocol4306";
  using Reply = EmptyReply;
};

struct OreStartReply {
  // If null, RequestOreBattleStartFight stops without a fight and without its callback.
  Ref<BattleStartReply> battle;
};
// The base comes first in brace initialization, so RequestOreBattleStartFight sets the fields
// below by name.
struct OreStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol4304";
  using Reply = OreStartReply;
  int type = 0;
  std::int64_t id = 0;
  bool occupy = false;
};
struct OreFinishReply {
  // If absent, the stored result stays as it was. A refused victory does come with a response,
  // marked by its errorCode.
  std::optional<OreBattleResult> response;
};
struct OreFinishRequest {
  static constexpr auto kMessage = "Protocol4305";
  using Reply = OreFinishReply;
  BattleOutcome request;
};

struct OreReportsReply {
  // Records that were fetched before may come again; UpdateRecordList skips them by their ID.
  std::vector<Ref<TRBMineRecord>> record;
};
struct OreReportsRequest {
  static constexpr auto kMessage = "Protocol4307";
  using Reply = OreReportsReply;
  std::int64_t lastReportId = 0;
};
struct OreRankRequest {
  static constexpr auto kMessage = "Protocol4308";
  using Reply = OreRankList;
  // True asks for the list kept in worldRank, false for that in zoneRank.
  bool global = false;
};
struct OreTasksReply {
  std::vector<Ref<TaskRecord>> task;
};
struct OreTasksRequest {
  static constexpr auto kMessage = "Protocol4309";
  using Reply = OreTasksReply;
};
struct OreTaskRewardReply {
  Ref<Award> award;
};
struct OreTaskRewardRequest {
  static constexpr auto kMessage = "Protocol4311";
  using Reply = OreTaskRewardReply;
  // 0 claims whatever is claimable, and the reply handler then marks those tasks by their state
  // instead of by ID.
  std::int64_t id = 0;

  // It returns a list because one request with ID 0 can cover several tasks.
  std::vector<host::Deed> Once() const;
};

struct OrePointPush {
  static constexpr auto kMessage = "Protocol24300";
  Ref<OrePointRecord> point;
};
struct OreNewsPush {
  static constexpr auto kMessage = "Protocol24301";
  // Both are optional, so a push can bring one without the other, and an absent list differs from
  // an empty one.
  std::optional<std::vector<std::int64_t>> taskId, reportId;
};

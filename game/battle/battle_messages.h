// The messages of the battles that data_battle.h starts and finishes.
#pragma once

#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"
#include "game/battle/warlord.h"
#include "game/common/player_text.h"
#include "host/net/deed.h"
#include "host/net/records.h"

// One of the player's recorded battles; no window here reads them.
struct BattleHistoryRecord {
  std::int64_t id = 0;
  UnknownFields unknown;
};

// The version fields are filled by default values, so creating a record reads and hashes the local
// battle data each time.
struct PveStartRequest : PveStartParam, BattleVersionFields {
  static constexpr auto kMessage = "Protocol1500";
  using Reply = BattleStartReply;
  // Without a value it is absent, which differs from 0.
  std::optional<int> newguidevalue;  // the tutorial's value that this battle brings
};

struct PvpStartRequest : PvpStartParam, BattleVersionFields {
  static constexpr auto kMessage = "Protocol1506";
  using Reply = BattleStartReply;
};

// The version is called clientVersion here, not battleClientVer, so the shared BattleVersionFields
// don't fit.
struct BeatSelfStartRequest {
  static constexpr auto kMessage = "Protocol1511";
  using Reply = BattleStartReply;
  std::string battleBinMd5 = GetBattleBinMD5();
  int clientVersion = GetBattleVersion();
};

struct FriendBattleRequest : FriendBattleParam, BattleVersionFields {
  static constexpr auto kMessage = "Protocol1524";
  using Reply = BattleStartReply;
};

// All its content comes from BattleOutcome. A field added there also becomes part of the two
// finish requests below and of BattleSyncRequest.
struct PveFinishRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1501";
  using Reply = BattleResultReply;
};

struct PvpFinishRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1507";
  using Reply = BattleResultReply;
};

struct BeatSelfFinishRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1515";
  using Reply = BattleResultReply;
};

struct FriendFinishReply {
  int battleStar = 0;
};

// Doesn't derive from BattleOutcome: it carries only the stars, and under another name, so starNum
// has to be copied to battleStar.
struct FriendFinishRequest {
  static constexpr auto kMessage = "Protocol1525";
  using Reply = FriendFinishReply;
  int battleStar = 0;
};

// The same content as a finish request, but its reply is empty: no result comes back with it.
struct BattleSyncRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1502";
  using Reply = EmptyReply;
};

struct BattleStarRequest {
  static constexpr auto kMessage = "Protocol1503";
  using Reply = EmptyReply;
  int battleStar = 0;
};

struct BattleOperationRequest : BattleOperationParam {
  static constexpr auto kMessage = "Protocol1504";
  using Reply = EmptyReply;
};

// ---- The defence war ----

struct DefenceStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol1520";
  using Reply = BattleStartReply;
  std::int64_t cfgId = 0;
};
struct DefenceResultRequest {
  static constexpr auto kMessage = "Protocol1521";
  using Reply = EmptyReply;
  int battleStar = 0;
};
struct DefenceRewardReply {
  // Two separate references, and either may be empty.
  Ref<Award> award, winAward;
};
struct DefenceRewardRequest {
  static constexpr auto kMessage = "Protocol1522";
  using Reply = DefenceRewardReply;
  std::int64_t cfgId = 0;

  // The deed is told apart by cfgId: claims for 3 and 4 are two deeds, two claims for 3 are the
  // same one.
  host::Deed Once() const { return host::Deed("defence war reward", cfgId); }
};
struct DefenceDataRequest {
  static constexpr auto kMessage = "Protocol1523";
  using Reply = DefenceWarRecord;
};
// The same record as the reply to DefenceDataRequest, so code that takes a DefenceWarRecord can
// handle both. It has no Reply, as it comes from the server.
struct DefenceWarPush : DefenceWarRecord {
  static constexpr auto kMessage = "Protocol21562";
};

// ---- The warlord's island and the drill ----

struct WarLordRequest {
  static constexpr auto kMessage = "Protocol3800";
  using Reply = WarLordRecord;
};
struct BattleStanceRequest {
  static constexpr auto kMessage = "Protocol3801";
  using Reply = BattleStanceReply;
};
struct BattleStanceRewardRequest {
  static constexpr auto kMessage = "Protocol3802";
  using Reply = BattleResultReply;
  std::int64_t id = 0;

  // The text keeps this apart from a defence war reward with the same number.
  host::Deed Once() const { return host::Deed("warlord reward", id); }
};

// ---- Replays and comments ----

struct ReplayRecord {
  std::int64_t id = 0;
  std::string playbackPath, playbackMd5;
  // 0 when the reply doesn't name one. GetBattleVersion() also gives 0 for an unknown version, so
  // two zeros don't prove a match.
  int engineVer = 0;  // of the battle engine that recorded it
};
struct ReplayReply {
  std::string playbackUrlPrefix;  // empty: the CDN
  // Empty when the reply brings no replay, so it has to be tested before use.
  std::optional<ReplayRecord> replayData;
};
struct ReplayRequest {
  static constexpr auto kMessage = "Protocol1514";
  using Reply = ReplayReply;
  std::int64_t id = 0;
};
struct BattleHistoryReply {
  std::vector<Ref<BattleHistoryRecord>> historyReplays;
  // One prefix for the whole list; the records have none of their own.
  std::string playbackUrlPrefix;
};
struct BattleHistoryRequest {
  static constexpr auto kMessage = "Protocol1512";
  using Reply = BattleHistoryReply;
};
struct BattleIssueRequest {
  static constexpr auto kMessage = "Protocol1513";
  using Reply = EmptyReply;
  std::int64_t id = 0;
  std::string report_reason;
};

struct BattleCommentRequest {
  static constexpr auto kMessage = "Protocol1517";
  using Reply = EmptyReply;
  int pvpType = 0;
  std::int64_t reportId = 0;
  PlayerText content;

  // The content isn't part of the deed: a second comment on the same report counts as the same
  // deed, even with other words.
  host::Deed Once() const { return host::Deed("battle comment", pvpType, reportId); }
};
struct BattleCommentReadRequest {
  static constexpr auto kMessage = "Protocol1518";
  using Reply = EmptyReply;
  int pvpType = 0;
  // Names the report only together with pvpType, as in BattleCommentRequest.
  std::int64_t reportId = 0;
};
struct BattleCommentAbuseRequest {
  static constexpr auto kMessage = "Protocol1519";
  using Reply = EmptyReply;
  int pvpType = 0;
  std::int64_t reportId = 0;
};

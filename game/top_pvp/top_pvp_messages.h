// The tournament's messages (game/top_pvp/data_top_pvp.h).
#pragma once

#include "game/battle/battle_loading.h"
#include "game/battle/battle_reports.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/net/deed.h"
#include "host/net/records.h"

// Pairs each request with its message name and the type of its answer: SendRequest is given the
// request, and the handler takes what Reply names. EmptyReply stands where the answer carries no
// data. The requests are mostly filled by position in data_top_pvp_requests.cpp, so the order of
// the fields matters: two swapped ids of the same type would still compile. TopPvpCheerReply and
// TopPvpMatchReport come straight from data_top_pvp.h, as callers get them unchanged.
struct TopPvpTeamRequest {
  static constexpr auto kMessage = "Protocol4021";
  using Reply = EmptyReply;
  std::int64_t actId = 0;
  int id = 0;
  TeamRecord form;
};

// winDirect is looked at first; only without it does startBattle count, and it may be empty.
struct TopPvpStartReply {
  bool winDirect = false;
  std::int64_t battleId = 0, actId = 0;
  Ref<PlayerSimpleRecord> enemyPlayer;
  Ref<AllianceSimpleRecord> enemyAlliance;
  Ref<BattleStartReply> startBattle;
};
// Filled by name, since in a braced list the base would take the first place.
struct TopPvpStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol4022";
  using Reply = TopPvpStartReply;
  std::int64_t actId = 0;
  int formId = 0;
  std::int64_t targetPid = 0;
};
struct TopPvpResultRequest {
  static constexpr auto kMessage = "Protocol4023";
  using Reply = EmptyReply;
  std::int64_t actId = 0, battleId = 0;
  int starNum = 0;
  double buildDestoryRate = 0;
};

struct TopPvpCheerRequest {
  static constexpr auto kMessage = "Protocol4024";
  using Reply = EmptyReply;
  std::int64_t actId = 0, groupId = 0;
  int subGrpId = 0, subGrpIndex = 0;
  std::int64_t targetPid = 0, score = 0;

  // The stake and the player are left out, so two cheers on the same match make the same deed,
  // whichever side or amount they name.
  host::Deed Once() const { return host::Deed("cheer", actId, groupId, subGrpId, subGrpIndex); }
};
struct TopPvpTallyRequest {
  static constexpr auto kMessage = "Protocol4025";
  using Reply = TopPvpCheerReply;
  std::int64_t actId = 0, groupId = 0;
  // The stage goes as its number here, not as the name that TopArenaRecord holds.
  int subGrpId = 0, subGrpIndex = 0, stage = 0;
};
struct TopPvpCheerListReply {
  std::vector<TopPvpCheerRecord> encourage;
};
struct TopPvpCheerListRequest {
  static constexpr auto kMessage = "Protocol4026";
  using Reply = TopPvpCheerListReply;
  std::int64_t actId = 0, groupId = 0;
};

struct TopPvpZoneReply {
  Ref<TopArenaRecord> arena;
};
struct TopPvpZoneRequest {
  static constexpr auto kMessage = "Protocol4027";
  using Reply = TopPvpZoneReply;
  std::int64_t actId = 0, groupId = 0;
};
struct TopPvpMatchReportRequest {
  static constexpr auto kMessage = "Protocol4028";
  using Reply = TopPvpMatchReport;
  std::int64_t actId = 0, groupId = 0;
  int subGrpId = 0, subGrpIndex = 0, stage = 0;
};

struct TopPvpWinnersReply {
  std::vector<PlayerCardRecord> player;
  ServerTiming timing;
};
struct TopPvpTopEightRequest {
  static constexpr auto kMessage = "Protocol4029";
  using Reply = TopPvpWinnersReply;
  std::int64_t actId = 0;
  int periodId = 0, groupIndex = 0;
};
struct TopPvpHistoryRequest {
  static constexpr auto kMessage = "Protocol4030";
  using Reply = TopPvpWinnersReply;
  std::int64_t actId = 0;
  int periodId = 0, groupIndex = 0;
};

// One of them is there, by the kind of the tournament.
struct TopPvpOwnReport {
  Ref<BattleReportRecord> arena, city;
};
struct TopPvpOwnReportsReply {
  std::vector<TopPvpOwnReport> report;
};
struct TopPvpOwnReportsRequest {
  static constexpr auto kMessage = "Protocol4031";
  using Reply = TopPvpOwnReportsReply;
  std::int64_t actId = 0;
};

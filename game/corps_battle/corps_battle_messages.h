// The legion war's messages (game/corps_battle/data_corps_battle.h).
#pragma once

#include <optional>

#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/heroes/formation_records.h"
#include "host/net/deed.h"
#include "host/net/records.h"

struct Award;

struct CorpsBattleStageReply {
  // Optional, so that a reply without a stage differs from one with stage 0.
  std::optional<int> stage;
  ServerTiming stageTiming;
  CorpsBattleRule rule;
  CorpsBattleApplyStage applyStage, matchStage;
  CorpsBattleWarStage prepareStage;
  bool isCombatant = false;
  int alliWins = 0;
};
struct CorpsBattleStageRequest {
  static constexpr auto kMessage = "Protocol4201";
  using Reply = CorpsBattleStageReply;
};

struct CorpsBattleApplyRequest {
  static constexpr auto kMessage = "Protocol4202";
  using Reply = EmptyReply;
  enum Operation { kEnrol = 1, kWithdraw = 2 };
  // The default 0 is neither of the two operations, so the sender has to set it.
  int operation = 0;

  // The operation isn't part of the name, so enrolling and withdrawing count as the same deed.
  host::Deed Once() const { return host::Deed("legion war enrolment"); }
};

struct CorpsBattleFormationRequest {
  static constexpr auto kMessage = "Protocol4203";
  using Reply = FormationsReply;
};
struct CorpsBattleSaveFormationRequest : SaveFormationFields {
  static constexpr auto kMessage = "Protocol4204";
  using Reply = EmptyReply;
};

// The state of the field on entry: the player, his tasks, both sides and the points. Marches
// aren't among it; they come with CorpsBattleFieldPush.
struct CorpsBattleEnterReply {
  CorpsBattlePlayerRecord player;
  std::vector<Ref<TaskRecord>> tasks;
  CorpsBattleSideRecord mineAlliance, otherAlliance;
  std::vector<Ref<CorpsBattlePointRecord>> points;
};
struct CorpsBattleEnterRequest {
  static constexpr auto kMessage = "Protocol4205";
  using Reply = CorpsBattleEnterReply;
};

struct CorpsBattleIntelligenceReply {
  std::vector<CorpsBattleNote> view;
  std::vector<BattleReportRecord> report;
  std::vector<LogEntryRecord> logs;
};
struct CorpsBattleIntelligenceRequest {
  static constexpr auto kMessage = "Protocol4206";
  using Reply = CorpsBattleIntelligenceReply;
  int infoType = 0;
};

// Shared by the reward of a task and the settlement of the war.
struct CorpsBattleRewardReply {
  Ref<Award> award;
};
struct CorpsBattleTaskRequest {
  static constexpr auto kMessage = "Protocol4207";
  using Reply = CorpsBattleRewardReply;
  std::int64_t taskId = 0;

  // A list, unlike the single deed of the other requests, because one claim can count as several
  // deeds.
  std::vector<host::Deed> Once() const;
};
struct CorpsBattleSettleRequest {
  static constexpr auto kMessage = "Protocol4218";
  using Reply = CorpsBattleRewardReply;

  host::Deed Once() const { return host::Deed("legion war reward"); }
};

struct CorpsBattleMarchRequest {
  static constexpr auto kMessage = "Protocol4208";
  using Reply = EmptyReply;
  int pointId = 0;

  // The point isn't part of the name, so marches to points 5 and 8 are the same deed. The march
  // back has a name of its own.
  host::Deed Once() const { return host::Deed("legion war march"); }
};
struct CorpsBattleMarchCancelRequest {
  static constexpr auto kMessage = "Protocol4209";
  using Reply = EmptyReply;
  bool back = false;

  host::Deed Once() const { return host::Deed("legion war march back"); }
};

struct CorpsBattleStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol4210";
  using Reply = BattleStartReply;
  int pointId = 0;
  std::int64_t targetId = 0;
};
// Names neither the point nor the opponent, so the server has to know them from the start of the
// battle.
struct CorpsBattleFinishRequest {
  static constexpr auto kMessage = "Protocol4211";
  using Reply = BattleResultReply;
  int starNum = 0;
  double buildDestoryRate = 0;
};

// Which of the two optional fields is present tells setting a mark from cancelling one.
struct CorpsBattleMarkRequest {
  static constexpr auto kMessage = "Protocol4212";
  using Reply = EmptyReply;
  int pointId = 0;
  std::optional<bool> cancel;
  std::optional<MapMarkRecord> mark;
};

struct CorpsBattleMembersRequest {
  static constexpr auto kMessage = "Protocol4213";
  using Reply = CorpsBattleMembersReply;
  int pointId = 0;
};
// The reply is empty, so the garrison itself has to be fetched with CorpsBattleGarrisonRequest.
struct CorpsBattleSendGarrisonRequest {
  static constexpr auto kMessage = "Protocol4214";
  using Reply = EmptyReply;
  int pointId = 0;
  std::vector<std::int64_t> pid;
};
struct CorpsBattleGarrisonRequest {
  static constexpr auto kMessage = "Protocol4215";
  using Reply = CorpsBattleGarrisonReply;
};
struct CorpsBattleBuyRequest {
  static constexpr auto kMessage = "Protocol4216";
  using Reply = EmptyReply;
  std::int64_t count = 0, diamond = 0;

  // Count and price aren't part of the name. That lets OpenBuyMarchWindow ask with an empty
  // request whether any purchase is under way.
  host::Deed Once() const { return host::Deed("legion war action points"); }
};
struct CorpsBattlePointRequest {
  static constexpr auto kMessage = "Protocol4217";
  using Reply = EmptyReply;
  int pointId = 0, action = 0;

  // Actions at points 5 and 8 are separate deeds, but two different actions at point 5 are the
  // same one.
  host::Deed Once() const { return host::Deed("legion war point", pointId); }
};

struct CorpsBattleFieldPush {
  static constexpr auto kMessage = "Protocol24201";
  // Optional, so that a push that says nothing about marches differs from one with an empty map.
  std::optional<std::map<std::int64_t, Ref<CorpsBattleMarchRecord>>> march;
  // Removals need a list of their own, since the map above can only add or replace marches.
  std::optional<std::vector<std::int64_t>> marchDeleted;
  std::map<std::int64_t, CorpsBattleSideRecord> alliance;
  std::map<std::int64_t, CorpsBattlePlayerRecord> player;
  std::map<int, Ref<CorpsBattlePointRecord>> point;
};
// Marks arrive as a difference, new or changed ones apart from removed ones.
struct CorpsBattleMarksPush {
  static constexpr auto kMessage = "Protocol24202";
  std::map<int, MapMarkRecord> updated;
  std::vector<int> removed;
};
// Brings only the number; the timing and the rules of a stage come with CorpsBattleStageReply.
struct CorpsBattleNewStagePush {
  static constexpr auto kMessage = "Protocol24203";
  int stage = 0;
};

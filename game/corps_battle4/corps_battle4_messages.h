// The scrum war's messages (game/corps_battle4/data_corps_battle4.h).
#pragma once

#include "game/battle/battle_loading.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/player/profile.h"
#include "host/net/records.h"

struct Award;

// Also the body of ScrumWarFieldPush. An empty list or an absent player means no change there,
// because the store's update methods return early on them.
struct ScrumWarMapReply {
  std::vector<Ref<ScrumWarAllianceRecord>> alliance;
  std::vector<Ref<ScrumWarPointRecord>> point;
  std::optional<ScrumWarPlayerRecord> player;
};
struct ScrumWarMapRequest {
  static constexpr auto kMessage = "Protocol4700";
  using Reply = ScrumWarMapReply;
  std::int64_t regionId = 0;
};

struct ScrumWarInspectRequest {
  static constexpr auto kMessage = "Protocol4701";
  using Reply = OtherPlayerInfoRecord;
  int pointId = 0;
  std::int64_t regionId = 0;
};

struct ScrumWarStartReply : BattleStartReply {
  int nation = 0;  // of the player who defends the point
};
struct ScrumWarStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol4702";
  using Reply = ScrumWarStartReply;
  int pointId = 0;
  std::optional<std::int64_t> targetId;
  std::map<std::int64_t, std::int64_t> hero;
};

struct ScrumWarOverReply {
  BattleLossRecord response;
  std::int64_t score = 0;
};
struct ScrumWarOverRequest {
  static constexpr auto kMessage = "Protocol4703";
  using Reply = ScrumWarOverReply;
  BattleOutcome request;
};

// RequestUseSkillPoint fills the fields by position. skillId and pointId are both int, so swapping
// their declarations would still compile and send them crossed.
struct ScrumWarSkillRequest {
  static constexpr auto kMessage = "Protocol4704";
  using Reply = EmptyReply;
  std::int64_t regionId = 0;
  int skillId = 0, pointId = 0;
};
struct ScrumWarOccupyRequest {
  static constexpr auto kMessage = "Protocol4705";
  using Reply = EmptyReply;
  int pointId = 0;
  std::int64_t regionId = 0;
};
// The heroes and the side come from the base, which RequestChangeTeam fills through the inner
// braces.
struct ScrumWarTeamRequest : SaveFormationFields {
  static constexpr auto kMessage = "Protocol4706";
  using Reply = EmptyReply;
};
struct ScrumWarApplyRequest {
  static constexpr auto kMessage = "Protocol4708";
  using Reply = EmptyReply;
};

struct ScrumWarRewardReply {
  // A forward declaration of Award is enough for this member; code that describes or books the
  // award includes its header.
  Ref<Award> award;
};
struct ScrumWarTaskRequest {
  static constexpr auto kMessage = "Protocol4709";
  using Reply = ScrumWarRewardReply;
  std::int64_t taskId = 0, regionId = 0;
};
struct ScrumWarResultRewardRequest {
  static constexpr auto kMessage = "Protocol4713";
  using Reply = ScrumWarRewardReply;
  std::int64_t regionId = 0;
};

struct ScrumWarQuitRequest {
  static constexpr auto kMessage = "Protocol4710";
  using Reply = EmptyReply;
};
struct ScrumWarMarkRequest {
  static constexpr auto kMessage = "Protocol4711";
  using Reply = EmptyReply;
  int pointId = 0;
  std::int64_t regionId = 0;
  // RequestUnitFlag sets this to true when it has no mark to send, and leaves it absent when it
  // has one.
  std::optional<bool> cancel;
  std::optional<MapMarkRecord> mark;
};

struct ScrumWarReportReply {
  // Names the one part below that RequestReportLog stores; the other two are ignored.
  std::string type;  // "scrum_war_view", "scrum_war_report" or "scrum_war_log"
  ScrumWarOverviewRecord view;
  std::vector<BattleReportRecord> report;
  std::vector<LogEntryRecord> log;
};
struct ScrumWarReportRequest {
  static constexpr auto kMessage = "Protocol4712";
  using Reply = ScrumWarReportReply;
  // The number of a ScrumWarReportKind: 0, 1 or 2.
  int type = 0;
  std::int64_t memberId = 0;
};

// Inherits the reply's fields but is merged into the store instead of replacing it, so it need
// carry no more than what changed.
struct ScrumWarFieldPush : ScrumWarMapReply {
  static constexpr auto kMessage = "Protocol24700";
};
struct ScrumWarMarksPush {
  static constexpr auto kMessage = "Protocol24701";
  std::map<int, MapMarkRecord> updated;  // by point
  std::vector<int> removed;
};

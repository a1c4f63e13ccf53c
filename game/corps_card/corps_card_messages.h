// The table war's messages (game/corps_card/data_corps_card.h).
#pragma once

#include <optional>

#include "game/battle/battle_loading.h"
#include "game/corps_card/data_corps_card.h"
#include "host/net/records.h"

// As in the other requests here, kMessage names the message and Reply the type its answer is read
// into. EmptyReply means that only the arrival counts.
struct CorpsCardSignUpRequest {
  static constexpr auto kMessage = "Protocol4602";
  using Reply = EmptyReply;
  int operation = 0;
};

// Fields that are optional may be absent, and the store then keeps its old value. The tasks are
// merged by id, whereas upHeroId replaces the stored list, so it has to be complete each time.
struct CorpsCardMapReply {
  std::optional<CorpsCardPlayerState> player;
  std::optional<CorpsCardAllianceRecord> mine, other;
  std::vector<Ref<TaskRecord>> tasks;
  std::vector<std::int64_t> upHeroId;  // all that have fought in this war
};
struct CorpsCardMapRequest {
  static constexpr auto kMessage = "Protocol4605";
  using Reply = CorpsCardMapReply;
};

struct CorpsCardReportRequest {
  static constexpr auto kMessage = "Protocol4606";
  using Reply = CorpsCardReports;
  // A CorpsCardReportKind as a number.
  int infoType = 0;
  // Set for kBattles only; the other kinds leave it out.
  std::optional<std::int64_t> memberId;
};

struct CorpsCardTaskReply {
  Ref<Award> award;
};
struct CorpsCardTaskRequest {
  static constexpr auto kMessage = "Protocol4607";
  using Reply = CorpsCardTaskReply;
  // 0 claims everything that is ready.
  std::int64_t taskId = 0;
};

struct CorpsCardStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol4610";
  using Reply = BattleStartReply;
  int pointId = 0;
  std::int64_t targetId = 0;
  // A copy of the line-up, joinHeroes, taken when the fight starts.
  std::map<std::int64_t, std::int64_t> hero;
};
struct CorpsCardFinishRequest {
  static constexpr auto kMessage = "Protocol4611";
  using Reply = CorpsCardFinishResult;
  BattleOutcome request;
};

// The pushes have no Reply, since they are received and not sent. This one brings both the
// alliances and the points of the boards.
struct CorpsCardBoardPush {
  static constexpr auto kMessage = "Protocol24601";
  std::vector<CorpsCardAllianceRecord> alliance;
  std::vector<Ref<CorpsCardPointRecord>> player;
};
// Without fields: its arrival is the whole message.
struct CorpsCardStatePush {
  static constexpr auto kMessage = "Protocol24602";
};

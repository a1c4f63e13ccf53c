// The requests of the air command (game/air_command/data_air_command.h).
#pragma once

#include <map>
#include <optional>

#include "game/air_command/data_air_command.h"

// Answers both the full fetch and the quick reward. Only the latter's handler reads the award and
// the costs.
struct AirCommandReply {
  // When empty, the held record stays.
  std::optional<AirCommandRecord> airCmd;
  Ref<Award> award;
  std::map<std::int64_t, std::int64_t> costItems;
};
struct AirCommandInfoRequest {
  static constexpr auto kMessage = "Protocol3610";
  using Reply = AirCommandReply;
};

// An empty task leaves the part's held state unchanged.
struct AirPartBuildReply {
  std::optional<AirCommandTask> task;
};
struct AirPartBuildRequest {
  static constexpr auto kMessage = "Protocol3611";
  using Reply = AirPartBuildReply;
  std::int64_t taskId = 0;
};

struct AirPartRewardReply {
  Ref<Award> award;
};
struct AirPartRewardRequest {
  static constexpr auto kMessage = "Protocol3612";
  using Reply = AirPartRewardReply;
  std::int64_t taskId = 0;
};

// Names no part; the answer brings the costs to book.
struct AirQuickRewardRequest {
  static constexpr auto kMessage = "Protocol3613";
  using Reply = AirCommandReply;
};

// The requests and the push of the radar (game/radar/data_radar.h).
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/items/award.h"
#include "game/radar/data_radar.h"

struct RadarInfoReply {
  int code = 0;  // 0: the player is on the map, and the radar shows what it finds there
  Ref<RadarRecord> radar;
  std::optional<TilePoint> selfPoint;
  std::vector<Ref<RadarUnitDetails>> unitDetails;
};
struct RadarInfoRequest {
  static constexpr auto kMessage = "Protocol3620";
  using Reply = RadarInfoReply;
};

struct RadarTaskReply {
  std::vector<Ref<RadarTaskRecord>> task;  // as it is now
};
struct RadarGotoTaskRequest {
  static constexpr auto kMessage = "Protocol3621";
  using Reply = RadarTaskReply;
  std::int64_t taskId = 0;
};
struct RadarStartTaskRequest {
  static constexpr auto kMessage = "Protocol3622";
  using Reply = RadarTaskReply;
  std::int64_t taskId = 0;
};

struct RadarRewardReply {
  Ref<RadarRecord> radar;
  Ref<Award> award;
};
struct RadarRewardRequest {
  static constexpr auto kMessage = "Protocol3623";
  using Reply = RadarRewardReply;
  std::int64_t taskId = 0;
};

struct RadarTaskPush {
  static constexpr auto kMessage = "Protocol13651";
  std::vector<Ref<RadarTaskRecord>> task;  // those that have changed
};

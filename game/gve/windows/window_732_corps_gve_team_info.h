#pragma once

#include <cstdint>

inline constexpr int kRallyCreateWindow = 731;  // takes the same as 732

// The windows of a rally are opened for a plant's point, or for the rally itself.
struct RallyTeamParam {
  static constexpr int kWindow = 732;
  std::int64_t key = 0;  // the point
  std::int64_t rallyId = 0;
};

// What is left until a time from the server. That may be any number, so the result is bounded, with room to round it.
#pragma once

#include <algorithm>
#include <cstdint>

#include "game/common/server_timing.h"

inline std::int64_t GetTimeLeft(std::int64_t end, std::int64_t now) {
  constexpr std::int64_t kFarthest = 1'000'000'000'000'000'000;
  return std::clamp(end, -kFarthest, kFarthest) - now;
}

inline std::int64_t SecondsUntil(std::int64_t end) { return GetTimeLeft(end, ServerSeconds()); }
inline std::int64_t MillisecondsUntil(std::int64_t end) { return GetTimeLeft(end, ServerMilliseconds()); }

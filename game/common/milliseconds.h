#pragma once

#include <algorithm>
#include <cstdint>

// Seconds from the server, which may be any number. Differences between the results never overflow.
inline std::int64_t ToMilliseconds(std::int64_t seconds) {
  constexpr std::int64_t kFarthest = 1'000'000'000'000'000;
  return std::clamp(seconds, -kFarthest, kFarthest) * 1000;
}

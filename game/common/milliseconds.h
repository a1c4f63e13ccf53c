#pragma once

#include <algorithm>
#include <cstdint>

// Seconds as the server tells them, which may be any number. The result always leaves room for a difference.
inline std::int64_t ToMilliseconds(std::int64_t seconds) {
  constexpr std::int64_t kFarthest = 1'000'000'000'000'000;
  return std::clamp(seconds, -kFarthest, kFarthest) * 1000;
}

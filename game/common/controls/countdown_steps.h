// Countdowns that go by steps of a second, from what the server has told last. A late frame counts as one step. But a
// device that has slept must not come back to old goods, shields or prices.
#pragma once

#include <cstdint>

#include "game/common/server_timing.h"

// How many seconds have passed since the last step (in ms; 0: there was none).
inline std::int64_t CountSteps(std::int64_t steppedAt) {
  constexpr std::int64_t kSleep = kMinute * kMs;
  const std::int64_t passed = ServerMilliseconds() - steppedAt;
  return steppedAt > 0 && passed > kSleep ? passed / kMs : 1;
}

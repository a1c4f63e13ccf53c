/*
 * Reads the server's clock, measures from and to moments on it, and works out when a ServerTiming
 * ends. Moments and durations from the server may be any number, so they are clamped before they
 * become results. The bounds are 1e15 seconds or 1e18 milliseconds; a difference of two such
 * values is at most 2e18, which fits in 64 bits.
 */
#include "game/common/server_timing.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "host/platform.h"

namespace {
constexpr double kFarthest = 1e15;  // seconds
}  // namespace

std::int64_t ServerSeconds() { return GameNetRequest.getServerTime() / 1000; }
double ExactServerSeconds() { return static_cast<double>(GameNetRequest.getServerTime()) / 1000; }
std::int64_t ServerMilliseconds() { return GameNetRequest.getServerTime(); }

std::int64_t SecondsSince(std::int64_t moment) { return std::abs(ServerSeconds() - moment); }
std::int64_t MillisecondsSince(std::int64_t moment) { return std::abs(ServerMilliseconds() - moment); }

// Both times must be in the same unit. The end is clamped before the subtraction, which could
// overflow otherwise. A time that has passed gives a negative result.
std::int64_t GetTimeLeft(std::int64_t end, std::int64_t now) {
  constexpr std::int64_t kFarthestEnd = 1'000'000'000'000'000'000;
  return std::clamp(end, -kFarthestEnd, kFarthestEnd) - now;
}
std::int64_t SecondsUntil(std::int64_t end) { return GetTimeLeft(end, ServerSeconds()); }
std::int64_t MillisecondsUntil(std::int64_t end) { return GetTimeLeft(end, ServerMilliseconds()); }

std::int64_t ToMilliseconds(std::int64_t seconds) {
  constexpr auto kFarthestSecond = static_cast<std::int64_t>(kFarthest);
  return std::clamp(seconds, -kFarthestSecond, kFarthestSecond) * 1000;
}

std::int64_t ToWholeSeconds(double seconds) {
  // clamp would let NaN through, and converting it to an integer is undefined.
  if (std::isnan(seconds)) return 0;
  return static_cast<std::int64_t>(std::clamp(std::floor(seconds), -kFarthest, kFarthest));
}

// The start is in milliseconds and the duration in seconds: 5000 and 10 end at second 15.
double ServerTiming::EndTime() const {
  return IsEndless() ? kFarthest : static_cast<double>(startTime) / 1000 + static_cast<double>(duration);
}

std::int64_t ServerTiming::EndMillisecond() const {
  constexpr double kFarthestMs = kFarthest * 1000;
  if (IsEndless()) return static_cast<std::int64_t>(kFarthestMs);
  // Calculated in double, where a huge duration can't overflow; the clamp then makes the result
  // fit the integer.
  const double end = static_cast<double>(startTime) + static_cast<double>(duration) * 1000;
  return static_cast<std::int64_t>(std::clamp(end, -kFarthestMs, kFarthestMs));
}

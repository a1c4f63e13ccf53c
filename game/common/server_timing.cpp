#include "game/common/server_timing.h"

#include <algorithm>
#include <cmath>

#include "host/platform.h"

namespace {
constexpr double kFarthest = 1e15;  // seconds
}  // namespace

std::int64_t ServerSeconds() { return GameNetRequest.getServerTime() / 1000; }
double ExactServerSeconds() { return static_cast<double>(GameNetRequest.getServerTime()) / 1000; }
std::int64_t ServerMilliseconds() { return GameNetRequest.getServerTime(); }

std::int64_t ToWholeSeconds(double seconds) {
  if (std::isnan(seconds)) return 0;
  return static_cast<std::int64_t>(std::clamp(std::floor(seconds), -kFarthest, kFarthest));
}

double ServerTiming::EndTime() const {
  return IsEndless() ? kFarthest : static_cast<double>(startTime) / 1000 + static_cast<double>(duration);
}

std::int64_t ServerTiming::EndMillisecond() const {
  constexpr double kFarthestMs = kFarthest * 1000;
  if (IsEndless()) return static_cast<std::int64_t>(kFarthestMs);
  const double end = static_cast<double>(startTime) + static_cast<double>(duration) * 1000;
  return static_cast<std::int64_t>(std::clamp(end, -kFarthestMs, kFarthestMs));
}

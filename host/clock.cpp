#include "host/clock.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ctime>

namespace host {

Clocks clocks;

double Clocks::Step(double seconds) {
  constexpr double kLongestFrame = 1;
  const double delta = std::min(seconds, kLongestFrame);
  // Derived from the frame time, so that many small steps don't lose milliseconds.
  const auto before = std::llround(frameTime * 1000);
  frameTime += delta;
  serverTime += std::llround(frameTime * 1000) - before + std::llround((seconds - delta) * 1000);
  deviceTime += seconds;
  return delta;
}

void SetTimeZone(const std::string& zone) {
  setenv("TZ", zone.c_str(), 1);
  tzset();
}

}  // namespace host

#include "host/clock.h"

#include <cmath>
#include <cstdlib>
#include <ctime>

namespace host {

Clocks clocks;

void Clocks::Step(double seconds) {
  // Derived from the frame time, so that many small steps don't lose milliseconds.
  const auto before = std::llround(frameTime * 1000);
  frameTime += seconds;
  serverTime += std::llround(frameTime * 1000) - before;
  deviceTime += seconds;
}

void SetTimeZone(const std::string& zone) {
  setenv("TZ", zone.c_str(), 1);
  tzset();
}

}  // namespace host

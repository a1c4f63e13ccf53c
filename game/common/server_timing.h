// How the server tells a period: when it starts, and how long it lasts.
#pragma once

#include <cstdint>

struct ServerTiming {
  std::int64_t startTime = 0;  // ms
  std::int64_t duration = 0;   // seconds; -1: without end

  double EndTime() const { return startTime / 1000.0 + duration; }  // seconds
};

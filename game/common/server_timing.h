// The server's clock, and how the server describes a period: when it starts, and how long it lasts.
#pragma once

#include <cstdint>

std::int64_t ServerSeconds();  // whole ones
double ExactServerSeconds();   // with their fraction
std::int64_t ServerMilliseconds();

// Rounds down. The server may say anything, so the result always leaves room for differences and for milliseconds.
std::int64_t ToWholeSeconds(double seconds);

struct ServerTiming {
  std::int64_t startTime = 0;  // ms
  std::int64_t duration = 0;   // seconds; -1: without end

  bool IsEndless() const { return duration == -1; }
  // Without end, the farthest time.
  double EndTime() const;  // seconds
  std::int64_t EndSecond() const { return ToWholeSeconds(EndTime()); }
  std::int64_t EndMillisecond() const;
};

// The server's clock, and how the server describes a period: when it starts, and how long it lasts.
#pragma once

#include <cstdint>

// Units of time in seconds; with kMs in milliseconds: 8 * kHour * kMs.
inline constexpr std::int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour, kWeek = 7 * kDay;
inline constexpr std::int64_t kMs = 1'000;

std::int64_t ServerSeconds();  // whole ones
double ExactServerSeconds();   // with their fraction
std::int64_t ServerMilliseconds();

// What waits since the last time. The clock may be set back meanwhile: that counts as time, too, or everything would
// stand still until it has caught up.
std::int64_t SecondsSince(std::int64_t moment);
std::int64_t MillisecondsSince(std::int64_t moment);

// What is left until a time from the server. That may be any number, so the result is bounded, with room to round it.
std::int64_t GetTimeLeft(std::int64_t end, std::int64_t now);
std::int64_t SecondsUntil(std::int64_t end);
std::int64_t MillisecondsUntil(std::int64_t end);

// Seconds from the server, which may be any number. Differences between the results never overflow.
std::int64_t ToMilliseconds(std::int64_t seconds);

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

// Four clocks, each of which can be set on its own: the server's time (GameNetRequest.getServerTime), the frame time,
// the processor time that per-frame budgets spend, and the device's calendar with its time zone.
//
// None of them follows real time: they move when frames are stepped, the processor time when it is read. So the same
// steps give the same result.
#pragma once

#include <cstdint>
#include <string>

namespace host {

struct Clocks {
  std::int64_t serverTime = 1'767'225'600'000;  // ms since the epoch, UTC
  double frameTime = 0;                         // seconds since the boot, without those in the background
  std::int64_t processorTime = 0;               // µs; moves only when a test moves it, or by processorTick
  std::int64_t processorTick = 0;               // µs that pass each time the processor time is read
  double deviceTime = 1'767'225'600;            // seconds since the epoch

  // Returns what it adds to the frame time. That stands still in the background, so that timers, animations, battles
  // and requests go on where they were.
  double Step(double seconds);
  std::int64_t ProcessorTime();
};

extern Clocks clocks;

// The device's time zone in the form "CET-1CEST,M3.5.0,M10.5.0/3" (POSIX), daylight saving included. The C library's
// local time functions follow it.
void SetTimeZone(const std::string& zone);

}  // namespace host

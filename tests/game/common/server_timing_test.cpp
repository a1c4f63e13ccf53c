/*
 * Checks how a start in milliseconds and a duration in seconds become an end, and how extreme
 * values and NaN are brought into a range that later arithmetic can bear.
 */
#include "game/common/server_timing.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace {

constexpr auto kMost = std::numeric_limits<std::int64_t>::max();
constexpr auto kLeast = std::numeric_limits<std::int64_t>::min();

TEST(ServerTiming, EndsInWholeSeconds) {
  const ServerTiming timing{.startTime = 1'700'000'000'999, .duration = 60};
  // The start's 999 milliseconds are cut off, not rounded up: 1,700,000,000 + 60. The end in
  // milliseconds keeps them.
  EXPECT_EQ(timing.EndSecond(), 1'700'000'060);
  EXPECT_EQ(timing.EndMillisecond(), 1'700'000'060'999);
  // Rounding goes towards minus infinity; a plain cast would give 0.
  EXPECT_EQ(ToWholeSeconds(-0.5), -1);
}

// Windows take the present time from an end, and make milliseconds of what is left.
TEST(ServerTiming, WhateverTheServerSaysLeavesRoomForADifference) {
  for (const ServerTiming& timing : {ServerTiming{0, kMost}, ServerTiming{kMost, kMost}}) {
    EXPECT_GT(timing.EndSecond(), ServerSeconds());
    // The bound is divided by 1000 because a difference in seconds may later be multiplied by
    // 1000.
    EXPECT_LT(timing.EndSecond(), kMost / 1000 - ServerSeconds());
    EXPECT_LT(timing.EndMillisecond(), kMost - ServerMilliseconds());
  }
  for (const ServerTiming& timing : {ServerTiming{0, kLeast}, ServerTiming{kLeast, kLeast}}) {
    EXPECT_GT(timing.EndSecond(), kLeast / 1000 + ServerSeconds());
    EXPECT_GT(timing.EndMillisecond(), kLeast + ServerMilliseconds());
  }
  EXPECT_EQ(ToWholeSeconds(std::nan("")), 0);
}

TEST(ServerTiming, TheFarthestTimesAreStillPastAndToCome) {
  for (const auto until : {SecondsUntil, MillisecondsUntil}) {
    EXPECT_LT(until(kLeast), 0);
    EXPECT_GT(until(kMost) + 999, 0);  // rounded up
  }
}

}  // namespace

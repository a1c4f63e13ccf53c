/*
 * Checks that rounding ignores the tiny errors of floating-point products, and that counts made
 * from doubles stay well inside the 64-bit range.
 */
#include "game/common/rounding.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

TEST(Rounding, WholeNumbersStayWhole) {
  EXPECT_EQ(RoundUp(100 * 1.1), 110);     // 110.00000000000001
  EXPECT_EQ(RoundDown(1.15 * 100), 115);  // 114.99999999999999
  for (int percent = 0; percent <= 100; ++percent) {
    EXPECT_EQ(PercentDown(percent / 100.0), percent);
    EXPECT_EQ(PercentUp(percent / 100.0), percent);
  }
  // 99.999999 is too far from 100 to pass for such an error, so it goes down to 99.
  EXPECT_EQ(PercentDown(0.99999999), 99);
  EXPECT_EQ(PercentUp(0.00000001), 1);
}

TEST(Rounding, ACountLeavesRoomToCountOn) {
  constexpr double kEndless = std::numeric_limits<double>::infinity();
  constexpr std::int64_t kMost = std::numeric_limits<std::int64_t>::max();
  EXPECT_EQ(ToCount(2.05 * 60), 123);
  EXPECT_EQ(ToCount(-0.5), -1);
  EXPECT_EQ(ToCount(std::numeric_limits<double>::quiet_NaN()), 0);
  // 9.2e18 still fits into 64 bits, but like infinity it must be held below half the maximum, so
  // that two counts can be added without overflow.
  for (const double endless : {kEndless, 9.2e18}) {
    EXPECT_LT(ToCount(endless), kMost / 2);
    EXPECT_GT(ToCount(-endless), -kMost / 2);
  }
}

}  // namespace

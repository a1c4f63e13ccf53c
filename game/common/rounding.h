// Rounds without the tiny errors of floating point: 7 % of 100 goes up to 7, not 8; 1.4 - 0.4 goes down to 1, not 0.
//
// To find how often one whole number goes into another, use std::floor, which is exact; RoundDown would find 1e7 three
// times in 29'999'999.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

inline constexpr double kRoundingError = 1e-6;

inline double RoundUp(double value) { return std::ceil(value - kRoundingError); }
inline double RoundDown(double value) { return std::floor(value + kRoundingError); }

// Rounds down. The number may come from anything, so the result is kept small enough to calculate with safely.
inline std::int64_t ToCount(double value) {
  constexpr double kMost = 1e18;
  return std::isnan(value) ? 0 : static_cast<std::int64_t>(std::clamp(RoundDown(value), -kMost, kMost));
}

// A share of 1 in whole percent: 0.29 is 29 %, not a little less. Of a billion hit points a single one still counts.
inline constexpr double kPercentError = 1e-9;

inline double PercentUp(double share) { return std::ceil(share * 100 - kPercentError); }
inline double PercentDown(double share) { return std::floor(share * 100 + kPercentError); }

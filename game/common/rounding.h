// Whole numbers without what floating point adds or takes away: 7 % of 100 isn't 8, and 1.4 is 1 more than 0.4.
#pragma once

#include <cmath>

inline constexpr double kRoundingError = 1e-6;

inline double RoundUp(double value) { return std::ceil(value - kRoundingError); }
inline double RoundDown(double value) { return std::floor(value + kRoundingError); }

// std::from_chars for doubles, which the standard libraries of phones lack. Only what is finite is a number: so neither
// "infantry" begins with one nor "nano".
#pragma once

#include <fast_float/fast_float.h>

#include <charconv>
#include <cmath>

namespace host {

inline std::from_chars_result ParseDouble(const char* start, const char* stop, double& number) {
  double read = 0;
  const auto [end, error] = fast_float::from_chars(start, stop, read);
  if (error != std::errc() || !std::isfinite(read)) return {start, std::errc::invalid_argument};
  number = read;
  return {end, std::errc()};
}

}  // namespace host

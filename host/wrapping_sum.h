// The sum of two 64-bit numbers from outside, which may be anything: one that is too large wraps.
#pragma once

#include <cstdint>

inline std::int64_t WrappingSum(std::int64_t first, std::int64_t second) {
  return static_cast<std::int64_t>(static_cast<std::uint64_t>(first) + static_cast<std::uint64_t>(second));
}

// Sorting from the largest down.
#pragma once

#include <type_traits>

// A key that orders numbers the other way round, whatever they are: the smallest integer has no negative.
template <class Number> constexpr auto Descending(Number number) {
  static_assert(std::is_arithmetic_v<Number>);
  if constexpr (std::is_integral_v<Number> && !std::is_same_v<Number, bool>) {
    return ~number;
  } else {
    return -number;
  }
}

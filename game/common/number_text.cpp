#include <fmt/format.h>

#include <cmath>

#include "game/common/localization.h"

std::string ToText(double number) {
  // Large amounts are written out, too: no "1e+15".
  const bool isWhole = std::abs(number) < 9e18 && number == std::trunc(number);
  return isWhole ? ToText(static_cast<std::int64_t>(number)) : fmt::format("{:.14g}", number);
}

std::string ToText(std::int64_t number) { return std::to_string(number); }

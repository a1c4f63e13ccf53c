/*
 * Prices a healing time in diamonds and in medical kits, each at the rate in its own config row.
 */
#include "game/slg/heal_cost.h"

#include <cmath>

#include "game/slg/slg_config.h"

SLGHealCost GetSLGHealCost(double seconds) {
  constexpr std::int64_t kSecondsPerDiamond = 304, kSecondsPerKit = 305;
  const auto cost = [seconds](std::int64_t row) {
    const double each = GetSLGCfgNumberById(row);
    // A started unit is charged in full: 301 seconds at 300 each cost 2. The check keeps a zero
    // rate from being divided by.
    return each > 0 ? static_cast<std::int64_t>(std::ceil(seconds / each)) : 0;
  };
  return {.diamonds = cost(kSecondsPerDiamond), .medicalKits = cost(kSecondsPerKit)};
}

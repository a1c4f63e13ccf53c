// What it costs to heal at once: the wounded heroes of a troop, and elite armies.
#pragma once

#include <cstdint>

inline constexpr std::int64_t kMedicalKit = 140640001;  // the item

struct SLGHealCost {
  std::int64_t diamonds = 0, medicalKits = 0;  // either of them pays
};
SLGHealCost GetSLGHealCost(double seconds);  // for the time that is left

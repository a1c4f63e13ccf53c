/*
 * Turns a building's type into a skin name and its destruction into percent text.
 */
#include "game/corps_battle4/windows/building_kinds.h"

#include <array>
#include <cmath>
#include <cstdio>

#include "host/config_table.h"

const char* GetScrumBuildingSkin(const ConfigRow& building) {
  switch (building.intValue("type")) {
    case kScrumCamp: return "camp";
    case kScrumResource: return "resource";
    case kScrumFactory: return "factory";
    // Covers the headquarters and unknown types.
    default: return "hq";
  }
}

std::string FormatDestruction(double destroy) {
  std::array<char, 32> text;
  // Cutting off before printing keeps 0.99999 at "99.99"; plain rounding would show "100.00" too
  // early.
  std::snprintf(text.data(), text.size(), "%.2f", std::floor(destroy * 10'000) / 100);
  return text.data();
}

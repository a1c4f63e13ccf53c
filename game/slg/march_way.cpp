/*
 * Measures a march's route as the sum of the straight legs between its points.
 */
#include "game/slg/march_way.h"

#include <cmath>

#include "game/slg/slg_records.h"

double GetTileDistance(const TilePoint& from, const TilePoint& to) {
  return std::hypot(static_cast<double>(to.x) - from.x, static_cast<double>(to.y) - from.y);
}

double GetMarchLength(const SLGMarchData& march) {
  double length = 0;
  // Starts at the second point, so a route with fewer than two has length 0. From (0,0) to (3,4)
  // is 5 tiles, or 2500 units.
  for (std::size_t index = 1; index < march.line.size(); ++index) {
    length += GetTileDistance(march.line[index - 1], march.line[index]) * kUnitsOfATile;
  }
  return length;
}

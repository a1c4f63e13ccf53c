#include "game/slg/march_way.h"

#include <cmath>

#include "game/slg/slg_records.h"

double GetMarchLength(const SLGMarchData& march) {
  double length = 0;
  for (std::size_t index = 1; index < march.line.size(); ++index) {
    const TilePoint &from = march.line[index - 1], &to = march.line[index];
    length += std::hypot(to.x - from.x, to.y - from.y) * kUnitsOfATile;
  }
  return length;
}

#include "game/common/points.h"

#include <cmath>
#include <numbers>

#include "game/common/stringutils.h"

namespace {

double SlopeOf(double rise, double run) { return std::atan(rise / run) * 180 / std::numbers::pi; }

}  // namespace

Point ReadPoint(std::string_view text) {
  const auto parts = split(text, ",");
  return {ToNumber(parts[0]).value_or(0), parts.size() > 1 ? ToNumber(parts[1]).value_or(0) : 0};
}

double GetTwoPointDistance(const Point& p1, const Point& p2) { return std::hypot(p2.x - p1.x, p2.y - p1.y); }
double GetAngleByPos(const Point& p1, const Point& p2) { return SlopeOf(p2.y - p1.y, p2.x - p1.x); }
double GetAngleByPos2(const Point& p1, const Point& p2) { return SlopeOf(p2.x - p1.x, p2.y - p1.y); }

double ConvertAngle(double angle, const Point& startPos, const Point& endPos) {
  if (endPos.x < startPos.x) return angle + 180;
  return endPos.y < startPos.y ? angle + 360 : angle;
}

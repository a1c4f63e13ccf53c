/*
 * Computes distances, angles and steps between points, and reads a point from text. SlopeOf covers
 * just half a circle, because a quotient loses the signs of its two parts. ConvertAngle,
 * ConvertAngle360 and GetTwoPointDisPos therefore compare the coordinates once more to recover the
 * direction.
 */
#include "game/common/points.h"

#include <cmath>
#include <numbers>

#include "game/common/stringutils.h"

namespace {

// Vertical lines need no case of their own: dividing by a run of 0 gives an infinity, and its
// arctangent is 90 or -90 degrees.
double SlopeOf(double rise, double run) { return std::atan(rise / run) * 180 / std::numbers::pi; }

}  // namespace

Point ReadPoint(std::string_view text) {
  // split returns at least one field, even for an empty text, so parts[0] exists.
  const auto parts = split(text, ",");
  return {ToNumber(parts[0]).value_or(0), parts.size() > 1 ? ToNumber(parts[1]).value_or(0) : 0};
}

double GetTwoPointDistance(const Point& p1, const Point& p2) { return std::hypot(p2.x - p1.x, p2.y - p1.y); }
double GetAngleByPos(const Point& p1, const Point& p2) { return SlopeOf(p2.y - p1.y, p2.x - p1.x); }
double GetAngleByPos2(const Point& p1, const Point& p2) { return SlopeOf(p2.x - p1.x, p2.y - p1.y); }

// From (0, 0), both (-1, 1) and (1, -1) have the slope -45; they become 135 and 315.
double ConvertAngle(double angle, const Point& startPos, const Point& endPos) {
  if (endPos.x < startPos.x) return angle + 180;
  return endPos.y < startPos.y ? angle + 360 : angle;
}

// The slope against the y axis is reduced to its size, and the quadrant decides how it counts: (0,
// 0) to (1, -1) gives 45, then 180 - 45 = 135.
double ConvertAngle360(const Point& startPos, const Point& endPos) {
  const double angle = std::abs(GetAngleByPos2(startPos, endPos));
  const bool isAbove = endPos.y > startPos.y;
  if (endPos.x > startPos.x) return isAbove ? angle : 180 - angle;
  return isAbove ? 360 - angle : 180 + angle;
}

Point GetTwoPointDisPos(const Point& startPos, const Point& endPos, double distance) {
  if (startPos == endPos) return startPos;  // there is no direction
  const double slope = GetAngleByPos(startPos, endPos) * std::numbers::pi / 180;
  // The signs of cosine and sine follow the slope, not the direction, so they are dropped and set
  // anew. From (0, 0) to (-3, 4) with distance 5, the parts 3 and -4 become -3 and 4.
  const auto step = [](double start, double end, double length) {
    return std::floor(start) > std::floor(end) ? -std::abs(length) : std::abs(length);
  };
  return {startPos.x + step(startPos.x, endPos.x, distance * std::cos(slope)),
          startPos.y + step(startPos.y, endPos.y, distance * std::sin(slope))};
}

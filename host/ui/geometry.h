// Points, sizes and rectangles. The origin is at the lower left and y grows upwards.
#pragma once

struct Point {
  double x = 0, y = 0;
  friend bool operator==(const Point&, const Point&) = default;
};

// A place in a game's own space, in which y is the height.
struct LogicPoint {
  double x = 0, y = 0, z = 0;
  friend bool operator==(const LogicPoint&, const LogicPoint&) = default;
};

struct Size {
  double width = 0, height = 0;
  friend bool operator==(const Size&, const Size&) = default;
};

struct Rect {
  double x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const Rect&, const Rect&) = default;
};

namespace RectUtils {
// Edges count as inside; a rectangle without size contains nothing.
inline bool containsPoint(const Rect& rect, const Point& point) {
  return rect.width > 0 && rect.height > 0 && point.x >= rect.x && point.x <= rect.x + rect.width &&
         point.y >= rect.y && point.y <= rect.y + rect.height;
}
}  // namespace RectUtils

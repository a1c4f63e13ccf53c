// Distances and directions between points.
#pragma once

#include <string_view>

#include "host/ui/geometry.h"

Point ReadPoint(std::string_view text);  // "12,-3"; 0 for what is missing

double GetTwoPointDistance(const Point& p1, const Point& p2);

// The slope of a line in degrees, from -90 to 90, against the x axis or the y axis. Opposite directions give the same
// result; equal points give NaN.
double GetAngleByPos(const Point& p1, const Point& p2);
double GetAngleByPos2(const Point& p1, const Point& p2);

// Makes a direction of the angle that GetAngleByPos gives for the two points: from 0 up to 360, counter-clockwise from
// the x axis.
double ConvertAngle(double angle, const Point& startPos, const Point& endPos);

// A bearing in degrees, clockwise from the y axis: right is 90, down 180, left 270, and straight up 360.
double ConvertAngle360(const Point& startPos, const Point& endPos);
// The point at this distance from the start, towards the end. Coordinates are compared as whole numbers: between equal
// ones the step is positive.
Point GetTwoPointDisPos(const Point& startPos, const Point& endPos, double distance);

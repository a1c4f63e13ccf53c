// The way of a march, in the units of its speed. The client draws it, and the server times it.
#pragma once

struct SLGMarchData;
struct TilePoint;

constexpr double kUnitsOfATile = 500;

double GetTileDistance(const TilePoint& from, const TilePoint& to);  // in tiles
double GetMarchLength(const SLGMarchData& march);                    // of its whole route

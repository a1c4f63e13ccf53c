// The way of a march, in the units in which its speed is told. The client draws it, and the server times it.
#pragma once

struct SLGMarchData;

constexpr double kUnitsOfATile = 500;

double GetMarchLength(const SLGMarchData& march);  // of its whole route

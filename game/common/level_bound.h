// Bounds on numbers that may be anything, since they come from the server or a table.
#pragma once

#include <algorithm>
#include <optional>
#include <string>

inline constexpr int kMostLevels = 1'000'000;

// A level, stage, star or small count. The result can always be incremented safely.
inline int BoundLevel(int level) { return std::clamp(level, 0, kMostLevels); }

// The same from a table's cell, which the console names when it holds something else.
int ReadLevel(const std::string& cell);
// For other bounds, or one number of several in a cell.
double BoundCell(std::optional<double> number, int least, int most, const std::string& cell);

#pragma once

#include <algorithm>

// A level, stage, star or small count from the server or a table, which may hold anything. The result can always be
// incremented safely.
inline int BoundLevel(double level) { return static_cast<int>(std::clamp(level, 0.0, 1e6)); }

#pragma once

#include <algorithm>

// A level, stage, star or small count as the server tells it, which may be anything. The result always leaves room to
// count on.
inline int BoundLevel(int level) { return std::clamp(level, 0, 1'000'000); }

#pragma once

#include <algorithm>

// A level, stage, star or small count from the server, which may send anything. The result can always be incremented
// safely.
inline int BoundLevel(int level) { return std::clamp(level, 0, 1'000'000); }

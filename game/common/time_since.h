// For what waits since the last time. The server's clock may be set back meanwhile: that counts as time, too, or
// everything would stand still until it has caught up.
#pragma once

#include <cstdint>
#include <cstdlib>

#include "game/common/server_timing.h"

inline std::int64_t SecondsSince(std::int64_t moment) { return std::abs(ServerSeconds() - moment); }
inline std::int64_t MillisecondsSince(std::int64_t moment) { return std::abs(ServerMilliseconds() - moment); }

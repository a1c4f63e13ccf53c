// Window 735, the map of a rally.
#pragma once

#include <cstdint>

struct RallyMapParam {
  std::int64_t rallyId = 0;
};

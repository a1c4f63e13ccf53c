// Window 735, the map of a rally.
#pragma once

#include <cstdint>

struct RallyMapParam {
  static constexpr int kWindow = 735;
  std::int64_t rallyId = 0;
};

// Window 733, the troops that each member of a rally fights with.
#pragma once

#include <cstdint>

struct RallyMemberParam {
  static constexpr int kWindow = 733;
  std::int64_t rallyId = 0;
};

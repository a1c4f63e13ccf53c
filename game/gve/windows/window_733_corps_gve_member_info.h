// Window 733, with what each member of a rally fights.
#pragma once

#include <cstdint>

struct RallyMemberParam {
  static constexpr int kWindow = 733;
  std::int64_t rallyId = 0;
};

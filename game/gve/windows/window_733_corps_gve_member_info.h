// Window 733, with what each member of a rally fights.
#pragma once

#include <cstdint>

struct RallyMemberParam {
  std::int64_t rallyId = 0;
};

// Window 1013 holds the gifts of the capital war, which are the king's to claim or to hand out.
#pragma once

#include <cstdint>

struct CapitalGiftsParam {
  std::int64_t actId = 0;  // the activity
};

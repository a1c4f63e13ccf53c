// Window 1013 holds the gifts of the capital war, which are the king's to claim or to hand out.
#pragma once

#include <cstdint>

// For whoever has renewed the activity's record: the window shows what is left now.
namespace EVENT_TYPE {
inline constexpr int e_event_type_capital_update_reward = 10300;
}

struct CapitalGiftsParam {
  std::int64_t actId = 0;  // the activity
};

// Window 1013 holds the gifts of the capital war, which are the king's to claim or to hand out.
#pragma once

#include <cstdint>

struct CapitalGiftsParam {
  static constexpr int kWindow = 1013;
  std::int64_t actId = 0;  // the activity
};

// Requests what is left of the gifts. The window shows it on e_event_type_capital_update_reward.
void RenewCapitalGifts(std::int64_t actId);

// Window 301, which shortens a running timer with items, diamonds or an advert.
#pragma once

#include <cstdint>

struct SpeedupWindowParam {
  static constexpr int kWindow = 301;
  std::int64_t id = 0;  // the building; what runs there decides which items fit. -1 for a symbiosis slot
  // For the cool-down of a symbiosis slot only.
  int speedupType = 0;  // 5
  int symbiosisSlot = 0;
};

// The windows of the alliance's resource war: 650 what its members get for taking part, 651 who has booked a place, 652
// how hard it is to be. The leader chooses there, and in 653 the hour at which it starts.
#pragma once

#include <cstdint>

#include "host/ref.h"

struct ResourceWarRecord;

struct ResourceWarParam {
  Ref<ResourceWarRecord> actData;
  std::int64_t actId = 0;
};

struct ResourceWarTimeParam {
  static constexpr int kWindow = 653;
  std::int64_t actId = 0;
  int difficulty = 0;
};

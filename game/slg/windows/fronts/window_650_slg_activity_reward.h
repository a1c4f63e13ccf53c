// The windows of the alliance's resource war: 650 shows what members get for taking part, 651 who has booked a place.
// In 652 the leader chooses how hard it will be, and in 653 the hour at which it starts.
#pragma once

#include <cstdint>

#include "host/ref.h"

struct ResourceWarRecord;

inline constexpr int kResourceWarRewardWindow = 650, kResourceWarMembersWindow = 651, kResourceWarStartWindow = 652;

struct ResourceWarParam {
  Ref<ResourceWarRecord> actData;
  std::int64_t actId = 0;
};

struct ResourceWarTimeParam {
  static constexpr int kWindow = 653;
  std::int64_t actId = 0;
  int difficulty = 0;
};

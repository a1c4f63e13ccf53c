// Window 1120 shows what there is to earn on the northern battlefield, and how far the alliance's players have come.
#pragma once

#include "host/ref.h"

struct ActivityRecord;

struct NorthRewardParam {
  static constexpr int kWindow = 1120;
  Ref<ActivityRecord> actData;
};

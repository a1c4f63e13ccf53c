// Window 1120 shows what there is to earn on the northern battlefield, and how far the alliance's players have come.
#pragma once

#include "host/ref.h"

struct ActivityRecord;

struct NorthRewardParam {
  Ref<ActivityRecord> actData;
};

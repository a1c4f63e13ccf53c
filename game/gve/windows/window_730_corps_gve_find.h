// Window 730 tells of a new plant.
#pragma once

#include "game/gve/data_gve.h"

struct RallyFindParam {
  Ref<TRBGvePoint> rallyPointData;
};

// Window 730 announces a new plant.
#pragma once

#include "game/gve/data_gve.h"

struct RallyFindParam {
  static constexpr int kWindow = 730;
  Ref<TRBGvePoint> rallyPointData;
};

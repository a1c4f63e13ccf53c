// Window 730 announces a new plant.
#pragma once

#include "host/ref.h"

struct TRBGvePoint;

struct RallyFindParam {
  static constexpr int kWindow = 730;
  Ref<TRBGvePoint> rallyPointData;
};

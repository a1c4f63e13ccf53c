// Window 1023, a bubble over the goal of somebody else's radar task on the map.
#pragma once

#include "host/ui/geometry.h"

struct RadarMapTipParam {
  static constexpr int kWindow = 1023;
  Point worldPos;  // on the screen
};

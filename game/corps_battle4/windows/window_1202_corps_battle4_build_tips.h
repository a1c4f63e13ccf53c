// Window 1202, the tip of a building on the scrum war's map.
#pragma once

#include "host/ref.h"
#include "host/ui/geometry.h"

class ConfigRow;

struct ScrumBuildingTipParam {
  static constexpr int kWindow = 1202;
  Point position;      // of the building, in world coordinates
  Ref<ConfigRow> cfg;  // its row of ct_activity_corps_scrum_map
};

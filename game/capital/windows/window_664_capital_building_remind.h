// Windows 664 and 665 remind the player of the capital war: a building has opened, and the city may move there for
// free.
#pragma once

#include "host/ref.h"

class ConfigRow;

inline constexpr int kCapitalBuildingWindow = 664, kCapitalMoveCityWindow = 665;

struct CapitalReminderParam {
  Ref<ConfigRow> buildingCfg;  // of ct_slg_map_building
};

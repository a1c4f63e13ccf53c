// Windows 664 and 665 remind of the capital war: a building has opened, and the city may move there for nothing.
#pragma once

#include "host/ref.h"

class ConfigRow;

struct CapitalReminderParam {
  Ref<ConfigRow> buildingCfg;  // of ct_slg_map_building
};

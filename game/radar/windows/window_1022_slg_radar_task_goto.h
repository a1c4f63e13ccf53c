// Window 1022 describes one of the radar's tasks, and leads to its goal on the map.
#pragma once

#include "host/ref.h"

struct RadarTaskRecord;

struct RadarTaskGotoParam {
  static constexpr int kWindow = 1022;
  Ref<RadarTaskRecord> task;
};

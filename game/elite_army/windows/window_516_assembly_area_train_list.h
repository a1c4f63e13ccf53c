// Window 516, the assembly areas that still need training, each with the way to it.
#pragma once

#include <vector>

#include "host/net/records.h"

struct AssemblyAreaTrainListParam {
  static constexpr int kWindow = 516;
  std::vector<TRBBuilding> barrackList;  // in the order in which they show
};

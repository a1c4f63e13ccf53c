// Window 626, in which the wounded heroes of a troop are healed.
#pragma once

#include "host/ref.h"

struct SLGTroopData;

struct SLGTroopHealParam {
  static constexpr int kWindow = 626;
  Ref<SLGTroopData> troop;
};

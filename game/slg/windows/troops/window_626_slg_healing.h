// Window 626, in which the wounded heroes of a troop are healed.
#pragma once

#include "host/ref.h"

struct SLGTroopData;

struct SLGTroopHealParam {
  Ref<SLGTroopData> troop;
};

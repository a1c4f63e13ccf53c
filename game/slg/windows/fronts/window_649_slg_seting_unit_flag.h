// Window 649 marks a building of the maps of several servers or of the capital for the alliance. The opener has checked
// that the player is allowed to.
#pragma once

#include "host/ref.h"

struct SLGUnitData;

struct SLGUnitFlagParam {
  static constexpr int kWindow = 649;
  Ref<SLGUnitData> unit;
};

// Window 630 calls a march back, and 631 speeds one up.
#pragma once

#include "host/ref.h"

struct SLGMarchData;

inline constexpr int kMarchRetreatWindow = 630, kMarchSpeedWindow = 631;

struct SLGSelectMarchParam {
  Ref<SLGMarchData> selectMarch;
};

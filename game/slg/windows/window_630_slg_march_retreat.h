// Window 630 calls a march back, and 631 speeds one up.
#pragma once

#include "host/ref.h"

struct SLGMarchData;

struct SLGSelectMarchParam {
  Ref<SLGMarchData> selectMarch;
};

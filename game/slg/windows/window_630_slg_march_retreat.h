// Windows 630 and 631 call a march back, and speed it up.
#pragma once

#include "host/ref.h"

struct SLGMarchData;

struct SLGSelectMarchParam {
  Ref<SLGMarchData> selectMarch;
};

// Window 644, the tip of an invasion's march. OpenSLGMapInvadeTip (game/slg/map_tips.h) opens it.
#pragma once

#include "host/ref.h"
#include "host/ui/geometry.h"

struct SLGMarchData;

struct SLGInvadeTipParam {
  static constexpr int kWindow = 644;
  Ref<SLGMarchData> marchData;
  Point worldPos;  // on the screen
};

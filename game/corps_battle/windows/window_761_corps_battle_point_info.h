// Window 761 shows a point of the legion war's map and who defends it; enemies are attacked here.
#pragma once

#include <functional>

#include "host/ui/geometry.h"

struct CorpsBattlePointInfoParam {
  static constexpr int kWindow = 761;
  int pointId = 0;
  Point touchPos;                  // in world coordinates
  std::function<void()> callback;  // when the player closes the window, not when the map does
};

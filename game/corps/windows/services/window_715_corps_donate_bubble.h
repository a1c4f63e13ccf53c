// Window 715, a bubble that lists rewards beside a point of the screen.
#pragma once

#include <string>

#include "host/ui/geometry.h"

struct CorpsDonateBubbleParam {
  static constexpr int kWindow = 715;
  std::string rewards;  // "2,500|150130001,1"
  Point position;       // in window space
};

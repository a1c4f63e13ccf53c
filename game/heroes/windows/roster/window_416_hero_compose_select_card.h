// Window 416 chooses the heroes that are composed into a better one.
#pragma once

#include <functional>

#include "game/heroes/hero_growth.h"

struct ComposePickParam {
  static constexpr int kWindow = 416;
  HeroIds selectCards;                           // those chosen so far
  std::function<void(const HeroIds&)> callback;  // the player has confirmed; the window then closes
};

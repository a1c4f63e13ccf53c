// Window 465, where the player chooses whom to challenge.
#pragma once

#include "host/ui/window.h"

class HeroArenaRivalsView : public WindowBase {
 public:
  static constexpr int kWindow = 465;
  virtual void UpdateUI() = 0;  // new rivals have come
};

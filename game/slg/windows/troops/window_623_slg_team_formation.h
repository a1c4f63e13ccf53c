// Window 623, in which the player sets up his troops for the shared maps.
#pragma once

#include <functional>

struct SLGFormationParam {
  static constexpr int kWindow = 623;
  int curSelectTab = 1;            // the troop, 1 to 5
  std::function<void()> callback;  // once the player has closed the window
};

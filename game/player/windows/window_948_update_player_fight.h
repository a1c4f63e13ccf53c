// Window 948 shows how the player's power has changed.
#pragma once

#include <cstdint>

struct PowerChangeParam {
  static constexpr int kWindow = 948;
  std::int64_t oldFight = 0;
  std::int64_t changeFigth = 0;
};

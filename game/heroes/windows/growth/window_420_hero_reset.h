// Window 420 asks whether to reset a hero to level 1, and shows what that returns.
#pragma once

#include <cstdint>

struct HeroResetParam {
  static constexpr int kWindow = 420;
  std::int64_t heroId = 0;
};

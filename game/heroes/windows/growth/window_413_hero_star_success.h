// Window 413 celebrates the new star of a hero.
#pragma once

#include <cstdint>
#include <functional>

struct HeroStarSuccessParam {
  static constexpr int kWindow = 413;
  std::int64_t heroId = 0;
  // Runs on closing, whatever closes it: only then does the player get what the step returned.
  std::function<void()> callback;
};

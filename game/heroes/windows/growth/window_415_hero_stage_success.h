// Window 415 celebrates that a hero has risen in stage.
#pragma once

#include <cstdint>
#include <functional>

struct HeroStageSuccessParam {
  static constexpr int kWindow = 415;
  std::int64_t heroId = 0;
  int oldStage = 0;
  // Runs on closing, whatever closes it: only then does the player get what the step returned.
  std::function<void()> callback;
};

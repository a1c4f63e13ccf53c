// Window 414, in which an owned hero rises in stage.
#pragma once

#include <cstdint>

struct HeroStageParam {
  static constexpr int kWindow = 414;
  std::int64_t heroId = 0;
};

// Window 414, in which an owned hero rises in stage.
#pragma once

#include <cstdint>

struct HeroStageParam {
  std::int64_t heroId = 0;
};

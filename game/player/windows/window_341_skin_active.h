// Window 341 shows a frame or skin and the ways to obtain it.
#pragma once

#include <cstdint>

struct SkinActiveParam {
  static constexpr int kWindow = 341;
  int skinType = 0;  // of SKIN_TYPE
  std::int64_t skinId = 0;
};

// Window 987 tells a good customer whom to ask.
#pragma once

#include <cstdint>

struct VipContactParam {
  static constexpr int kWindow = 987;
  std::int64_t actId = 0;
};

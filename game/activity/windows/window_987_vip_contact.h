// Window 987 tells a good customer whom to ask.
#pragma once

#include <cstdint>

struct VipContactParam {
  std::int64_t actId = 0;
};

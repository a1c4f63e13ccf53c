// The windows of the invasion: 1005 how hard it is to be, 1006 at which hour it starts, 1007 how the alliance's members
// have done in it.
#pragma once

#include <cstdint>

struct InvasionParam {
  std::int64_t actId = 0;
};

struct InvasionTimeParam : InvasionParam {
  static constexpr int kWindow = 1006;
  int difficulty = 1;
};

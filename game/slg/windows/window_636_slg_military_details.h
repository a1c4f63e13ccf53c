// Window 636 shows who takes part in a rally.
#pragma once

#include <cstdint>

struct SLGRallyDetailsParam {
  static constexpr int kWindow = 636;
  std::int64_t marchId = 0;  // the leader's
};

// Window 955 lists where to get something. OpenSourceJumpView (game/guide/jump_func.h) opens it, and returns false when
// there is nothing to list.
#pragma once

#include <cstdint>

struct SourceJumpParam {
  static constexpr int kWindow = 955;
  int cfgType = 0;  // of SourceCfgType
  std::int64_t id = 0;
};

// Window 302 turns fragments into heroes.
#pragma once

#include <cstdint>

struct ItemUseFragmentParam {
  static constexpr int kWindow = 302;
  std::int64_t itemId = 0;  // the fragments
};

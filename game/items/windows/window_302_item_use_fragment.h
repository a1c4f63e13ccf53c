// Window 302 makes heroes of their fragments.
#pragma once

#include <cstdint>

struct ItemUseFragmentParam {
  static constexpr int kWindow = 302;
  std::int64_t itemId = 0;  // the fragments
};

// Window 302 makes heroes of their fragments.
#pragma once

#include <cstdint>

struct ItemUseFragmentParam {
  std::int64_t itemId = 0;  // the fragments
};

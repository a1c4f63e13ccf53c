// Window 427 shows what a hero has gained by entering a symbiosis slot.
#pragma once

#include <cstdint>

struct SymbiosisSuccessParam {
  static constexpr int kWindow = 427;
  std::int64_t heroId = 0;
};

// Window 426 asks whether to take a hero out of his symbiosis slot.
#pragma once

#include <cstdint>
#include <functional>

struct SymbiosisRemoveParam {
  static constexpr int kWindow = 426;
  std::int64_t heroId = 0;
  std::function<void()> callback;  // yes; the window then closes
};

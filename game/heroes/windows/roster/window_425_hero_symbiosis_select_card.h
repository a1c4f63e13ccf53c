// Window 425 chooses a hero for a free symbiosis slot.
#pragma once

#include <cstdint>
#include <functional>

struct SymbiosisPickParam {
  static constexpr int kWindow = 425;
  std::function<void(std::int64_t heroId)> callback;  // the player has chosen; the window then closes
};

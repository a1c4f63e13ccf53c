// The items that give heroes and commanders experience, the smallest first.
#pragma once

#include <algorithm>
#include <array>

#include "game/items/items.h"

inline constexpr std::array<std::int64_t, 4> kExpBooks = {130110001, 130120001, 130130001, 130140001};

inline bool IsHaveExpBook() {
  return std::ranges::any_of(kExpBooks, [](std::int64_t item) { return GetItemNum(item) > 0; });
}

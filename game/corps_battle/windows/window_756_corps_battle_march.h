// Window 756 asks before the player's troop moves to another point of the legion war's map.
#pragma once

#include <cstdint>
#include <optional>

struct CorpsBattleMarchParam {
  static constexpr int kWindow = 756;
  std::optional<int> marchPoints;  // on the way
  std::int64_t marchDuration = 0;  // seconds
  int targetPointId = 0;
};

// In window 421 the player chooses the model that a hero is reborn as. The server keeps the choice.
#pragma once

#include <cstdint>

struct RebornTargetParam {
  static constexpr int kWindow = 421;
  std::int64_t selectRebornTargetId = 0;  // the present choice; 0: none
};

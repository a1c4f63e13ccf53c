// Window 634: the least power that others need to join the player's rallies against a kind of target.
#pragma once

#include <cstdint>

struct SLGRallyPowerParam {
  static constexpr int kWindow = 634;
  std::int64_t cfgId = 0;  // the target, in ct_slg_monster_assemble
};

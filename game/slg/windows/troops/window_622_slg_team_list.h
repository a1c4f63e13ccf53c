// Window 622, the list of the player's troops: he chooses the one that marches. Most orders go through
// OpenSLGBattleCoverTip (game/slg/data_slg.h); only joining a rally opens the window directly.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

struct SLGUnitData;

struct SLGMarchOrder {
  static constexpr int kWindow = 622;
  Ref<SLGUnitData> unit;          // the goal; to join a rally, a stub with the leader's march as `id`, and a `point`
  std::string attackType;         // of SLGAtkType
  std::optional<int> rallyCount;  // rallies in a row
  std::int64_t marchId = 0;       // the rally to join
};

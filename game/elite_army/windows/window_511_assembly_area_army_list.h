// Windows 510, 511 and 514: the soldiers of one assembly area. 511 lists the troop types that it could train; the other
// two open it with their own parameter.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/heroes/formation_records.h"

inline constexpr int kChangeArmyWindow = 510, kArmyListWindow = 511, kSoldierCountWindow = 514;

struct AssemblyAreaParam {
  std::int64_t buildId = 0;
  std::int64_t buildGroupID = 0;  // for the title
  int buildLevel = 0;             // 0: as high as the building is now

  // The expedition: a choice trains nobody, it goes into the line-up of gExpeditionData.
  bool isResetArmy = false;
  std::vector<std::int64_t> armyLimitList;     // troop types that its chapter bars
  std::optional<BarrackTroopRecord> armyData;  // what stands in the line-up now

  // Window 514 alone: how many of the soldiers fight in the attack formation, in place of training.
  bool isSupplementArmy = false;
};

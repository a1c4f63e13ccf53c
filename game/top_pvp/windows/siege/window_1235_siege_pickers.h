// The pickers for a siege formation: 1235 for the soldiers of a barracks, 1236 for the elite army, 1237 for the hero of
// a camp. They send nothing; each choice goes to the formation at once.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "game/heroes/formation_records.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/net/records.h"

struct SiegeArmyPickerParam {
  static constexpr int kWindow = 1235;
  std::int64_t buildId = 0, buildGroupID = 0;  // the barracks and its model
  int buildLevel = 1;
  std::int64_t armyId = 0;  // that it sends now; 0: none
  std::function<void(const BarrackTroopRecord& pick)> callback;
};

struct SiegeElitePickerParam {
  static constexpr int kWindow = 1236;
  int emBattleType = kSiegeAttack;
  std::int64_t eliteId = 0;  // of the team; 0: none
  std::int64_t actId = 0;
  int team = 1;  // of the tournament's teams, in which the choices stand
  std::function<void(std::int64_t eliteId)> callback;
};

struct SiegeHeroPickerParam {
  static constexpr int kWindow = 1237;
  std::int64_t actId = 0;
  int emBattleType = kSiegeAttack;
  std::vector<TRBBuilding> campDataList;  // by ID
  int curSelectCampIndex = 1;             // of them, the first to show
  int team = 1;                           // of the tournament's teams, in which the choices stand
  std::function<void(std::int64_t campId, std::int64_t heroId)> callback;
};

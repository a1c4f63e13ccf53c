// How a battle went: what its finish request says and its result window shows.
#pragma once

struct BattleOutcome {
  int starNum = 0;              // 0: lost
  double buildDestoryRate = 0;  // the share of the city that was destroyed, 0 to 1
};

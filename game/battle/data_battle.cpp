#include "game/battle/data_battle.h"

BattleData gBattleData;

void ClearPvpSeasonData() { static_cast<BattleSeasonData&>(gBattleData) = {}; }

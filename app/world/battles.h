// The sample world's battles: a written course in place of a simulation.
#pragma once

#include <string>

#include "game/battle/battle_loading.h"

// What any start request is answered with. The script is a list as host/battle.h describes it; empty: a course that the
// player wins after some seconds. Who quits or ends it by hand is faster.
BattleStartReply MakeSampleBattle(const std::string& script = "");
// The same for a battle of heroes alone, of a BattlePvpType.
BattleStartReply MakeSampleHeroBattle(int pvpType);

// The sample world's battles: a written course in place of a simulation.
#pragma once

#include <string>

#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"

class LocalServer;

// What any start request is answered with. The script is a list as host/battle.h describes it; empty: a course that the
// player wins after some seconds. Who quits or ends it by hand is faster.
BattleStartReply MakeSampleBattle(const std::string& script = "");
// The same for a battle of heroes alone.
BattleStartReply MakeSampleHeroBattle();
// Gold for each star, which the server books as the player's client does.
BattleResultReply GetSampleSpoils(LocalServer& server, const BattleOutcome& outcome);

// The first battle of a new player, who defends his own city. The client sets it up without the server.
#pragma once

#include "game/battle/game_battle.h"

namespace GameBattleTutorialDefend {
// The caller keeps the world alive until the host releases it.
Ref<GameBattle> createGame();
}  // namespace GameBattleTutorialDefend

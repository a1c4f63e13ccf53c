/*
 * A weak createGame that calls NotBuilt and returns an empty Ref; an ordinary definition takes
 * precedence when linking.
 */
#include "game/common/unbuilt.h"

#include "game/battle/game_battle_tutorial_defend.h"

[[gnu::weak]] Ref<GameBattle> GameBattleTutorialDefend::createGame() {
  NotBuilt("GameBattleTutorialDefend::createGame");
  return {};
}

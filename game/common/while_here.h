// An answer is stored wherever the player is by now, and opens windows only where he has asked for them, and not over
// what he has opened since; the request takes care of that (host/place.h). Anything else that leads him somewhere is
// wrapped in WhileHere, such as a change of scene:
//
//   RequestCorpsBattleMap(WhileHere([] { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_BATTLE); }));
//
// What belongs to a window is wrapped in WhileOpen, what belongs to an alliance in WhileMember or WhileInCorps, and a
// timer that is about the player in WhileSamePlayer. They can be nested.
#pragma once

#include <utility>

#include "host/data/player.h"
#include "host/if_takes.h"
#include "host/place.h"

// Runs the function only while the player is in this scene, not on his way to another, and hasn't asked for anything
// else since: opened a window, or sent another request with this.
template <class Function> auto WhileHere(Function function) {
  host::NoteChoice();
  return [wish = host::Wish(),
          function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> {
    if (wish.IsHere() && !host::IsOvertaken()) function(std::forward<decltype(args)>(args)...);
  };
}

// Runs the function unless another player has logged in. Answers need none of this: they end with the session.
template <class Function> auto WhileSamePlayer(Function function) {
  return [player = DataPlayer.GetPlayerID(),
          function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> {
    if (DataPlayer.GetPlayerID() == player) function(std::forward<decltype(args)>(args)...);
  };
}

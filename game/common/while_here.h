// An answer is stored wherever the player is by now, and opens windows only where he has asked for them; the request
// takes care of that (host/place.h). Anything else that belongs to the place is wrapped in WhileHere, such as a change
// of scene:
//
//   RequestCorpsBattleMap(WhileHere([] { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_BATTLE); }));
//
// During a query without an overlay the player can ask for something else. What the answer shows is wrapped in
// WhileWaiting. If no tap has asked for it, as on the way back from a battle, nothing overtakes it.
//
// What belongs to a window is wrapped in WhileOpen, what belongs to an alliance in WhileMember or WhileInCorps. They
// can be nested.
#pragma once

#include <utility>

#include "host/place.h"

// Runs the function only while the player is in this scene and not on his way to another.
template <class Function> auto WhileHere(Function function) {
  return [wish = host::Wish(), function = std::move(function)](auto&&... args) mutable {
    if (wish.IsHere()) function(std::forward<decltype(args)>(args)...);
  };
}

// Like WhileHere, and only if the player hasn't asked for anything else since: opened a window, or sent another query
// with this.
template <class Function> auto WhileWaiting(Function function) {
  host::NoteChoice();
  return [wish = host::Wish(), function = std::move(function)](auto&&... args) mutable {
    if (wish.IsLatest()) function(std::forward<decltype(args)>(args)...);
  };
}

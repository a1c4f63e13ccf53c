// An answer stores wherever the player is by now, and the road of the request sees to it that it opens windows only
// where he has asked for them (host/place.h). What else belongs to the place is wrapped in WhileHere, such as the way
// into another scene:
//
//   RequestCorpsBattleMap(WhileHere([] { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_BATTLE); }));
//
// A mere question without an overlay leaves him time to tap something else. What it shows is wrapped in WhileWaiting.
//
// A window's own doings are wrapped in WhileOpen, those of an alliance in WhileMember or WhileInCorps. They can stand
// in each other.
#pragma once

#include <utility>

#include "host/place.h"

// The function, for as long as the player is in this scene and on no way to another.
template <class Function> auto WhileHere(Function function) {
  return [wish = host::Wish(), function = std::move(function)](auto&&... args) mutable {
    if (wish.IsHere()) function(std::forward<decltype(args)>(args)...);
  };
}

// ... and has tapped nothing else since.
template <class Function> auto WhileWaiting(Function function) {
  return [wish = host::Wish(), function = std::move(function)](auto&&... args) mutable {
    if (wish.IsLatest()) function(std::forward<decltype(args)>(args)...);
  };
}

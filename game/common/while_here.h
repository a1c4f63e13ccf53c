// An answer stores wherever the player is by now, and the road of the request sees to it that it opens windows only
// where he has asked for them (host/place.h). Whatever else belongs to the place is wrapped: what leads him to another
// scene, or changes the one that he sees.
//
//   RequestCorpsBattleMap(WhileHere([] { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_BATTLE); }));
//
// A window's own doings are wrapped in WhileOpen, those of an alliance in WhileMember or WhileInCorps. They can stand
// in each other.
#pragma once

#include <memory>
#include <utility>

#include "host/scene.h"

// The function, for as long as the player is in this scene and on no way to another.
template <class Function> auto WhileHere(Function function) {
  const std::weak_ptr<Scene> asked = SceneManager.GetCurScene().shared();
  return [asked, function = std::move(function)](auto&&... args) mutable {
    const bool isHere = asked.lock() == SceneManager.GetCurScene().shared() && !SceneManager.IsSwitching();
    if (isHere) function(std::forward<decltype(args)>(args)...);
  };
}

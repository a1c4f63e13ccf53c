// An answer stores wherever the player is by now. What it shows, it shows only where he has asked for it:
//
//   SendRequest(request, [show = WhileHere([] { OpenWindow(480); })](const ExpeditionReply* reply) {
//     if (reply) Store(*reply);
//     show();
//   });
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

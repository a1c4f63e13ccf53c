// Sends a line-up that shows at once and goes back if the server refuses it.
#pragma once

#include <functional>

#include "game/common/events.h"
#include "game/common/undo.h"
#include "game/heroes/formation_ahead.h"
#include "host/net/network.h"

// The event tells that the line-up may have changed. The callback is for an accepted one.
template <class Request>
void SaveFormation(FormationAhead& formation, const FormationAhead::Heroes& heroes, const Request& request, int event,
                   std::function<void()> callback) {
  const auto answered = formation.Save(heroes);
  const UndoIfRefused undo([answered, event] {
    answered(false);
    PostEvent(event);
  });
  SendRequestQuietly(request, undo.Unless([=] {
    answered(true);
    PostEvent(event);
    if (callback) callback();
  }));
}

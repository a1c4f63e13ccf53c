// Events reach every open window immediately, before the call that posts them returns.
#pragma once

#include <memory>
#include <utility>

#include "host/event.h"

inline void PostEvent(const Event& event) { EventManager.PushEvent_Immiditly(event); }

// With a record that tells more. Listeners read it with event.As<Payload>().
template <class Payload> void PostEvent(int event, Payload payload) {
  PostEvent(Event(event, std::make_shared<const Payload>(std::move(payload))));
}

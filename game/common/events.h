// Events go to every open window at once, in the middle of whoever posts them.
#pragma once

#include <memory>
#include <utility>

#include "host/event.h"

inline void PostEvent(const Event& event) { EventManager.PushEvent_Immiditly(event); }

// With a record that tells more. Who hears it asks for event.As<Payload>().
template <class Payload> void PostEvent(int event, Payload payload) {
  PostEvent(Event(event, std::make_shared<const Payload>(std::move(payload))));
}

/*
 * Delivers an event to the listeners first, then to the battle, which can keep it from the
 * windows, and last to the current window manager. PushEvent only queues; DeliverQueued later
 * sends the queue down the same path. Calls from a foreign thread are dropped.
 */
#include "host/event.h"

#include <stdexcept>
#include <string>
#include <utility>

#include "host/battle.h"
#include "host/call.h"
#include "host/console.h"
#include "host/ui/window.h"

HostEventManager EventManager;

namespace {

constexpr int kDeepestNesting = 100;

// The destructor lowers the count even when a delivery throws.
struct NestingScope {
  explicit NestingScope(int& nesting) : nesting(nesting) { ++nesting; }
  ~NestingScope() { --nesting; }
  int& nesting;
};

}  // namespace

void HostEventManager::PushEvent_Immiditly(const Event& event, int) {
  if (!host::IsOnOwnThread("event")) return;
  // Counts deliveries begun inside others: the hundredth level still runs, the next one throws.
  if (nesting_ >= kDeepestNesting) {
    throw std::runtime_error(
        "events post each other without end, the last one being " + std::to_string(event.GetEvent()));
  }
  const NestingScope nesting(nesting_);
  const host::CallScope call;
  host::Remember(posted, event);
  const std::int64_t payload = host::RegistrationOf(event.tableAddress);

  // Only IDs are gathered, since a listener may add or remove others and so move the entries of
  // listeners_.
  std::vector<ListenerId> hearing;
  for (const Listener& listener : listeners_) {
    if (listener.event == event.GetEvent()) hearing.push_back(listener.id);
  }
  for (const ListenerId id : hearing) {
    // A copy, so that a listener can remove itself while it runs. It stays empty if an earlier one
    // removed this listener.
    std::function<void(const Event&)> function;
    for (const Listener& listener : listeners_) {
      if (listener.id == id) function = listener.function;
    }
    if (function) host::Guarded("listener", function, event);
  }
  const auto battle = host::GetBattle();
  const bool goesOn = !battle || host::Ask("event in the battle", battle->callbackDoEvent, true, event);
  if (goesOn) WindowManager.GetCurrentWindowManager().Deliver(event);
  host::DropRegistration(payload);
}

void HostEventManager::PushEvent(const Event& event) {
  if (host::IsOnOwnThread("event")) queue_.push_back(event);
}

void HostEventManager::DeliverQueued() {
  // Emptying the queue first leaves events pushed during delivery for the next call.
  for (const Event& event : std::exchange(queue_, {})) {
    host::Guarded("event", [&] { PushEvent_Immiditly(event); });
  }
}

HostEventManager::ListenerId HostEventManager::Listen(int event, std::function<void(const Event&)> function) {
  listeners_.push_back({++lastId_, event, std::move(function)});
  return lastId_;
}

void HostEventManager::StopListening(ListenerId id) {
  std::erase_if(listeners_, [id](const Listener& listener) { return listener.id == id; });
}
